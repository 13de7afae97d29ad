/*
 * Times a save with a history of 10,000 rounds: its first load, one settlement, and the longest
 * frame that each of them takes on the main queue. Hashing, writing and parsing the same text is
 * timed first, and the reported load and settlement are multiples of those times, so the limits
 * depend less on the speed of the machine. The ledgers are opened before anything is loaded, and
 * ledger 0 must have been loaded before the settlements use it.
 */
#include "Bench.h"

#include <filesystem>

#include <rapidjson/reader.h>

#include "../../../tests/Pelmora.Truck0.Application/Support/LongCareer.h"
#include "Pelmora.Core.Application/Persistence/SaveGameRepository.h"
#include "Pelmora.Integrations/Persistence/AtomicFileSaveStore.h"
#include "Pelmora.Truck0.Application/Shop/Truck0ShopCatalog.h"
#include "Pelmora.Truck0.Application/Shop/Truck0ShopLedgerPersistenceService.h"
#include "Platform.Base/Files.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Pelmora::Truck0::Application {

namespace {

using Core::Application::DailyRewardDaySnapshot;
using Platform::MainQueue::Await;

constexpr int Rounds = 10'000;

// Runs frames until the task has ended; gives the longest time that one of them took.
template <class T>
double LongestFrame(Platform::Task<T> task) {
    double longest = 0;
    while (!task.IsDone()) {
        // One run only, because a frame uses up the work that was queued and cannot be repeated. A
        // task that has already ended gives 0.
        longest = std::max(longest, Bench::Seconds([] {
            Platform::MainQueue::BeginFrame();
            Platform::MainQueue::Drain();
        }, 1));
    }
    (void)task.Result();
    return longest;
}

const Bench::Case ledger("a ledger of 10,000 rounds", [] {
    const auto folder = std::filesystem::temp_directory_path() / ("pelmora-bench-" + Platform::NewGuid());
    std::filesystem::create_directories(folder);
    const auto text = *MakeLongCareer(Rounds, "local-1")->FileText();

    const double hash = Bench::Seconds([&] { Platform::Sha256Hex(text); });
    const double write = Bench::Seconds([&] {
        // Removes the copy of the run before, so that each of the five runs creates the file anew.
        // The time for this counts as part of the write.
        Platform::Files::Delete(folder / "plain");
        Platform::Files::WriteNew(folder / "plain", text);
    });
    const double parse = Bench::Seconds([&] {
        rapidjson::StringStream stream(text.c_str());
        rapidjson::BaseReaderHandler<> ignore;
        // The handler ignores what it is given, so this is the time for reading the JSON alone,
        // without building a document from it.
        rapidjson::Reader().Parse(stream, ignore);
    });

    // Each file is new to the process, as after a start of the game.
    const auto open = [&](int number) {
        const auto name = "save" + std::to_string(number);
        Platform::Files::WriteNew(folder / name, text);
        return Truck0ShopLedgerPersistenceService(
            std::make_shared<Core::Application::SaveGameRepository>(
                std::make_shared<Integrations::AtomicFileSaveStore>(folder.string(), name)),
            "local-1", {.PurchaseCatalogs = {Truck0ShopCatalog::CreateV1()}, .RecordApprovedInterstitialRounds = true});
    };
    std::vector<Truck0ShopLedgerPersistenceService> ledgers;
    // Seconds runs its function five times, so the load takes ledgers 0 to 4, and ledger 5 stays
    // unloaded for the measurement of its frames. With more runs, more ledgers are needed here.
    for (int i = 0; i < 6; ++i) ledgers.push_back(open(i));
    int next = 0;
    const double load = Bench::Seconds([&] { Await(ledgers[next++].LoadAsync()); });

    const Core::Application::DailyRewardSourceContext day(
        {Core::Application::TrustedTimeState::Fresh, Core::Domain::DailyRewardDay("2040-01-01", "Europe/Berlin"), "clock.v1"},
        DailyRewardDaySnapshot{Core::Application::TrustedTimeState::Fresh,
            Core::Domain::DailyRewardDay("2040-01-01", "Europe/Berlin"), "clock.v1"});
    // Starts where the built history ends. The settlements pass 10,000, then 10,001 and so on, so
    // each one must have ended before the next begins.
    int round = Rounds;
    const auto settle = [&] {
        const auto id = "truck0.settlement." + Platform::NewGuid();
        // Waits for the capture here, so its time is part of the settlement time below.
        // LongestFrame gets the task only after this, so it does not see the capture.
        const auto run = Await(ledgers[0].CaptureTravelRunAsync("truck0", id));
        const auto settled =
            ledgers[0].ApplySettlementWithDailySourceAsync(id, round, round, 3, 250, day, {}, run);
        ++round;
        return settled;
    };
    const double settlement = Bench::Seconds([&] { Await(settle()); });
    // Other programs only ever add to a frame, so the best of several tries counts.
    const double loadFrame = LongestFrame(ledgers[5].LoadAsync());
    double frame = LongestFrame(settle());
    for (int i = 0; i < 9; ++i) frame = std::min(frame, LongestFrame(settle()));
    std::filesystem::remove_all(folder);

    std::printf("%.1f MB: hash %.1f ms, write %.1f ms, RapidJSON %.1f ms; first load %.1f ms, settlement %.1f ms, load frame %.2f ms\n",
        text.size() / 1e6, hash * 1e3, write * 1e3, parse * 1e3, load * 1e3, settlement * 1e3, loadFrame * 1e3);
    // With 20 ms for the hash, 10 ms for the write and 60 ms for a settlement, this reports 60 /
    // 30 = 2, which is within the limit of 3.
    Bench::Report("ledger-settlement", settlement / (hash + write), "x", 3);
    Bench::Report("ledger-first-load", load / (parse + hash), "x", 6);
    Bench::Report("ledger-longest-frame", frame * 1e3, "ms", 2);
});

}  // namespace

}  // namespace Pelmora::Truck0::Application
