#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Ads/VerifiedPostGameRewardProof.h"
#include "Pelmora.Core.Application/Persistence/SaveGamePayloadDocument.h"
#include "Pelmora.Core.Domain/Ads/InterstitialPolicy.h"
#include "Platform.Base/Records.h"
#include "Platform.Base/SharedText.h"

namespace Pelmora::Core::Application {

// A finished run or a rewarded ad in the journal of interstitial ads. Its coins are in the ledger entry with the
// same OperationId.
struct InterstitialSourceReceipt {
    bool IsReward;
    Platform::SharedText OperationId;
    std::int64_t Sequence;
    Platform::SharedText Identity;
    Platform::SharedText TruckId;
    // For a finished run: the truck's level before the run, and the stars. Both are 0 for a rewarded ad.
    std::int32_t LevelBefore = 0;
    std::int32_t Stars = 0;
    // The following fields are set only for rewarded ads.
    Platform::SharedText ProofId = {};
    Platform::SharedText ParentId = {};  // operation id of the run that the reward belongs to
    Platform::SharedText AdapterVersion = {};
    Platform::SharedText RewardPolicy = {};  // id of the PostGameRewardPolicy that set the number of coins
};

// A save's journal of interstitial ads (full-screen ads between runs) and the state computed from it. Cheap to
// copy, even if the journal is long.
class InterstitialSaveRecord {
public:
    using SourceList = Platform::RecordList<InterstitialSourceReceipt, &InterstitialSourceReceipt::OperationId>;
    using Tables = Domain::TablesOf<Domain::InterstitialPolicyConfiguration>;

    const std::shared_ptr<const Domain::InterstitialPolicyState>& State() const { return state; }
    std::int64_t Revision() const { return revision; }
    // Whether the player has won a run at level 30 in the first truck. Before that, there are no interstitial ads.
    bool MilestoneOpen() const { return milestoneOpen; }
    const SourceList& Sources() const { return sources; }
    // Returns the journal as canonical JSON.
    std::string JournalJson() const;

private:
    friend class InterstitialSaveCodec;
    using Source = std::shared_ptr<const InterstitialSourceReceipt>;

    // Creates the journal of a player without runs and ads. `first` is the ad policy with which the journal begins.
    InterstitialSaveRecord(const Tables& tables, const Domain::InterstitialPolicyConfiguration& first);
    void Apply(const JsonValue& action);
    Domain::InterstitialTransitionStatus ApplyRound(const JsonValue& action);
    Domain::InterstitialTransitionStatus ApplyReservation(const JsonValue& action);
    Domain::InterstitialTransitionStatus ApplyResolution(const JsonValue& action);
    Domain::InterstitialTransitionStatus ApplyReward(const JsonValue& action);
    // Stores the state that the ad policy has returned. Returns whether the policy accepts the change, or why not.
    Domain::InterstitialTransitionStatus Take(Domain::InterstitialTransition transition);
    Source AddSource(InterstitialSourceReceipt source);
    // Returns a finished run; null if the journal does not contain it.
    Source FindRound(std::string_view roundId) const;
    // Returns the facts that decide whether an interstitial ad may follow this finished run.
    Domain::InterstitialEligibility EligibilityOf(const InterstitialSourceReceipt& round) const;

    Tables tables;
    std::shared_ptr<const Domain::InterstitialPolicyState> state;
    std::int64_t revision = 0;
    bool milestoneOpen = false;
    SourceList sources;
    Source latestRound;
    SourceList reservedRounds;
    Platform::RecordList<InterstitialSourceReceipt, &InterstitialSourceReceipt::ProofId> grantedProofs;
    Platform::RecordList<InterstitialSourceReceipt, &InterstitialSourceReceipt::ParentId> rewardedRounds;
    JsonValue journal;
};

// Stores the journal of interstitial ads in the save: finished runs, reserved ads, their results and rewarded ads.
// Throws an InvalidDataException if an action breaks the ad policy.
class InterstitialSaveCodec {
public:
    static InterstitialSaveRecord Read(const SaveGamePayloadDocument& document,
        const InterstitialSaveRecord::Tables& tables = Domain::InterstitialPolicyConfiguration::Tables());
    static void Write(SaveGamePayloadDocument& document, const InterstitialSaveRecord& record);

    // Round, Reserve, Resolve and Reward return the record with one more action.
    static InterstitialSaveRecord Round(InterstitialSaveRecord record, std::string_view operationId,
        std::int64_t sequence, std::string_view identity, std::string_view truckId, std::int32_t levelBefore,
        std::int32_t stars);
    static InterstitialSaveRecord Reserve(
        InterstitialSaveRecord record, std::string_view decisionId, std::string_view roundId, bool remoteEnabled);
    static InterstitialSaveRecord Resolve(InterstitialSaveRecord record, const Domain::InterstitialShowProof& proof);
    static InterstitialSaveRecord Reward(InterstitialSaveRecord record, std::string_view operationId,
        std::int64_t sequence, std::string_view identity, const VerifiedPostGameRewardProof& proof,
        std::string_view rewardPolicy);

    // Returns the facts that decide whether an interstitial ad may follow a finished run.
    static Domain::InterstitialEligibility Eligibility(const InterstitialSaveRecord& record, std::string_view roundId);
    static bool HasReservationForRound(const InterstitialSaveRecord& record, std::string_view roundId);

private:
    static InterstitialSaveRecord Append(InterstitialSaveRecord record, const JsonValue& action);
};

}  // namespace Pelmora::Core::Application
