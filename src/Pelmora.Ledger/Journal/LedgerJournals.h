#pragma once

#include <memory>
#include <string>

#include "Pelmora.Core.Application/Ads/InterstitialSaveCodec.h"
#include "Pelmora.Core.Application/DailyRewards/DailyRewardSaveCodec.h"
#include "Pelmora.Core.Application/Offers/FirstHomeGiftSaveCodec.h"
#include "Pelmora.Core.Application/Travel/TravelSaveCodec.h"
#include "Pelmora.Ledger/Journal/LedgerHistory.h"
#include "Platform.Base/SharedText.h"

namespace Pelmora::Ledger {

// Records that a run, a purchase or a watched ad has counted for the daily tasks.
struct DailySourceReceipt {
    Platform::SharedText OperationId;
    std::int64_t Sequence;                // position of the ledger entry, from 1
    Platform::SharedText SourceIdentity;  // hash of the ledger entry for this run, purchase or ad
    Platform::SharedText TimeSourceVersion;
    Core::Domain::DailyRewardEvent Event;

    const Platform::SharedText& EventId() const { return Event.Id; }
};

// The ledger and the other journals that are saved together with it.
struct LedgerJournals {
    using DailySourceList = Platform::RecordList<DailySourceReceipt, &DailySourceReceipt::OperationId>;

    LedgerHistory Economy;
    DailySourceList DailySources;
    Core::Application::DailyRewardSaveRecord DailyRewards;
    Core::Application::InterstitialSaveRecord Interstitial;
    Core::Application::TravelSaveRecord Travel;
    Core::Application::FirstHomeGiftSaveRecord FirstHomeGift;
};

// Each function compares the ledger with one other journal of the save. It throws an InvalidDataException if they
// contradict each other, for example if a location was paid for but not unlocked. Entries that `checked` already
// contains are skipped; null to check all entries.
namespace LedgerChecks {

using JournalCheck = void(
    const LedgerJournals& journals, const LedgerJournals* checked, const LedgerConfiguration& configuration);
// The ledger calls the checks in this order. The first one that fails determines the error message.
JournalCheck ValidateDailySources, ValidateInterstitialSources, ValidateTravelState, ValidateFirstHomeGiftState;

}  // namespace LedgerChecks

}  // namespace Pelmora::Ledger
