#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/DailyRewards/DailyRewardSourceContext.h"
#include "Pelmora.Ledger/Journal/LedgerTransaction.h"

namespace Pelmora::Ledger {

// Rounds, rewarded ads and purchases that count for the daily tasks. The daily event is written in the save of the
// entry that it comes from, with a receipt that ties the two together.
namespace DailySources {

using Context = std::optional<Core::Application::DailyRewardSourceContext>;

// Of the events that are written here and nowhere else.
inline constexpr std::string_view EventPrefix = "daily.source.v1.";

// Each records its event when the context still stands for its day.
void RecordDailyRoundSource(
    LedgerTransaction& save, const LedgerEntry& settlement, std::int32_t stars, const Context& context);
void RecordVerifiedReward(LedgerTransaction& save, const LedgerEntry& reward, const Context& context);
// Only of a purchase that raises the truck's stars.
void RecordDailyPurchaseSource(LedgerTransaction& save, const LedgerEntry& purchase, const Context& context);

// A repeated operation must agree with the receipt that it left, if any.
void ValidateDailyRoundReplay(const LedgerTransaction& save, const std::string& operationId, std::string_view truckId,
    std::int32_t stars, const Context& context);
void ValidateVerifiedDailyReplay(const LedgerTransaction& save, const std::string& operationId, const Context& context);
void ValidateDailyPurchaseReplay(
    const LedgerTransaction& save, const std::string& operationId, std::string_view truckId, const Context& context);

// The receipts in the save; a damaged one is an InvalidDataException.
LedgerJournals::DailySourceList Read(const Core::Application::SaveGamePayloadDocument& document);
void Write(Core::Application::SaveGamePayloadDocument& document, const DailySourceReceipt& receipt);

}  // namespace DailySources

}  // namespace Pelmora::Ledger
