#include "Pelmora.Bootstrap/Pages/ReviewArea.h"

#include "Pelmora.Bootstrap/Services/ServiceScreens.h"
#include "Pelmora.Presentation/Pages/LoadingPageView.h"
#include "Platform.Engine/Graphics/Painter.h"

namespace Pelmora::Bootstrap {

void ReviewArea::Tick() {
    if (!pages->IsArrivalQuiet()) {
        if (hasTried) attempt.Cancel();  // a request that has not appeared yet would now disturb the player
        hasTried = false;
    } else if (!hasTried && !asking.IsTaken()) {
        hasTried = true;
        attempt = Platform::CancellationSource();
        Platform::Forget(AskAsync(), "review");
    }
}

void ReviewArea::DrawOverMessages(const Presentation::Canvas&) {
    // Shows home up to 250 ms later, so that the request for a review can appear together with home.
    const bool mayStillAppear = asking.IsTaken() && !ServiceScreens::Current()->IsOpen();
    if (mayStillAppear && pages->HomeSince &&
        pages->Clock.Now().Milliseconds - *pages->HomeSince < Presentation::ShowWaitAfterMilliseconds)
        Platform::Painter::KeepFrame();
}

Platform::Task<> ReviewArea::AskAsync() {
    const auto turn = co_await asking.Enter();
    co_await ask(attempt.Token());
}

}  // namespace Pelmora::Bootstrap
