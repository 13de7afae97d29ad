#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "Pelmora.Core.Application/Persistence/SaveGameTransaction.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressDocumentCodec.h"

namespace Pelmora::Core::Application {

enum class NativeReviewAttemptState {
    None,
    Reserved,  // only in older saves: the game was about to ask the player
    RequestAttempted,
};

// The save's record of asking the player for a review.
struct NativeReviewAttemptSnapshot {
    NativeReviewAttemptState State = NativeReviewAttemptState::None;
    std::int64_t ProgressRevision = -1;  // revision of the ramen truck's progress when the game asked; -1 before
    TruckProgressSnapshot Progress;      // the ramen truck's progress now

    // Whether the game has already asked the player for a review. It asks only once.
    bool SuppressesAnotherRequest() const { return State != NativeReviewAttemptState::None; }
    bool IsEligible() const;
};

// Records in the save that the game has asked the player for a review.
class NativeReviewAttemptPersistenceService :
    public std::enable_shared_from_this<NativeReviewAttemptPersistenceService> {
public:
    static constexpr std::string_view MilestoneTruckId = "truck0";
    static constexpr std::int32_t MilestoneLevel = 12;

    NativeReviewAttemptPersistenceService(std::shared_ptr<ISaveRepository> repository, std::string installId);

    Platform::Task<NativeReviewAttemptSnapshot> LoadAsync(Platform::CancellationToken token = {}) const;
    // Records that the player was asked for a review.
    Platform::Task<> RecordAsync() const;

private:
    SaveGameAccess access;
};

}  // namespace Pelmora::Core::Application
