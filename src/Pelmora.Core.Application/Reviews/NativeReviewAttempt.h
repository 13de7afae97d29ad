#pragma once

#include <memory>

#include "Pelmora.Core.Application/Reviews/INativeReviewService.h"
#include "Pelmora.Core.Application/Reviews/NativeReviewAttemptPersistenceService.h"

namespace Pelmora::Core::Application {

enum class NativeReviewOutcome {
    NotEligible,       // the player's first truck is below level 12
    Unavailable,       // the phone cannot show its dialog now; the game tries again later
    AlreadyReserved,   // the player was asked before
    NotAsked,          // the phone did not show its dialog; the game tries again later
    RequestAttempted,
};

// Asks the player for a review, only once and not before level 12. `service` is null on phones that have no dialog for
// it. `token` cannot cancel the dialog itself.
Platform::Task<NativeReviewOutcome> AttemptNativeReviewAsync(
    std::shared_ptr<const NativeReviewAttemptPersistenceService> store, std::shared_ptr<INativeReviewService> service,
    Platform::CancellationToken token);

}  // namespace Pelmora::Core::Application
