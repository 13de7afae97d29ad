#pragma once

#include "Platform.Base/Tasks/Cancellation.h"

namespace Pelmora::Core::Application {

// The phone's own question whether the player would like to rate the game.
class INativeReviewService {
public:
    virtual ~INativeReviewService() = default;

    // Whether the question could be asked now.
    virtual Platform::Task<bool> IsAvailableAsync(Platform::CancellationToken token) = 0;
    // Asks. The task ends when the player sees the question; false when the phone did not ask after all.
    virtual Platform::Task<bool> RequestAsync() = 0;
};

}  // namespace Pelmora::Core::Application
