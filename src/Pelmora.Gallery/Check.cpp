#include "Pelmora.Gallery/Check.h"

#include <algorithm>
#include <cstdlib>
#include <iostream>
#include <set>
#include <thread>

#include <SDL.h>

#include "Pelmora.Gallery/Gallery.h"
#include "Pelmora.Gallery/Picture.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Engine/Graphics/Painter.h"
#include "Platform.Engine/Phone/Phone.h"
#include "Platform.Engine/Window.h"

namespace Pelmora::Gallery {

namespace {

using Drawing = std::function<void(const Canvas&)>;

struct Screen {
    int Width, Height;
    float Left = 0, Right = 0, Bottom = 0;  // how far a notch or round corners reach into the screen
};
constexpr Screen Screens[] = {
    {2376, 1080, 100, 100, 40}, {2048, 1536, 0, 0, 40}, {960, 640}, {1280, 1024}, {2400, 1000}};

void SetScreen(const Screen& screen) {
    Platform::Phone::SetScreen({static_cast<float>(screen.Width), static_cast<float>(screen.Height)});
    Platform::Phone::SetInsets(screen.Left, 0, screen.Right, screen.Bottom);
}

void Report(const std::string& fault) {
    Platform::Log(Platform::LogLevel::Error, "gallery", fault);
}

// Whether a control or text lies wholly on the screen, or where the player can scroll to.
bool IsReachable(const Presentation::GameplayDrawObservation& drawn) {
    constexpr float Endless = 1e6f, Rounding = 0.1f;
    auto reachable = Platform::Phone::Screen();
    if (drawn.Id.starts_with("shop.shelf.")) reachable.Height = Endless;
    constexpr std::string_view Cards[] = {
        "trucks.title.", "trucks.select.", "trucks.unlock.truck", "trucks.coming-soon", "travel.location"};
    if (std::ranges::any_of(Cards, [&](auto card) { return drawn.Id.starts_with(card); })) reachable.Width = Endless;
    const auto isInside = [&](Platform::Vec2 corner) {
        const auto at = drawn.Matrix.Apply(corner);
        return at.X > -Rounding && at.Y > -Rounding && at.X < reachable.Width + Rounding &&
            at.Y < reachable.Height + Rounding;
    };
    return isInside(drawn.Rect.Position()) && isInside({drawn.Rect.XMax(), drawn.Rect.YMax()});
}

// Draws a sample. Reports controls and texts that leave the screen, and controls with the same id.
void Draw(const std::string& sample, const Drawing& draw) {
    std::set<std::string> controls;
    const auto look = [&](const Presentation::GameplayDrawObservation& drawn) {
        const bool isControl = drawn.Kind == "hit";
        if (isControl && !controls.insert(drawn.Id).second) Report("two controls are called " + drawn.Id);
        if ((isControl || drawn.FontSize > 0) && !IsReachable(drawn)) Report(drawn.Id + " leaves the screen");
    };
    Platform::Event repaint;
    Platform::Gui::RunPass(repaint, Platform::Phone::Screen(), sample, [&] { draw(Canvas::OfScreen(look)); });
}

// While this exists, samples are painted into memory.
class OffscreenRenderer {
public:
    OffscreenRenderer() {
        SetScreen(Size);
        Platform::Painter::SetRenderer(renderer);
    }
    ~OffscreenRenderer() {
        Platform::Window::ReleasePictures();
        Platform::Painter::SetRenderer(nullptr);
        SDL_DestroyRenderer(renderer);
        SDL_FreeSurface(surface);
    }
    OffscreenRenderer(const OffscreenRenderer&) = delete;

