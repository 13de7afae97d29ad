#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/DailyRewards/DailyRewardSourceContext.h"
#include "Pelmora.Core.Domain/Travel/TravelRunContext.h"
#include "Pelmora.Ledger/Journal/LedgerTransaction.h"

namespace Pelmora::Ledger {

// What a settled round counts for besides its coins: daily tasks, ads between rounds, visit days.
struct RoundSources {
    std::int32_t Stars;
    std::optional<Core::Application::DailyRewardSourceContext> Day;
    std::optional<Core::Domain::TravelRunContext> Travel;

    // The reason of the settlement's entry, which tells what else was written for it.
    std::string_view Reason(const LedgerTransaction& save) const;
    void Record(LedgerTransaction& save, const LedgerEntry& settlement, std::int32_t levelBefore) const;
    // A repeated settlement must agree with what was written.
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
