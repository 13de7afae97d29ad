/*
 * Lets a developer open one sample by name in an engine window, or hands over to the check of all
 * samples. Read turns the command line into Options and refuses bad values; Run then creates the
 * sample and builds a scene with a Stand, which draws it in each frame. If something is to be
 * saved, a Camera joins the Stand, waits, writes the list and picture, and asks the program to
 * quit. The parsed command line lives in one variable that main must fill before Read or a sample
 * looks up options through Line().
 */
#include <algorithm>
#include <cstdio>
#include <fstream>
#include <iostream>
#include <optional>
#include <vector>

#include <SDL.h>

#include "Pelmora.Core.Application/Settings/PlayerSettingsSchema.h"
#include "Pelmora.Gallery/Check.h"
#include "Pelmora.Gallery/Gallery.h"
#include "Pelmora.Gallery/Picture.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"
#include "Platform.Base/Log.h"
#include "Platform.Engine/Engine.h"
#include "Platform.Engine/Graphics/Painter.h"
#include "Platform.Engine/Phone/Phone.h"
#include "Platform.Engine/Scenes/World.h"

namespace Pelmora::Gallery {

// The map is created at the first call, so static objects in other files can add samples before
// main begins, in whatever order those files are initialized. It is sorted by name, and so is the
// list below the usage text.
std::map<std::string, Sample>& Samples() {
    static std::map<std::string, Sample> samples;
    return samples;
}

SampleClock& SampleClock::Shared() {
    static SampleClock clock;
    return clock;
}

namespace {

// main prints the names of the samples right after this text, so it has to end with the heading
// and a line break.
constexpr const char* Usage = R"(gallery NAME [--size 2340x1080] [--safe LEFT,TOP,RIGHT,BOTTOM] [--locale ja]
             [--after MILLISECONDS] [--shot FILE.png] [--parts FILE.txt]
    Shows a sample, which is a page or widget with made-up data, in a window.
      --size    width and height of the window in pixels (default 1280x853)
      --safe    width of a notch or round corners at each edge, in pixels (default 0,0,0,0)
      --locale  language of the texts (default en)
      --shot    saves a picture of the sample and ends
      --parts   saves a list of everything that the sample has drawn, and ends
      --after   time before --shot and --parts save, in milliseconds (default 600)

gallery truck-NAME [--level N] [--passed N] [--seed N] [--owned ITEMS] [--balance NAME]
    Lets you play a run on this truck and prints its events. The End key ends the run at once. The options choose the
    run; "tools/runs --help" explains them.

gallery --check
    Draws all samples in all languages on several screens and prints all faults, such as texts that do not fit, or
    samples that look different than in tests/Pelmora.Gallery.

gallery --keep
    Saves new pictures in tests/Pelmora.Gallery of all samples that look different.

Samples:
)";

// Read uses the names up to "parts". Those from "level" on are for the truck samples, which look
// them up through Line() when they are created.
constexpr std::string_view OptionNames[] = {
    "size", "safe", "locale", "after", "shot", "parts", "level", "passed", "seed", "owned", "balance"};
constexpr std::size_t MostWords = 1;  // the sample's name
// Stays empty for --check, --keep and --help, because main parses nothing then.
std::optional<Research::CommandLine> commandLine;

// Safe holds left, top, right and bottom, the order in which Run passes them on. An empty Shot or
// Parts means that nothing of that kind is saved.
struct Options {
    std::string Sample, Locale = "en", Shot, Parts;
    float Width = 1280, Height = 853;
    float Safe[4] = {};
    int After = 600;
};

// Draws the sample that the command line names.
class Stand final : public Platform::Component {
public:
    Stand(std::function<void(const Canvas&)> sample, const Options& options)
        : draw(std::move(sample)), isListed(!options.Parts.empty()) {
        // Set once, as Read has already checked the locale. OnGui puts this localization into
        // force around each draw.
        localization.ApplyCommittedLocale(options.Locale);
    }

