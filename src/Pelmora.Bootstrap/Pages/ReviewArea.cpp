#include "Pelmora.Bootstrap/Pages/ReviewArea.h"

namespace Pelmora::Bootstrap {

void ReviewArea::Tick() {
    if (!pages->IsArrivalQuiet()) {
        if (asked) quiet.Cancel();
        asked = false;
    } else if (!asked && !asking.IsTaken()) {
        asked = true;
        quiet = Platform::CancellationSource();
        Platform::Forget(AskAsync(shared_from_this()), "review");
    }
}

Platform::Task<> ReviewArea::AskAsync(std::shared_ptr<ReviewArea> self) {
    const auto turn = co_await self->asking.Enter();
    co_await self->ask(self->quiet.Token());
}

}  // namespace Pelmora::Bootstrap
