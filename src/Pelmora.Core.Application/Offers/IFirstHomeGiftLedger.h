/*
 * Declares the asynchronous calls that load the state of the first gift, record that gameplay was
 * entered or the gift was shown, and claim the gift. The three changing calls return a status
 * together with a snapshot, so the caller gets the state, its revision and the wallet in one
 * answer.
 */
#pragma once

#include <cstdint>

#include "Pelmora.Core.Application/Commerce/WalletSnapshot.h"
#include "Pelmora.Core.Domain/Offers/FirstHomeGiftPolicy.h"
#include "Platform.Base/Tasks/Cancellation.h"

namespace Pelmora::Core::Application {

struct FirstHomeGiftLedgerSnapshot {
    Domain::FirstHomeGiftState State;
    std::int64_t Revision;  // increases whenever State changes
    WalletSnapshot Wallet;
};

enum class FirstHomeGiftCommitStatus { Applied, AlreadyApplied, NotEligible, StaleExpectedRevision };

struct FirstHomeGiftCommitResult {
    FirstHomeGiftCommitStatus Status;
    FirstHomeGiftLedgerSnapshot Snapshot;
};

// The ledger's functions for the player's first gift, which is paid only once.
class IFirstHomeGiftLedger {
public:
    virtual ~IFirstHomeGiftLedger() = default;

    virtual Platform::Task<FirstHomeGiftLedgerSnapshot> LoadFirstHomeGiftAsync(
        Platform::CancellationToken token = {}) = 0;
    virtual Platform::Task<FirstHomeGiftCommitResult> MarkGameplayEnteredAsync(
        Platform::CancellationToken token = {}) = 0;
    virtual Platform::Task<FirstHomeGiftCommitResult> MarkFirstHomeGiftActuallyShownAsync(
        Platform::CancellationToken token = {}) = 0;
    // The only call here that takes expected revisions, one for the gift and one for the ledger.
    // The gift's revision comes from the snapshot's Revision.
    virtual Platform::Task<FirstHomeGiftCommitResult> ClaimFirstHomeGiftAsync(std::int64_t expectedGiftRevision,
        std::int64_t expectedLedgerRevision, Platform::CancellationToken token = {}) = 0;
};

}  // namespace Pelmora::Core::Application
