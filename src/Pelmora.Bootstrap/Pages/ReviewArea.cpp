#include "Pelmora.Bootstrap/Pages/ReviewArea.h"

#include "Platform.Engine/Phone/Phone.h"

#include "Pelmora.Bootstrap/Pages/CelebrationArea.h"

namespace Pelmora::Bootstrap {

bool ReviewArea::IsHomeQuiet() const {
    return pages->HomeInView && Platform::Phone::HasFocus() && pages->Gates().CanNavigateHome() &&
        !pages->Toast.IsVisible() && !pages->Area<CelebrationArea>().IsCelebrating();
}

void ReviewArea::Tick() {
    if (!IsHomeQuiet()) {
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
    if (asks || asked || now - *quietSince < QuietMilliseconds) return;
    asked = true;
    Platform::Forget(AskAsync(shared_from_this()), "review");
}

Platform::Task<> ReviewArea::AskAsync(std::shared_ptr<ReviewArea> self) {
    const struct Asking {
        bool& Asks;
        explicit Asking(bool& asks) : Asks(asks) { Asks = true; }
        ~Asking() { Asks = false; }
    } asking(self->asks);
    co_await self->ask(self->quiet.Token());
}

}  // namespace Pelmora::Bootstrap
