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

// What an entry of the ledger did for the daily tasks.
struct DailySourceReceipt {
    Platform::SharedText OperationId;
    std::int64_t Sequence;       // the entry's
    Platform::SharedText SourceIdentity;  // the entry's
    Platform::SharedText TimeSourceVersion;
    Core::Domain::DailyRewardEvent Event;

    const Platform::SharedText& EventId() const { return Event.Id; }
};

// The ledger with all journals that are written together with it.
struct LedgerJournals {
    using DailySourceList = Platform::RecordList<DailySourceReceipt, &DailySourceReceipt::OperationId>;

    LedgerHistory Economy;
    DailySourceList DailySources;
    Core::Application::DailyRewardSaveRecord DailyRewards;
    Core::Application::InterstitialSaveRecord Interstitial;
    Core::Application::TravelSaveRecord Travel;
    Core::Application::FirstHomeGiftSaveRecord FirstHomeGift;
};

// Whether the journals agree with the ledger, both ways: every receipt names its entry, every entry that needs a
// receipt has it. Each check fails with an InvalidDataException. What `checked`, an earlier state of the same journals,
// holds is not looked at again.
namespace LedgerChecks {

using JournalCheck = void(
    const LedgerJournals& journals, const LedgerJournals* checked, const LedgerConfiguration& configuration);
// In this order.
JournalCheck ValidateDailySources, ValidateInterstitialSources, ValidateTravelState, ValidateFirstHomeGiftState;

}  // namespace LedgerChecks

}  // namespace Pelmora::Ledger
