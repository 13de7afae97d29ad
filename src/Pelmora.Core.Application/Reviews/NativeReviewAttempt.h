#pragma once

#include <memory>

#include "Pelmora.Core.Application/Ports/INativeReviewService.h"
#include "Pelmora.Core.Application/Reviews/NativeReviewAttemptPersistenceService.h"

namespace Pelmora::Core::Application {

enum class NativeReviewOutcome {
    NotEligible,       // the player has not come far enough yet
    Unavailable,       // the phone cannot ask now; another time
    AlreadyReserved,   // the player has been asked, or the truck's progress has changed meanwhile
    NotAsked,          // the phone did not ask after all, and will not be told to again
    RequestAttempted,
};

// Asks the player for a review, if it is time and nobody ever did. Until the save holds that the question is going to be
// asked, the token calls everything off; from then on it takes its course.
Platform::Task<NativeReviewOutcome> AttemptNativeReviewAsync(NativeReviewAttemptPersistenceService store,
    std::shared_ptr<INativeReviewService> service, Platform::CancellationToken token);

}  // namespace Pelmora::Core::Application
