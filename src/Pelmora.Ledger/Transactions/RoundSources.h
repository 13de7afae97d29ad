#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/DailyRewards/DailyRewardSourceContext.h"
#include "Pelmora.Core.Domain/Travel/TravelRunContext.h"
#include "Pelmora.Ledger/Journal/LedgerTransaction.h"

namespace Pelmora::Ledger {

// Counts a finished run for the daily tasks, for the ads between runs and for the visit days at a location.
struct RoundSources {
    std::int32_t Stars;
    std::optional<Core::Application::DailyRewardSourceContext> Day;
    std::optional<Core::Domain::TravelRunContext> Travel;

    // Returns the text for LedgerEntry::Reason. The text tells whether the run also has an entry in the journal for ads
    // and in the journal for travel.
    std::string_view Reason(const LedgerTransaction& save) const;
    void Record(LedgerTransaction& save, const LedgerEntry& settlement, std::int32_t levelBefore) const;
    // Call this if the run is already recorded. Throws an InvalidDataException if it was recorded with other stars or
    // another truck, location or day.
    void CheckReplay(const LedgerTransaction& save, const std::string& operationId, const std::string& truckId) const;

private:
    void RecordInterstitialRound(
        LedgerTransaction& save, const LedgerEntry& settlement, std::int32_t levelBefore) const;
    void RecordTravelRound(LedgerTransaction& save, const LedgerEntry& settlement) const;
    void CheckInterstitialReplay(
        const LedgerTransaction& save, const std::string& operationId, const std::string& truckId) const;
    void CheckTravelReplay(
        const LedgerTransaction& save, const std::string& operationId, const std::string& truckId) const;
};

}  // namespace Pelmora::Ledger