    void OnGui() override {
        const Presentation::LocalizedTextRendering::Scope texts(localization);
        // A new list starts with each repaint, so it never mixes two frames. The Camera writes it
        // in the same repaint, after the Stand has drawn.
        if (Platform::Gui::IsRepaint()) parts.clear();
        // Without --parts the canvas gets no observer, and the list stays empty.
        draw(isListed ? Canvas::OfScreen([this](Part& part) { Add(part); }) : Canvas::OfScreen());
    }

    // Writes a list of everything that the last frame showed, from back to front.
    void WriteParts(const std::string& file) const {
        std::ofstream list(file);
        const auto writeArea = [&](const Platform::Rect& area) {
            list << '\t' << area.X << ' ' << area.Y << ' ' << area.Width << ' ' << area.Height;
        };
        for (const auto& part : parts) {
            // Tabs separate the fields and blanks the numbers of an area: 300 by 40 at 10, 20 is
            // written as "10 20 300 40".
            list << part.Sequence << '\t' << part.Kind << '\t' << part.Id;
            writeArea(part.Rect);
            list << '\t' << part.Text << '\t' << part.Value << '\t' << part.Font << ' ' << part.FontSize;
            if (part.Kind == "texture-region") writeArea(part.Uv);
            list << (part.Clipped ? "\tclipped" : "") << (part.Enabled ? "" : "\tdisabled") << '\n';
        }
        // An error in opening or writing stays set in the stream, so this one check covers all
        // output above. The flush also brings out errors in text that is still buffered.
        if (!list.flush()) throw Platform::IOException(file + ": It could not be written.");
    }

private:
    using Part = Presentation::GameplayDrawObservation;

    void Add(Part& part) {
        // The number is the size of the list before the part is added, so the rearmost part has 0.
        part.Sequence = static_cast<int>(parts.size());
        parts.push_back(part);
    }

