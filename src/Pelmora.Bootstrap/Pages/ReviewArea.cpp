#include "Pelmora.Bootstrap/Pages/ReviewArea.h"

namespace Pelmora::Bootstrap {

void ReviewArea::Tick() {
    if (!pages->IsHomeQuiet()) {
        if (quietSince) quiet.Cancel();
        quietSince.reset();
        return;
    }
    const auto now = pages->Clock.Now().Milliseconds;
    if (!quietSince) {
        quietSince = now;
        quiet = Platform::CancellationSource();
        asked = false;
    }
    if (asked || asking.IsTaken() || now - *quietSince < QuietMilliseconds) return;
    asked = true;
    Platform::Forget(AskAsync(shared_from_this()), "review");
}

Platform::Task<> ReviewArea::AskAsync(std::shared_ptr<ReviewArea> self) {
    const auto turn = co_await self->asking.Enter();
    co_await self->ask(self->quiet.Token());
}

}  // namespace Pelmora::Bootstrap
