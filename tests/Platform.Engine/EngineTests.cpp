/*
 * Runs the whole engine on SDL's dummy video driver and checks the window, input, repainting and
 * the end of the program. Play registers a scene with a Script and blocks in RunEngine until the
 * program ends, so steps may refer to locals of the test. The script runs one step in each update.
 * An action and its check are therefore put into separate steps, with empty ones between them
 * where a frame has to pass.
 */
#include <array>
#include <filesystem>
#include <fstream>

#include <SDL.h>
#include <gtest/gtest.h>

#include "Platform.Base/TemporaryPath.h"
#include "Platform.Engine/Engine.h"
#include "Platform.Engine/Graphics/Painter.h"
#include "Platform.Engine/Gui/Gui.h"
#include "Platform.Engine/Phone/Phone.h"
#include "Platform.Engine/Scenes/World.h"

namespace Platform {
namespace {

// Runs one step of a test in each frame, and closes the window after the last step.
class Script final : public Component {
public:
    explicit Script(std::vector<std::function<void()>> steps) : steps(std::move(steps)) {}

    // `next` is raised before the step runs, so no step runs twice. After the last step each
    // further update asks to quit again, which matters if the engine refuses.
    void OnUpdate(double) override {
        if (next < steps.size()) steps[next++]();
        else Push({.type = SDL_QUIT});
    }
    // Records input with the pointer as pages see it, relative to the corner of the page and not
    // of the window.
    void OnGui() override {
        if (const auto event = Gui::Current(); event.Type != EventType::Repaint) Touches.push_back(event);
    }
    // SDL copies the event into its queue, so a temporary may be passed.
    static void Push(SDL_Event event) { SDL_PushEvent(&event); }

    std::vector<Event> Touches;

private:
    std::vector<std::function<void()>> steps;
    std::size_t next = 0;
};

int Play(
    std::vector<std::function<void()>> steps, const std::filesystem::path& folder = {},
    std::function<bool()> mayQuit = [] { return true; }) {
    SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "dummy", SDL_HINT_OVERRIDE);  // needs no graphics driver
    // Moves the steps out of a parameter of Play, so this function works once and only while Play
    // runs. Each Play registers it anew.
    World::Current().Register(
        "script", [&](World& world) { world.Create("script").Add<Script>(true, std::move(steps)); });
    return RunEngine({.Title = "Test", .Folder = folder, .MayQuit = std::move(mayQuit)}, "script");
}

// Must be called from a step, because Find gives null when the scene is gone.
Script& Running() {
    return *World::Current().Find<Script>();
}

TEST(EngineTest, PagesKeepTheirProportionsInAnyWindow) {
    struct Case {
        int Width, Height;
        Vec2 Screen, Corner;  // the expected size of the pages, and their upper left corner in the window
    };
    std::vector<std::function<void()>> steps;
    // The second window is too wide: the page gets 2.4 times the height, 1440, and (3000 - 1440) /
    // 2 = 780 remain on each side. The third is too high: the page gets 0.8 times the width, 400,
    // and (900 - 400) / 2 = 250 remain above and below.
    for (const auto& [width, height, screen, corner] :
        {Case{1280, 853, {1280, 853}, {0, 0}}, {3000, 600, {1440, 600}, {780, 0}}, {500, 900, {500, 400}, {0, 250}}}) {
        steps.push_back([=] { SDL_SetWindowSize(SDL_RenderGetWindow(Painter::Renderer()), width, height); });
        steps.push_back([=] {
            EXPECT_EQ(Phone::Screen().Size(), screen);
            Running().Touches.clear();
            // Presses both buttons and then releases both. Of these four events only two may reach
            // the page, and the offset of 7 and 9 from its corner must arrive as the pointer.
            for (const Uint32 type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP})
                for (const Uint8 button : {SDL_BUTTON_LEFT, SDL_BUTTON_RIGHT})
                    Script::Push({.button = {.type = type,
                                      .button = button,
                                      .x = static_cast<int>(corner.X) + 7,
                                      .y = static_cast<int>(corner.Y) + 9}});
        });
        steps.push_back([] {
            ASSERT_EQ(Running().Touches.size(), 2u) << "the game knows one finger";
            EXPECT_EQ(Running().Touches[0].Pointer, (Vec2{7, 9}));
        });
    }
    EXPECT_EQ(Play(std::move(steps)), 0);
}

TEST(EngineTest, AnAreaThatCoversThePageAlsoColorsTheBorder) {
    struct Page final : Component {
        void OnGui() override {
            Gui::DrawSolid(Phone::Screen(), {0, 0, 1, 1});
            if (IsDimmed) Gui::DrawSolid(Phone::Screen(), {0, 0, 0, 0.6f});
        }
        bool IsDimmed = false;
    };
    Page* page = nullptr;
    // Reads the upper left pixel of the window. At 3000 x 600 the page begins at x = 780, so this
    // pixel belongs to the border. The viewport is reset first, so that it covers this corner.
    const auto border = [] {
        std::array<Uint8, 4> pixel{};
        const SDL_Rect corner{0, 0, 1, 1};
        SDL_RenderSetViewport(Painter::Renderer(), nullptr);
        SDL_RenderReadPixels(Painter::Renderer(), &corner, SDL_PIXELFORMAT_RGBA32, pixel.data(), 4);
        return pixel;
    };
    std::vector<std::function<void()>> steps{
        [] { SDL_SetWindowSize(SDL_RenderGetWindow(Painter::Renderer()), 3000, 600); },
        [&] { page = &World::Current().Create("page").Add<Page>(true); },
        [] {},
        [&] {
            EXPECT_EQ(border(), (std::array<Uint8, 4>{0, 0, 255, 255}));
            // The empty step after this one lets a frame be drawn with the new value before the
            // border is read.
            page->IsDimmed = true;
        },
        [] {},
        [&] { EXPECT_EQ(border(), (std::array<Uint8, 4>{0, 0, 102, 255})); },
    };
    EXPECT_EQ(Play(std::move(steps)), 0);
}

