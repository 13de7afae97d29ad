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

// A round or a rewarded ad in the interstitial journal: what the economy entry that was saved with it must agree with.
struct InterstitialSourceReceipt {
    bool IsReward;
    Platform::SharedText OperationId;
    std::int64_t Sequence;
    Platform::SharedText Identity;
    Platform::SharedText TruckId;
    // Of a round.
    std::int32_t LevelBefore = 0;
    std::int32_t Stars = 0;
    // Of a reward.
    Platform::SharedText ProofId = {};
    Platform::SharedText ParentId = {};  // the round's operation id
    Platform::SharedText AdapterVersion = {};
    Platform::SharedText RewardPolicy = {};  // the table by which it was paid
};

// The interstitial journal of a save and the policy state that follows from it. Cheap to copy, whatever its length.
class InterstitialSaveRecord {
public:
    using SourceList = Platform::RecordList<InterstitialSourceReceipt, &InterstitialSourceReceipt::OperationId>;
    using Tables = Domain::TablesOf<Domain::InterstitialPolicyConfiguration>;

    const std::shared_ptr<const Domain::InterstitialPolicyState>& State() const { return state; }
    std::int64_t Revision() const { return revision; }
    // Open for good once the first truck has won a round at level 30.
    bool MilestoneOpen() const { return milestoneOpen; }
    const SourceList& Sources() const { return sources; }
    // The journal's canonical text.
    std::string JournalJson() const;

private:
    friend class InterstitialSaveCodec;
    using Source = std::shared_ptr<const InterstitialSourceReceipt>;

    // An empty journal that begins by one of the tables.
    InterstitialSaveRecord(const Tables& tables, const Domain::InterstitialPolicyConfiguration& first);
    void Apply(const JsonValue& action);
    Domain::InterstitialTransitionStatus ApplyRound(const JsonValue& action);
    Domain::InterstitialTransitionStatus ApplyReservation(const JsonValue& action);
    Domain::InterstitialTransitionStatus ApplyResolution(const JsonValue& action);
    Domain::InterstitialTransitionStatus ApplyReward(const JsonValue& action);
    Domain::InterstitialTransitionStatus Take(Domain::InterstitialTransition transition);
    Source AddSource(InterstitialSourceReceipt source);
    // The completed round, or null.
    Source FindRound(std::string_view roundId) const;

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

// Keeps the ads between rounds in the save as a journal of rounds, reservations, their ends and rewarded ads. Whoever
// reads it lets everything happen again. An action that the policy would not accept is an InvalidDataException, in a
// stored journal as well as in a new action. The journal names the table by which it began, and so does each round from
// which on it went by another one.
class InterstitialSaveCodec {
public:
    static InterstitialSaveRecord Read(const SaveGamePayloadDocument& document,
        const InterstitialSaveRecord::Tables& tables = Domain::InterstitialPolicyConfiguration::Tables());
    static void Write(SaveGamePayloadDocument& document, const InterstitialSaveRecord& record);

    // The record with one more action.
    static InterstitialSaveRecord Round(InterstitialSaveRecord record, std::string_view operationId,
        std::int64_t sequence, std::string_view identity, std::string_view truckId, std::int32_t levelBefore,
        std::int32_t stars);
    static InterstitialSaveRecord Reserve(
        InterstitialSaveRecord record, std::string_view decisionId, std::string_view roundId, bool remoteEnabled);
    static InterstitialSaveRecord Resolve(InterstitialSaveRecord record, const Domain::InterstitialShowProof& proof);
    static InterstitialSaveRecord Reward(InterstitialSaveRecord record, std::string_view operationId,
        std::int64_t sequence, std::string_view identity, const VerifiedPostGameRewardProof& proof,
        std::string_view rewardPolicy);

    // What a completed round is judged by when an ad is to be reserved for it.
    static Domain::InterstitialEligibility Eligibility(const InterstitialSaveRecord& record, std::string_view roundId);
    static bool HasReservationForRound(const InterstitialSaveRecord& record, std::string_view roundId);

private:
    static InterstitialSaveRecord Append(InterstitialSaveRecord record, const JsonValue& action);
};

}  // namespace Pelmora::Core::Application
