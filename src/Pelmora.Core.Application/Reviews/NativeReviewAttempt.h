#pragma once

#include <memory>

#include "Pelmora.Core.Application/Reviews/INativeReviewService.h"
#include "Pelmora.Core.Application/Reviews/NativeReviewAttemptPersistenceService.h"

namespace Pelmora::Core::Application {

enum class NativeReviewOutcome {
    NotEligible,       // the player has not come far enough yet
    Unavailable,       // the phone cannot ask now; another time
    AlreadyReserved,   // the player has been asked
    NotAsked,          // the phone did not ask after all; another time
    RequestAttempted,
};

// Asks the player for a review, if it is time and nobody ever did. A phone without such a question has no service. Until
// the phone is told to ask, the token calls everything off. The save learns of the question when the player sees it: one
// that nobody saw is asked again.
Platform::Task<NativeReviewOutcome> AttemptNativeReviewAsync(
    std::shared_ptr<const NativeReviewAttemptPersistenceService> store, std::shared_ptr<INativeReviewService> service,
    Platform::CancellationToken token);

}  // namespace Pelmora::Core::Application
