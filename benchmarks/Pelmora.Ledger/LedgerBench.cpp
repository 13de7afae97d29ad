/*
 * Measures an economy ledger on saves of 10,000 rounds: the first load, the memory it keeps, a
 * settlement, and the longest frame on the main thread. Load and settlement are divided by the
 * time for plain work on a text of the same kind, and memory by the size of that text. The ledgers
 * are used up in order, and the settlements all go to ledger 0, which the memory measurement has
 * loaded.
 */
#include <algorithm>
#include <filesystem>
#include <thread>

#include <rapidjson/reader.h>

#include "Bench.h"
#include "Pelmora.Core.Application/Persistence/SaveGameRepository.h"
#include "Pelmora.Integrations/Persistence/AtomicFileSaveStore.h"
#include "Pelmora.Ledger/EconomyLedger.h"
#include "Pelmora.Ledger/Support/LongCareer.h"
#include "Pelmora.Truck0.Application/Truck0ContentDescriptor.h"
#include "Platform.Base/Files.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Pelmora::Ledger {

namespace {

using Core::Application::DailyRewardDaySnapshot;
using Platform::MainQueue::Await;

constexpr int Rounds = 10'000;

// Runs frames until the task has ended. Returns the CPU time of the longest frame, in seconds.
template <class T>
double LongestFrame(Platform::Task<T> task) {
    double longest = 0;
    while (!task.IsDone()) {
        // Counts CPU time of this thread only, so neither other programs nor work on other threads
        // make a frame longer.
        const double start = Bench::CpuTime();
        Platform::MainQueue::Drain();
        longest = std::max(longest, Bench::CpuTime() - start);
        // Gives other threads time to finish their part. It lies outside the measured span.
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    (void)task.Result();  // throws if the task failed
    return longest;
}

const Bench::Case ledger("a ledger of 10,000 rounds", [] {
    const auto folder = std::filesystem::temp_directory_path() / ("pelmora-bench-" + Platform::NewGuid());
    std::filesystem::create_directories(folder);
    const auto installId = [](int number) { return "local-" + std::to_string(number); };
    const auto text = *MakeLongCareer(Rounds, installId(0))->FileText();

    const double hash = Bench::Seconds([&] { Platform::Sha256Hex(text); });
    const double write = Bench::Seconds([&] {
        Platform::Files::Delete(folder / "plain");
        Platform::Files::WriteNew(folder / "plain", text);
    });
    const double parse = Bench::Seconds([&] {
        rapidjson::StringStream stream(text.c_str());
        rapidjson::BaseReaderHandler<> ignore;
        rapidjson::Reader().Parse(stream, ignore);
    });

    // Creates a new player's save and opens it. None of its data is in a cache yet.
    const auto open = [&](int number) {
        const auto name = "save" + std::to_string(number);
        Platform::Files::WriteNew(folder / name, *MakeLongCareer(Rounds, installId(number))->FileText());
        return EconomyLedger(std::make_shared<Core::Application::SaveGameRepository>(
                                 std::make_shared<Integrations::AtomicFileSaveStore>(folder.string(), name)),
            installId(number),
            {.Trucks = {Truck0::Application::Truck0ContentDescriptor::Create()},
                .RecordApprovedInterstitialRounds = true});
    };
    // Each measured load needs a new ledger, because later loads of the same ledger are faster.
    std::vector<EconomyLedger> ledgers;
    // Ledger 0 is for the memory, 1 to 5 are for the five runs of the load, and 6 is for the
    // longest frame. Another measured load needs another ledger.
    for (int i = 0; i < 7; ++i) ledgers.push_back(open(i));
    int next = 0;
    // All ledgers are open by now, so the difference holds what this load keeps and not the cost
    // of opening.
    const auto before = Bench::Memory();
    Await(ledgers[next++].LoadAsync());
    const auto memory = static_cast<double>(Bench::Memory() - before);
    const double load = Bench::Seconds([&] { Await(ledgers[next++].LoadAsync()); });

    const Core::Application::DailyRewardSourceContext day(
        {Core::Application::TrustedTimeState::Fresh, Core::Domain::DailyRewardDay("2040-01-01", "Europe/Berlin"),
            "clock.v1"},
        DailyRewardDaySnapshot{Core::Application::TrustedTimeState::Fresh,
            Core::Domain::DailyRewardDay("2040-01-01", "Europe/Berlin"), "clock.v1"});
    std::vector<Core::Domain::TravelRunContext> runs;
    // Captures the runs in advance, so that settlements are timed without it. Five timed
    // settlements and ten for the frames use 15 of the 20, so the list never runs empty.
    for (int i = 0; i < 20; ++i)
        runs.push_back(Await(ledgers[0].CaptureTravelRunAsync("truck0", "truck0.settlement." + Platform::NewGuid())));
    int round = Rounds;
    const auto settle = [&] {
        // A copy, because pop_back destroys the element.
        const auto run = runs.back();
        runs.pop_back();
        // Settlements are given 10,000, 10,001 and so on, so they have to run one after the other.
        const int revision = round++;
        return ledgers[0].ApplySettlementAsync(run.RunId, revision, revision, "truck0", 3, 250, day, run);
    };
    const double settlement = Bench::Seconds([&] { Await(settle()); });
    double frame = LongestFrame(ledgers[6].LoadAsync());
    // Takes the worst frame of the load and of ten settlements, so a single slow one is enough to
    // go over the limit.
    for (int i = 0; i < 10; ++i) frame = std::max(frame, LongestFrame(settle()));
    std::filesystem::remove_all(folder);

    // Goes to stderr, apart from the report lines on stdout.
    std::fprintf(stderr,
        "%.1f MB: hash %.1f ms, write %.1f ms, RapidJSON %.1f ms; first load %.1f ms, settlement %.1f ms\n",
        text.size() / 1e6, hash * 1e3, write * 1e3, parse * 1e3, load * 1e3, settlement * 1e3);
    Bench::Report("ledger-settlement", settlement / (hash + write), "x", 6.5);
    Bench::Report("ledger-first-load", load / (parse + hash), "x", 8);
    // A text of 10 MB whose load keeps 25 MB gives 2.5, within the limit of 3.
    Bench::Report("ledger-memory", memory / static_cast<double>(text.size()), "x", 3);
    Bench::Report("ledger-longest-frame", frame * 1e3, "ms", 2);
});

}  // namespace

}  // namespace Pelmora::Ledger
