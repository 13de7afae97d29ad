#include "Bench.h"

#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>

#include "Platform.Engine/Engine.h"
#include "Platform.Engine/Phone/Phone.h"

#include "Pelmora.Bootstrap/Game.h"
#include "Pelmora.Bootstrap/Home/TruckHomeEntry.h"
#include "Pelmora.Presentation/Truck/TruckGameplayScreen.h"

namespace Pelmora::Bootstrap {
namespace {

constexpr const char* ProbeFolder = "PELMORA_BENCH_PROBE";

double MegabytesInUse() {
    std::ifstream status("/proc/self/status");
    for (std::string word; status >> word;)
        if (word == "VmRSS:" && status >> word) return std::stod(word) / 1024;
    return 0;
}

// Sits in the running game, starts to work as soon as home answers, and tells what it sees.
class Probe final : public Platform::Component {
public:
    void OnUpdate(double frame) override {
        auto& world = Platform::World::Current();
        if (auto* home = world.Find<TruckHomeEntry>(); home && !home->Observe)
            home->Observe = [this](const auto& drawn) {
                if (drawn.Kind == "hit" && drawn.Id == "home.play") play = drawn.Matrix.Apply(drawn.Rect.Center());
            };
        if (play && !pressed) {
            std::printf("home\n");
            std::fflush(stdout);
            world.Input({.Type = Platform::EventType::MouseDown, .Pointer = *play});
            world.Input({.Type = Platform::EventType::MouseUp, .Pointer = *play});
            pressed = true;
        }
        if (const auto* truck = world.Find<Presentation::TruckGameplayScreen>();
            truck && truck->IsEnabled() && (seconds += frame) > 5) {
            std::printf("%f\n", MegabytesInUse());
            std::fflush(stdout);
            _exit(0);
        }
    }

private:
    std::optional<Platform::Vec2> play;
    bool pressed = false;
    double seconds = 0;  // at work
};

// What the game says when it is started as a program of its own.
struct Start {
    double HomeSeconds = 0, Megabytes = 0;
};

Start Run(const std::filesystem::path& folder) {
    setenv(ProbeFolder, folder.c_str(), 1);
    const auto began = std::chrono::steady_clock::now();
    const auto program = std::filesystem::read_symlink("/proc/self/exe").string();
    // An emulated graphics card would pile up frames that nobody looks at.
    std::FILE* output = popen(
        ("SDL_VIDEODRIVER=offscreen SDL_RENDER_DRIVER=software SDL_AUDIODRIVER=dummy '" + program + "'").c_str(), "r");
    unsetenv(ProbeFolder);
    Start start;
    for (char line[64]; std::fgets(line, sizeof line, output);) {
        if (std::string(line) == "home\n")
            start.HomeSeconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count();
        else start.Megabytes = std::atof(line);
    }
    if (pclose(output) != 0 || start.Megabytes == 0)
        throw Platform::InvalidOperationException("The game did not start.");
    return start;
}

const Bench::Case start("start", [] {
    if (const char* folder = std::getenv(ProbeFolder)) {
        Platform::Phone::SetDataFolder(folder);
        Register();
        auto& probe = Platform::World::Current().Create("probe");
        probe.Keep();
        probe.Add<Probe>(true);
        _exit(Platform::RunEngine({.Title = "Pelmora"}, Scenes::Start));
    }
    const auto folder = std::filesystem::temp_directory_path() / "pelmora-bench-start";
    std::filesystem::remove_all(folder);
    Run(folder);
    const auto second = Run(folder);
    std::filesystem::remove_all(folder);
    Bench::Report("second-start-to-home", second.HomeSeconds, "s", 1.5);
    Bench::Report("memory-in-ramen-truck", second.Megabytes, "MB", 300);
});

}  // namespace
}  // namespace Pelmora::Bootstrap
