#pragma once

#include "Platform.Base/Tasks/Cancellation.h"

namespace Pelmora::Core::Application {

// The phone's own dialog that asks the player to rate the game.
class INativeReviewService {
public:
    virtual ~INativeReviewService() = default;

    // Whether the phone can now show its dialog for rating the game.
    virtual Platform::Task<bool> IsAvailableAsync(Platform::CancellationToken token) = 0;
    // Shows the dialog. Returns true as soon as the player sees it, or false if the phone did not show it.
    virtual Platform::Task<bool> RequestAsync() = 0;
};

}  // namespace Pelmora::Core::Application
