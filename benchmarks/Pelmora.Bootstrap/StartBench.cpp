#include "Bench.h"

#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <map>
#include <string>

#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Engine/Engine.h"
#include "Platform.Engine/Phone/Phone.h"

#include "Pelmora.Bootstrap/Game.h"
#include "Pelmora.Bootstrap/Home/TruckHomeEntry.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressPersistenceService.h"
#include "Pelmora.Core.Application/Reviews/NativeReviewAttemptPersistenceService.h"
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

void Tell(const char* figure, double value) {
    std::printf("%s %f\n", figure, value);
    std::fflush(stdout);
}

// Sits in the running game and tells what it sees: when home answers, and then, after some seconds in which the game
// comes to rest, how much of a core it takes there and at work.
class Probe final : public Platform::Component {
public:
    void OnUpdate(double) override {
        if (Platform::Phone::RealTime() > 60) _exit(1);  // something is in the way
        auto& world = Platform::World::Current();
        if (auto* home = world.Find<TruckHomeEntry>(); home && !home->Observe)
            home->Observe = [this](const auto& drawn) {
                if (drawn.Kind == "hit" && drawn.Id == "home.play") play = drawn.Matrix.Apply(drawn.Rect.Center());
            };
        if (play && !atWork) {
            if (since == 0) Tell("home", 0);
            if (!Measure("rest", 2)) return;
            world.Input({.Type = Platform::EventType::MouseDown, .Pointer = *play});
            world.Input({.Type = Platform::EventType::MouseUp, .Pointer = *play});
            atWork = true;
        }
        const auto* truck = world.Find<Presentation::TruckGameplayScreen>();
        if (!truck || !truck->IsEnabled() || !Measure("work", 15)) return;
        Tell("memory", MegabytesInUse());
        _exit(0);
    }

private:
    // Watches for three seconds, after some seconds of patience; true when it has told the figure.
    bool Measure(const char* figure, double patience) {
        constexpr double Watch = 3;
        const double now = Platform::Phone::RealTime();
        if (since == 0) since = now + patience;
        if (now < since) worked = std::clock();
        if (now < since + Watch) return false;
        Tell(figure, 100. * static_cast<double>(std::clock() - worked) / CLOCKS_PER_SEC / (now - since));
        since = 0;
        return true;
    }

    std::optional<Platform::Vec2> play;
    bool atWork = false;
    double since = 0;
    std::clock_t worked = 0;
};

// What the game says when it is started as a program of its own.
std::map<std::string, double> Run(const std::filesystem::path& folder) {
    setenv(ProbeFolder, folder.c_str(), 1);
    const auto began = std::chrono::steady_clock::now();
    const auto program = std::filesystem::read_symlink("/proc/self/exe").string();
    // An emulated graphics card would pile up frames that nobody looks at.
    std::FILE* output = popen(
        ("SDL_VIDEODRIVER=offscreen SDL_RENDER_DRIVER=software SDL_AUDIODRIVER=dummy '" + program + "' start").c_str(),
        "r");
    unsetenv(ProbeFolder);
    std::map<std::string, double> figures;
    char figure[16];
    for (double value; std::fscanf(output, "%15s %lf", figure, &value) == 2; figures[figure] = value)
        if (std::string(figure) == "home")
            value = std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count();
    if (pclose(output) != 0 || !figures.contains("memory"))
        throw Platform::InvalidOperationException("The game did not start.");
    return figures;
}

// A player who has come far enough for five guests. Everything that opens over home once in a life has done so.
void PreparePlayer(const std::filesystem::path& folder) {
    constexpr int Level = 12;
    const auto player = Platform::MainQueue::Await(PlayerServices::CreateAsync(folder));
    const Core::Application::TruckProgressPersistenceService progress(player->Repository, player->InstallId, "truck0");
    Platform::MainQueue::Await(progress.SetDebugLevelAsync("level", 0, Level));
    const Core::Application::NativeReviewAttemptPersistenceService reviews(player->Repository, player->InstallId);
    Platform::MainQueue::Await(reviews.RecordAsync());
    Platform::MainQueue::Await(player->SignInPrompt.MarkOfferedAsync());
    const auto gift = Platform::MainQueue::Await(player->Ledger->MarkGameplayEnteredAsync()).Snapshot;
    Platform::MainQueue::Await(player->Ledger->ClaimFirstHomeGiftAsync(gift.Revision, gift.Wallet.Revision));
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
    const auto folder = std::filesystem::temp_directory_path() / ("pelmora-bench-" + Platform::NewGuid());
    PreparePlayer(folder);
    Run(folder);
    auto second = Run(folder);
    std::filesystem::remove_all(folder);
    Bench::Report("second-start-to-home", second["home"], "s", 1.5);
    Bench::Report("home-at-rest", second["rest"], "%", 5);
    Bench::Report("ramen-run-with-five-guests", second["work"], "%", 77);
    Bench::Report("memory-in-ramen-truck", second["memory"], "MB", 300);
});

}  // namespace
}  // namespace Pelmora::Bootstrap