    std::function<void(const Canvas&)> draw;
    const bool isListed;
    std::vector<Part> parts;
    Core::Application::RuntimeLocalizationService localization =
        Core::Application::RuntimeLocalizationService::FromPlayerCatalog();
};

// Saves the picture for --shot and the list for --parts, then ends the program. The camera has a lower depth than the
// sample, so that the engine draws the sample first.
class Camera final : public Platform::Component {
public:
    // The Camera keeps references to the Stand and to isDone, so both must outlive it. isDone is a
    // local variable of Run, which does not return before the engine does.
    Camera(const Stand& stand, const Options& options, bool& isDone)
        : Component(-100'000), stand(stand), options(options), isDone(isDone) {}

    // The engine limits windows to the computer's screen. Pictures may be larger, so this sets the size again.
    void OnStart() override {
        SDL_SetWindowSize(SDL_RenderGetWindow(Platform::Painter::Renderer()), static_cast<int>(options.Width),
            static_cast<int>(options.Height));
    }
    // The engine counts in seconds, --after in milliseconds: a frame of 0.016 seconds adds 16, so
    // the default of 600 is passed in the 38th such frame.
    void OnUpdate(double seconds) override { waited += seconds * 1000; }
    void OnGui() override {
        if (!Platform::Gui::IsRepaint() || waited < options.After) return;
        // The program ends even if saving throws.
        SDL_Event quit{.type = SDL_QUIT};
        SDL_PushEvent(&quit);
        // Keeps another repaint before the program ends from saving a second time.
        SetEnabled(false);
        if (!options.Parts.empty()) stand.WriteParts(options.Parts);
        if (!options.Shot.empty()) Picture::Take().Write(options.Shot);
        // Reached only when all requested files are written. If saving throws, this stays false,
        // and Run does not report success.
        isDone = true;
    }

private:
    const Stand& stand;
    const Options options;
    bool& isDone;
    double waited = 0;
};

// Needs a command line with at least one word, which main checks before the call. Bad values throw
// an ArgumentException, which main explains before it ends with code 2.
Options Read() {
    const auto& line = Line();
    const auto require = [](bool condition, const char* rule) {
        if (!condition) throw Platform::ArgumentException(rule);
    };
    Options options{.Sample = line.Words().front(),
        .Locale = line.Find("locale").value_or("en"),
        .Shot = line.Find("shot").value_or(""),
        .Parts = line.Find("parts").value_or("")};
    // Run fetches the sample with at(), whose std::out_of_range main would not catch, so an
    // unknown name has to be refused here.
    require(Samples().contains(options.Sample), "There is no sample of that name.");
    const auto& languages = Core::Application::PlayerSettingsSchema::DefaultSupportedLocales;
    require(
        std::ranges::find(languages, options.Locale) != std::end(languages), "The game does not speak this language.");
    // sscanf must convert as many values as there are result pointers: for --size, "2340x1080"
    // gives 2 and passes, "2340" gives 1 and is refused. A missing option passes too and leaves
    // the defaults in place.
    const auto readNumbers = [&](const char* option, const char* format, const char* rule, auto... results) {
        const auto value = line.Find(option);
        require(!value || std::sscanf(value->c_str(), format, results...) == sizeof...(results), rule);
    };
    auto& safe = options.Safe;
    readNumbers(
        "size", "%fx%f", "--size takes a width and height, such as 2340x1080.", &options.Width, &options.Height);
    readNumbers(
        "safe", "%f,%f,%f,%f", "--safe takes four widths: LEFT,TOP,RIGHT,BOTTOM.", safe, safe + 1, safe + 2, safe + 3);
    options.After = static_cast<int>(line.FindNumber("after", {0, 1'000'000}).value_or(options.After));
    return options;
}

int Run(const Options& options) {
    auto sample = Samples().at(options.Sample)();  // created before the first frame, because that may take a while
    const bool hasToSave = !options.Shot.empty() || !options.Parts.empty();
    // With nothing to save, nothing can be missed, so Run returns the engine's own result.
    bool isDone = !hasToSave;
    auto& world = Platform::World::Current();
    // This function moves the sample into the Stand, so it can build the scene only once. The
    // locals that it captures by reference live until RunEngine has returned.
    world.Register("gallery", [&](Platform::World& scene) {
        auto& object = scene.Create("stand");
        constexpr bool Enabled = true;
        const auto& stand = object.Add<Stand>(Enabled, std::move(sample), options);
        if (hasToSave) object.Add<Camera>(Enabled, stand, options, isDone);
    });
    const auto& safe = options.Safe;
    // Set before the engine starts, so that the first frame already keeps clear of the edges.
    Platform::Phone::SetInsets(safe[0], safe[1], safe[2], safe[3]);
    const int result = Platform::RunEngine(
        {.Title = "Pelmora: " + options.Sample, .WindowSize = {options.Width, options.Height}}, "gallery");
    return isDone ? result : 1;  // 1 if the program has ended before it could save the picture or list
}

}  // namespace

// Samples may call this even if main has parsed nothing. They then find no options and use their
// defaults.
const Research::CommandLine& Line() {
    static const Research::CommandLine none({}, {});
    return commandLine ? *commandLine : none;
}

}  // namespace Pelmora::Gallery

int main(int count, char** words) {
    using namespace Pelmora;
    using namespace Gallery;
    const std::vector<std::string> arguments(words + 1, words + count);
    // The whole list is compared, so --keep and --check count only as the sole argument.
    const bool replacesPictures = arguments == std::vector<std::string>{"--keep"};
    if (replacesPictures || arguments == std::vector<std::string>{"--check"}) return Check(replacesPictures);
    // --help wins at any position: the other arguments are not even parsed.
    const bool asksForHelp = std::ranges::find(arguments, "--help") != arguments.end();
    try {
        if (!asksForHelp) {
            commandLine.emplace(arguments, OptionNames, MostWords);
            const bool namesSample = !Line().Words().empty();
            // Options without a sample's name fall through to the usage text and exit code 2.
            if (namesSample) return Platform::ExitCode(Run(Read()));
        }
    } catch (const Platform::Exception& refusal) {
        std::cerr << Research::CommandLine::Explain(refusal) << '\n';
        return 2;
    }
    // Help that was asked for is a normal result, with exit code 0. Otherwise the text reports a
    // missing name, so it goes to the error output.
    auto& out = asksForHelp ? std::cout : std::cerr;
    out << Usage;
    for (const auto& [name, sample] : Samples()) out << "  " << name << '\n';
    return Platform::ExitCode(asksForHelp ? 0 : 2);
}
