#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "Pelmora.Core.Application/Persistence/SaveGameTransaction.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressDocumentCodec.h"

namespace Pelmora::Core::Application {

enum class NativeReviewAttemptState {
    None,
    Reserved,  // in older saves: the question was going to be asked
    RequestAttempted,
};

// What the save knows of the question for a review.
struct NativeReviewAttemptSnapshot {
    NativeReviewAttemptState State = NativeReviewAttemptState::None;
    std::int64_t ProgressRevision = -1;  // of the first truck when the question was decided on
    TruckProgressSnapshot Progress;      // of the first truck now

    // The question is asked once in a player's life, whatever became of it.
    bool SuppressesAnotherRequest() const { return State != NativeReviewAttemptState::None; }
    bool IsEligible() const;
};

// Remembers in the save that the player was asked for a review. Nothing ever removes it.
class NativeReviewAttemptPersistenceService :
    public std::enable_shared_from_this<NativeReviewAttemptPersistenceService> {
public:
    static constexpr std::string_view MilestoneTruckId = "truck0";
    static constexpr std::int32_t MilestoneLevel = 12;

    NativeReviewAttemptPersistenceService(std::shared_ptr<ISaveRepository> repository, std::string installId);

    Platform::Task<NativeReviewAttemptSnapshot> LoadAsync(Platform::CancellationToken token = {}) const;
    // The player sees the question.
    Platform::Task<> RecordAsync() const;

private:
    SaveGameAccess access;
};

}  // namespace Pelmora::Core::Application
