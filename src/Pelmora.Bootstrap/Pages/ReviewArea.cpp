#include "Pelmora.Bootstrap/Pages/ReviewArea.h"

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

Platform::Task<> ReviewArea::AskAsync() {
    const auto turn = co_await asking.Enter();
    co_await ask(quiet.Token());
}

}  // namespace Pelmora::Bootstrap
