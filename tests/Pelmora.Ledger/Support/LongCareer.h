/*
 * Builds a whole save in memory, without playing through the ledger. One loop makes a ledger entry
 * for each run and feeds its operation id and sequence into four places: the wallet entries, the
 * daily sources, the ad journal and the travel operations. After the loop come the parts that need
 * the final figures: the balances, the last daily state, the finished journal, the travel state
 * and the truck's progress. Sequences start at 1 and the revisions are set to the number of runs,
 * so the last entry and the revisions agree.
 */
#pragma once

#include <chrono>
#include <string>
#include <vector>

#include "Pelmora.Core.Application/Ads/InterstitialSaveCodec.h"
#include "Pelmora.Core.Application/DailyRewards/DailyRewardSaveCodec.h"
#include "Pelmora.Core.Application/Persistence/SaveGameJsonCodec.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressDocumentCodec.h"
#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Pelmora.Core.Application/Travel/TravelSaveCodec.h"
#include "Pelmora.Core.Domain/DailyRewards/DailyRewardPolicy.h"
#include "Pelmora.Ledger/Transactions/DailySources.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Ledger {

// Returns the save of a player who has never travelled and has finished this many runs, ten a day. Writes the save
// directly, because playing so many runs would take too long.
inline Core::Application::SaveGame MakeLongCareer(int rounds, const std::string& installId) {
    using namespace Core::Application;
    using Core::Domain::DailyRewardPolicy;
    constexpr int RoundsPerDay = 10;
    const auto dayOf = [](int round) {
        // The integer division keeps ten runs on one date: runs 0 to 9 fall on 2026-01-01 and run
        // 10 is the first on 2026-01-02.
        const std::chrono::year_month_day day(
            std::chrono::sys_days(std::chrono::year(2026) / 1 / 1) + std::chrono::days(round / RoundsPerDay));
        // Ten characters for the date and one for the closing null.
        char key[11];
        std::snprintf(key, sizeof key, "%04d-%02u-%02u", int(day.year()), unsigned(day.month()), unsigned(day.day()));
        return Core::Domain::DailyRewardDay(key, "Europe/Berlin");
    };

    auto document = SaveGamePayloadDocument::Empty();
    // All days use the oldest tables of daily tasks and ads.
    const auto tasks = Core::Domain::DailyRewardTasks::Tables()[0];
    const InterstitialSaveRecord::Tables ads{*Core::Domain::InterstitialPolicyConfiguration::Tables()[0]};
    auto day = DailyRewardPolicy::Start(dayOf(0), tasks);
    std::vector<TravelOperationReceipt> operations;
    std::string actions;
    std::int64_t coins = 0;
    for (int i = 0; i < rounds; ++i) {
        // Income goes from 200 to 249 and then starts again, and every fourth run has no stars.
        // Four runs therefore earn 200 + 201 + 202 + 203 = 806 coins, and the first of them does
        // not count as won.
        const std::int64_t income = 200 + i % 50;
        const std::int32_t stars = i % 4;
        const LedgerEntry entry({
            .OperationId = "truck0.settlement." + Platform::Sha256Hex(installId + std::to_string(i)).substr(0, 32),
            .Sequence = i + 1,
            .Amount = income,
            .CoinDelta = income,
            .Reason = "run-settlement-ad-travel-v1",
        });
        coins += income;
        document.Set({"economy", "entries"}, entry.OperationId,
            JsonValue::Object({{"sequence", entry.Sequence}, {"kind", "credit"}, {"outcome", "applied"},
                {"currency", "coin"}, {"amount", income}, {"coinDelta", income}, {"gemDelta", 0}, {"truckId", ""},
                {"itemId", ""}, {"catalogFingerprint", ""}, {"truckLevel", 0}, {"reason", entry.Reason}}));
        const auto event = Core::Domain::DailyRewardEvent::RoundCompleted(
            dayOf(i), "daily.source.v1." + Platform::Sha256Hex(entry.OperationId), "truck0", stars > 0, stars);
        // A new date needs a fresh state before its first event is recorded. The state of the day
        // before is dropped here, so only the last day's state reaches the save.
        if (day->Day() != event.Day) day = DailyRewardPolicy::Start(event.Day, tasks);
        day = DailyRewardPolicy::RecordEvent(day, event).NextState;
        DailySources::Write(document, {entry.OperationId, entry.Sequence, entry.SourceIdentity, "clock.v1", event});
        // The comma goes in front of each action but the first, so the text can be put into an
        // empty JSON array as it is.
        actions += (i ? "," : "") +
            CanonicalJson::Serialize(
                JsonValue::Object({{"kind", "round"}, {"operationId", entry.OperationId}, {"sequence", entry.Sequence},
                    {"identity", entry.SourceIdentity}, {"truckId", "truck0"}, {"level", 99}, {"stars", stars}}));
        operations.emplace_back(TravelOperationFields{.OperationId = entry.OperationId,
            .Kind = TravelOperationKind::RoundCompleted,
            .TruckId = "truck0",
            .SourceSequence = entry.Sequence,
            .SourceIdentity = entry.SourceIdentity,
            .ObservedLedgerRevision = entry.Sequence,
            .SettlementStars = stars});
    }
    document.SetInt64({"economy"}, "schemaVersion", 1);
    document.SetInt64({"economy"}, "revision", rounds);
    document.SetInt64({"economy"}, "coinBalance", coins);
    document.SetInt64({"economy"}, "gemBalance", 0);
    DailyRewardSaveCodec::Write(document, {day, 1});
    std::string journal(InterstitialSaveCodec::Read(SaveGamePayloadDocument::Empty(), ads).JournalJson());
    // The actions go before the first closing bracket. This works as long as the empty journal's
    // first array is the one for actions.
    journal.insert(journal.find(']'), actions);
    document.Set({}, "interstitialPolicy",
        JsonValue::Object({{"schemaVersion", 1}, {"revision", rounds}, {"journalJson", journal}}));
    TravelSaveCodec::Write(
        document, TravelSaveCodec::Restore(Core::Domain::TravelCatalog::Tables()[0], std::move(operations)));
    TruckProgressDocumentCodec::WriteNode(document, "truck0", {99, rounds, 0}, rounds, "level.99");
    return SaveGameJsonCodec::Create(rounds, installId, std::move(document));
}

}  // namespace Pelmora::Ledger
