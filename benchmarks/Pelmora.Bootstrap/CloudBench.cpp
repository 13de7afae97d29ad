#include <ctime>
#include <filesystem>
#include <thread>

#include "Bench.h"
#include "Pelmora.Bootstrap/Player/PlayerServices.h"
#include "Pelmora.Integrations/Persistence/AtomicFileSaveStore.h"
#include "Pelmora.Ledger/Support/LongCareer.h"
#include "Platform.Base/Files.h"

namespace Pelmora::Bootstrap {
namespace {

using Core::Application::CloudSyncStatus;
using Platform::MainQueue::Await;

// Checks the cloud save once. Returns the CPU time of the main thread, in seconds.
double SecondsToCheck(PlayerCloud& cloud) {
    cloud.RequestSync();
    double start = Bench::CpuTime();
    cloud.Tick();
    double total = 0;
    while (cloud.IsWorking()) {
        Platform::MainQueue::Drain();
        total += Bench::CpuTime() - start;
        std::this_thread::sleep_for(std::chrono::milliseconds(1));  // not counted: sleeping costs CPU time, too
        start = Bench::CpuTime();
    }
    return total + Bench::CpuTime() - start;
}

// CPU use of all threads while nothing happens, in percent of one core.
double IdleUse(PlayerCloud& cloud) {
    using Clock = std::chrono::steady_clock;
    const auto runFrames = [&](std::chrono::seconds time) {
        for (const auto end = Clock::now() + time; Clock::now() < end;) {
            cloud.Tick();
            Platform::MainQueue::Drain();
            std::this_thread::sleep_for(std::chrono::milliseconds(16));
        }
    };
    // Not measured: in the first 2 seconds after the save has changed, PlayerCloud's checks read the whole save file.
    runFrames(std::chrono::seconds(3));
    const auto began = Clock::now();
    const auto worked = std::clock();
    runFrames(std::chrono::seconds(4));
    return 100. * static_cast<double>(std::clock() - worked) / CLOCKS_PER_SEC /
        std::chrono::duration<double>(Clock::now() - began).count();
}

const Bench::Case cloud("a cloud save of 10,000 rounds", [] {
    const auto folder = std::filesystem::temp_directory_path() / ("pelmora-bench-" + Platform::NewGuid());
    std::filesystem::create_directories(folder / "player-v1");
    Platform::Files::WriteNew(
        folder / "player-v1" / "savegame.json", *Ledger::MakeLongCareer(10'000, "local-1")->FileText());
    const auto player = Await(PlayerServices::CreateAsync(folder));
    const auto known = Await(player->Online->Accounts->SignInAsync("fox"));
    auto& cloud = *player->Cloud;
    cloud.Begin(std::make_shared<const Core::Application::VerifiedPlatformAccount>(
                    Core::Application::PlatformAccountProvider::Google, "fox", known.Id, "binding"),
        PlayerCloud::SessionStart::SignIn);
    SecondsToCheck(cloud);
    double work = 1;
    for (int i = 0; i < 5; ++i) work = std::min(work, SecondsToCheck(cloud));
    const double rest = IdleUse(cloud);
    std::filesystem::remove_all(folder);
    if (cloud.Status().Status != CloudSyncStatus::Synchronized)
        throw Platform::InvalidOperationException("It is not in step.");
    Bench::Report("cloud-pass-without-news", work * 1e3, "ms", 5);
    Bench::Report("signed-in-at-rest", rest, "%", 1);
});

}  // namespace
}  // namespace Pelmora::Bootstrap
