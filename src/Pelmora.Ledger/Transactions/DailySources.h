#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/DailyRewards/DailyRewardSourceContext.h"
#include "Pelmora.Ledger/Journal/LedgerTransaction.h"

namespace Pelmora::Ledger {

// Counts runs, watched ads and purchases for the daily tasks. The save contains a receipt for each counted run, ad and
// purchase, which names its ledger entry.
namespace DailySources {

using Context = std::optional<Core::Application::DailyRewardSourceContext>;

// Event ids that begin with this text are reserved for the functions below.
inline constexpr std::string_view EventPrefix = "daily.source.v1.";

// These functions count an event for the daily tasks. They ignore an event that is saved a day late.
void RecordDailyRoundSource(
    LedgerTransaction& save, const LedgerEntry& settlement, std::int32_t stars, const Context& context);
void RecordVerifiedReward(LedgerTransaction& save, const LedgerEntry& reward, const Context& context);
// Counts a purchase for the daily tasks only if it raises the truck's stars.
void RecordDailyPurchaseSource(LedgerTransaction& save, const LedgerEntry& purchase, const Context& context);

// These functions throw an InvalidDataException if an operation id is used again for another run, reward or purchase.
void ValidateDailyRoundReplay(const LedgerTransaction& save, const std::string& operationId, std::string_view truckId,
    std::int32_t stars, const Context& context);
void ValidateVerifiedDailyReplay(const LedgerTransaction& save, const std::string& operationId, const Context& context);
void ValidateDailyPurchaseReplay(
    const LedgerTransaction& save, const std::string& operationId, std::string_view truckId, const Context& context);

// Returns the save's receipts for the runs, ads and purchases that counted for the daily tasks. Throws an
// InvalidDataException if a receipt is damaged.
LedgerJournals::DailySourceList Read(const Core::Application::SaveGamePayloadDocument& document);
void Write(Core::Application::SaveGamePayloadDocument& document, const DailySourceReceipt& receipt);

}  // namespace DailySources

}  // namespace Pelmora::Ledger