    Picture Paint(const std::string& sample, const Drawing& draw) const {
        // Removes the last sample, and its pictures, which this one may need in another size.
        SDL_FillRect(surface, nullptr, 0);
        Platform::Texture::SetDrawnScale(Size.Width / Canvas::DesignSize.X);
        Platform::Window::ReleasePictures();
        Draw(sample, draw);
        return Picture::Take();
    }

private:
    static constexpr Screen Size{960, 640};
    SDL_Surface* const surface = SDL_CreateRGBSurfaceWithFormat(0, Size.Width, Size.Height, 32, SDL_PIXELFORMAT_RGB888);
    SDL_Renderer* const renderer = SDL_CreateSoftwareRenderer(surface);
};

// Whether two shrunk pictures show the same.
bool LookAlike(const Picture& one, const Picture& other) {
    // Some colour gradients differ by up to 27, because each version of librsvg draws them in its own way. Averages of
    // larger areas differ by up to 8, and show a background in a slightly wrong colour.
    constexpr int LargestDifference = 35, AreaSize = 8, LargestAreaDifference = 12;
    return one.DifferenceTo(other) <= LargestDifference &&
        one.Shrunk(AreaSize).DifferenceTo(other.Shrunk(AreaSize)) <= LargestAreaDifference;
}

// Reports a sample that does not look like its small picture in the repository, or replaces that picture.
void Compare(const std::string& sample, const Picture& today, bool replacesPicture) {
    constexpr int Shrinking = 10;  // hides differences between computers, such as in the edges of letters
    // __FILE__ is relative to the build folder, which contains this program.
    const auto build = std::filesystem::read_symlink("/proc/self/exe").parent_path();
    const auto known = (build / __FILE__ / "../../../tests/Pelmora.Gallery" / (sample + ".png")).lexically_normal();
    const Picture small = today.Shrunk(Shrinking);
    const bool isNew = !std::filesystem::exists(known);
    if (!isNew && LookAlike(small, Picture::Read(known))) return;
    if (replacesPicture) return small.Write(known);
    const auto file = build / "samples" / (sample + ".png");
    Report((isNew ? "there is no " : "does not look like ") + known.string() + ". Today's picture is " + file.string());
    std::filesystem::create_directories(file.parent_path());
    today.Write(file);
}

}  // namespace

int Check(bool replacesPictures) {
    std::cout.setstate(std::ios::failbit);  // hides the events that trucks print
    setenv("TZ", "UTC", 1);  // the question which save to keep shows local times
    std::set<std::string> faults;
    std::string drawnNow, locale;
    Platform::SetLogSink([&](Platform::LogLevel, std::string_view, std::string_view message) {
        // Prints a fault only once, even if it appears on each screen and in each language.
        if (faults.insert(drawnNow + ": " + std::string(message)).second)
            std::cerr << drawnNow << " (" << locale << "): " << message << '\n';
    });

    auto& clock = SampleClock::Shared();
    clock.StopAt({});
    std::map<std::string, Drawing> drawings;
    for (const auto& [name, sample] : Samples()) drawings.emplace(name, sample());
    clock.StopAt(Core::Domain::SessionTime(12'000));  // by now, the trucks' first customers have come

    auto localization = Core::Application::RuntimeLocalizationService::FromPlayerCatalog();
    const auto drawAll = [&](const std::string& language, const auto& drawSample) {
        locale = language;
        localization.ApplyCommittedLocale(locale);
        const Presentation::LocalizedTextRendering::Scope texts(localization);
        for (const auto& [name, drawing] : drawings) {
            drawnNow = name;
            try {
                drawSample(name, drawing);
            } catch (const std::exception&) {
                Platform::LogFailure("gallery", std::current_exception());
            }
        }
    };
    // Draws everything again after 1.5 seconds, because some parts, such as the buttons below a run's result, appear
    // only after a while.
    for (const auto wait : {std::chrono::milliseconds(0), std::chrono::milliseconds(1500)}) {
        std::this_thread::sleep_for(wait);
        clock.StopAt(clock.Now().Add(wait.count()));
        Platform::MainQueue::Drain();
        for (const auto& screen : Screens) {
            SetScreen(screen);
            for (const auto& language : localization.SelectableLocales()) drawAll(language, Draw);
        }
    }
    {
        const OffscreenRenderer renderer;
        drawAll("en", [&](const std::string& name, const Drawing& drawing) {
            Compare(name, renderer.Paint(name, drawing), replacesPictures);
        });
    }
    Platform::SetLogSink({});
    if (faults.empty()) return 0;
    if (!replacesPictures)
        std::cerr << "If samples are new or look different on purpose, `tools/gallery --keep` saves their pictures.\n";
    return 1;
}

}  // namespace Pelmora::Gallery
