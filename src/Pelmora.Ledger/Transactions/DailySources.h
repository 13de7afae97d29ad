#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/DailyRewards/DailyRewardSourceContext.h"
#include "Pelmora.Ledger/Journal/LedgerTransaction.h"

namespace Pelmora::Ledger {

// Counts runs, rewarded ads and purchases for the daily tasks. The event for the daily tasks is saved together with the
// ledger entry that caused it, and with a receipt that connects the two.
namespace DailySources {

using Context = std::optional<Core::Application::DailyRewardSourceContext>;

// The beginning of the event ids that only the functions below may use.
inline constexpr std::string_view EventPrefix = "daily.source.v1.";

// Each function records an event for the daily tasks, unless the day has changed since the operation was first tried.
void RecordDailyRoundSource(
    LedgerTransaction& save, const LedgerEntry& settlement, std::int32_t stars, const Context& context);
void RecordVerifiedReward(LedgerTransaction& save, const LedgerEntry& reward, const Context& context);
// Records only a purchase that raises the truck's stars.
void RecordDailyPurchaseSource(LedgerTransaction& save, const LedgerEntry& purchase, const Context& context);

// These functions throw an InvalidDataException if a repeated operation differs from the receipt of the first one.
void ValidateDailyRoundReplay(const LedgerTransaction& save, const std::string& operationId, std::string_view truckId,
    std::int32_t stars, const Context& context);
void ValidateVerifiedDailyReplay(const LedgerTransaction& save, const std::string& operationId, const Context& context);
void ValidateDailyPurchaseReplay(
    const LedgerTransaction& save, const std::string& operationId, std::string_view truckId, const Context& context);

// Reads the receipts from the save. Throws an InvalidDataException if one is damaged.
LedgerJournals::DailySourceList Read(const Core::Application::SaveGamePayloadDocument& document);
void Write(Core::Application::SaveGamePayloadDocument& document, const DailySourceReceipt& receipt);

}  // namespace DailySources

}  // namespace Pelmora::Ledger
