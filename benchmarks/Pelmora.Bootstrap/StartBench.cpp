#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <map>
#include <string>

#include <unistd.h>

#include "Bench.h"
#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Bootstrap/Game.h"
#include "Pelmora.Bootstrap/Home/TruckHomeEntry.h"
#include "Pelmora.Bootstrap/Support/TruckPlayerSave.h"
#include "Pelmora.Core.Application/Reviews/NativeReviewAttemptPersistenceService.h"
#include "Pelmora.Presentation/Truck/TruckGameplayScreen.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Engine/Engine.h"
#include "Platform.Engine/Phone/Phone.h"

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

// Plays the game by itself and prints four figures:
//     home    seconds until the home page accepts presses
//     rest    CPU use on the home page, in percent
//     work    CPU use in a truck while the first five customers come, in percent
//     memory  megabytes in use at the end
class Probe final : public Platform::Component {
public:
    void OnUpdate(double) override {
        if (Platform::Phone::RealTime() > 90) _exit(1);  // the game is stuck
        auto& world = Platform::World::Current();
        if (auto* home = world.Find<TruckHomeEntry>(); home && !home->Observe)
            home->Observe = [this](const auto& drawn) {
                if (drawn.Kind == "hit" && drawn.Id == "home.play")
                    playButton = drawn.Matrix.Apply(drawn.Rect.Center());
            };
        const double now = Platform::Phone::RealTime();
        if (playButton && !isInTruck) {
            if (atHome == 0) {
                atHome = now;
                Tell("home", now);
            }
            if (!Measure("rest", now > atHome + 2, now > atHome + 5)) return;
            world.Input({.Type = Platform::EventType::MouseDown, .Pointer = *playButton});
            world.Input({.Type = Platform::EventType::MouseUp, .Pointer = *playButton});
            isInTruck = true;
        }
        auto* truck = world.Find<Presentation::TruckGameplayScreen>();
        if (!truck || !truck->IsEnabled()) return;
        const int seen = std::exchange(drawnCustomers, 0);
        truck->Observe([this](const auto& drawn) { drawnCustomers += drawn.Id == "Truck0/customer/loop"; });
        if (!Measure("work", seen > 0, seen == 5)) return;
        Tell("memory", MegabytesInUse());
        _exit(0);
    }

private:
    // Call this in each frame until it returns true. It then prints the CPU use between `hasBegun` and `hasEnded`.
    bool Measure(const char* figure, bool hasBegun, bool hasEnded) {
        const double now = Platform::Phone::RealTime();
        if (!hasBegun) {
            since = now;
            worked = std::clock();
        }
        if (hasEnded) Tell(figure, 100. * static_cast<double>(std::clock() - worked) / CLOCKS_PER_SEC / (now - since));
        return hasEnded;
    }

    std::optional<Platform::Vec2> playButton;
    bool isInTruck = false;
    int drawnCustomers = 0;  // in the last frame
    double atHome = 0, since = 0;
    std::clock_t worked = 0;
};

// Starts the game in another process and returns the figures that its Probe prints.
std::map<std::string, double> Run(const std::filesystem::path& folder) {
    setenv(ProbeFolder, folder.c_str(), 1);
    const auto began = std::chrono::steady_clock::now();
    const auto program = std::filesystem::read_symlink("/proc/self/exe").string();
    // The software renderer paints each frame at once. An emulated graphics card would only queue the frames.
    std::FILE* output = popen(
        ("SDL_VIDEODRIVER=offscreen SDL_RENDER_DRIVER=software SDL_AUDIODRIVER=dummy '" + program + "' start").c_str(),
        "r");
    unsetenv(ProbeFolder);
    std::map<std::string, double> figures;
    char figure[16];
    for (double value; std::fscanf(output, "%15s %lf", figure, &value) == 2;) {
        // Measures the time to the home page here, because the game cannot measure the start of its own process.
        if (std::string(figure) == "home")
            value = std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count();
        figures[figure] = value;
    }
    if (pclose(output) != 0 || !figures.contains("memory"))
        throw Platform::InvalidOperationException("The game did not start.");
    return figures;
}

// A player with all items, who gets many customers and no more popups for new players.
struct Veteran : TruckPlayerSave {
    explicit Veteran(const std::string& truckId) : TruckPlayerSave(Fleet::Require(truckId)) {
        using Platform::MainQueue::Await;
        BuyEverything();
        Await(Player->Profile->SelectAsync("select", 0, truckId, {truckId}));
        const auto reviews = std::make_shared<Core::Application::NativeReviewAttemptPersistenceService>(
            Player->Repository, Player->InstallId);
        Await(reviews->RecordAsync());
        Await(Player->SignInPrompt->MarkOfferedAsync());
        const auto gift = Await(Player->Ledger->MarkGameplayEnteredAsync()).Snapshot;
        Await(Player->Ledger->ClaimFirstHomeGiftAsync(gift.Revision, gift.Wallet.Revision));
    }
};

const Bench::Case start("start", [] {
    if (const char* folder = std::getenv(ProbeFolder)) {
        Platform::Phone::SetDataFolder(folder);
        Register();
        auto& probe = Platform::World::Current().Create("probe");
        probe.Keep();
        probe.Add<Probe>(true);
        _exit(Platform::RunEngine({.Title = "Pelmora"}, Scenes::Start));
    }
    const Veteran cook("truck0");
    Run(cook.Folder.Folder);
    auto second = Run(cook.Folder.Folder);
    Bench::Report("second-start-to-home", second["home"], "s", 1.5);
    Bench::Report("home-at-rest", second["rest"], "%", 5);
    Bench::Report("ramen-run-with-five-guests", second["work"], "%", 25);
    Bench::Report("memory-in-ramen-truck", second["memory"], "MB", 300);
    for (const auto& [truckId, name] : {std::pair("truck1", "ice-cream"), {"truck2", "burger"}}) {
        const Veteran player(truckId);
        Bench::Report(name + std::string("-run-with-five-guests"), Run(player.Folder.Folder)["work"], "%", 25);
    }
});

}  // namespace
}  // namespace Pelmora::Bootstrap