TEST(EngineTest, PagesFitTheScreenAtOnceAfterF11) {
    const auto press = [] { Script::Push({.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_F11}}}); };
    const auto fits = [] {
        int width, height;
        SDL_GetWindowSize(SDL_RenderGetWindow(Painter::Renderer()), &width, &height);
        EXPECT_EQ(Phone::Screen().Size(), (Vec2{static_cast<float>(width), static_cast<float>(height)}));
    };
    // Each check runs in the update right after the key was pushed, so a page that follows the
    // window a frame too late fails. The second round checks the next change of the window.
    EXPECT_EQ(Play({press, fits, press, fits}), 0);
}

TEST(EngineTest, TheWindowOpensWithItsLastSize) {
    // Is shared by the runs below: the first leaves its window size there, and the second must
    // open with it.
    const TemporaryPath folder;
    const auto size = [] {
        int width, height;
        SDL_GetWindowSize(SDL_RenderGetWindow(Painter::Renderer()), &width, &height);
        return std::pair(width, height);
    };
    EXPECT_EQ(Play({[&] { SDL_SetWindowSize(SDL_RenderGetWindow(Painter::Renderer()), 700, 500); }, [] {}}, folder), 0);
    EXPECT_EQ(Play({[&] { EXPECT_EQ(size(), std::pair(700, 500)); }}, folder), 0);
    // Stands for an empty file, words instead of numbers, and numbers out of range. The engine
    // must still start, with a window of usable size.
    for (const char* damaged : {"", "x y", "99999 -5 sideways"}) {
        std::ofstream(folder / "window") << damaged;
        EXPECT_EQ(Play({[&] { EXPECT_GE(size(), std::pair(480, 320)) << damaged; }}, folder), 0);
    }
}

TEST(EngineTest, AnUnchangedFrameIsNotRenderedAgain) {
    struct Drawing final : Component {
        Color Paint;
        void OnGui() override { Gui::DrawSolid({10, 10, 20, 20}, Paint); }
    };
    int rendered = 0;
    // Takes whatever arguments the painter passes, as only the number of calls matters.
    Painter::Record([&](auto&&...) { ++rendered; });
    Drawing* drawing = nullptr;
    std::vector<std::function<void()>> steps{
        [&] { drawing = &World::Current().Create("drawing").Add<Drawing>(true); },
        [] {},
        [] {},
        [] {},
        [&] {
            // Three empty steps have passed since the drawing was added, but one rendering was
            // enough for them.
            EXPECT_EQ(rendered, 1);
            drawing->Paint = {1, 0, 0, 1};
        },
        [&] { EXPECT_EQ(rendered, 2); },
        [] { Script::Push({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_EXPOSED}}); },
        [&] { EXPECT_EQ(rendered, 3) << "what covered the window has gone"; },
    };
    EXPECT_EQ(Play(std::move(steps)), 0);
    // The recorder refers to the local `rendered`, so it must be removed before the test returns.
    Painter::Record(nullptr);
}

TEST(EngineTest, PicturesAreUploadedAgainAfterTheRendererLostThem) {
    const auto picture = Texture::FromPixels("dot", 1, 1, {1, 2, 3, 255});
    SDL_Texture* before = nullptr;
    // Marks the first SDL texture with user data. Comparing handles would prove nothing, because a
    // new texture may get the address of the old one, but its user data starts as null.
    EXPECT_EQ(Play({
                  [&] { SDL_SetTextureUserData(before = picture->Handle(), &before); },
                  [] { Script::Push({.type = SDL_RENDER_DEVICE_RESET}); },
                  [&] { EXPECT_EQ(SDL_GetTextureUserData(picture->Handle()), nullptr) << "it is another one"; },
              }),
        0);
    // The picture outlives the first run, whose renderer is gone, and must be uploaded to the next
    // one.
    EXPECT_EQ(Play({[&] { EXPECT_NE(picture->Handle(), nullptr) << "in a new window"; }}), 0);
}

TEST(EngineTest, TheProgramEndsOnlyWhenEverythingIsSaved) {
    int asked = 0;
    // The first four requests to quit are refused. The script repeats its request in each update,
    // and the fifth ends the program and removes the scene.
    EXPECT_EQ(Play({}, {}, [&] { return ++asked == 5; }), 0);
    EXPECT_EQ(asked, 5);
    EXPECT_EQ(World::Current().Find<Script>(), nullptr);
}

}  // namespace
}  // namespace Platform
