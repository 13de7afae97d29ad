#include "Pelmora.Bootstrap/Pages/ReviewArea.h"

#include "Pelmora.Bootstrap/Services/ServiceScreens.h"
#include "Pelmora.Presentation/Pages/LoadingPageView.h"
#include "Platform.Engine/Graphics/Painter.h"

namespace Pelmora::Bootstrap {

void ReviewArea::Tick() {
    if (!pages->IsArrivalQuiet()) {
        if (asked) quiet.Cancel();
        asked = false;
    } else if (!asked && !asking.IsTaken()) {
        asked = true;
        quiet = Platform::CancellationSource();
        Platform::Forget(AskAsync(), "review");
    }
}

void ReviewArea::DrawOverMessages(const Presentation::Canvas&) {
    // Home shows when it is known whether it comes with the question, unless that takes too long.
    const bool isKnown = !asking.IsTaken() || ServiceScreens::Current()->IsOpen();
    if (!isKnown && pages->HomeSince &&
        pages->Clock.Now().Milliseconds - *pages->HomeSince < Presentation::PatienceMilliseconds)
        Platform::Painter::KeepFrame();
}

Platform::Task<> ReviewArea::AskAsync() {
    const auto turn = co_await asking.Enter();
    co_await ask(quiet.Token());
}

}  // namespace Pelmora::Bootstrap
