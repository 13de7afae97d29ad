#include "Pelmora.Bootstrap/Cloud/PlayerCloud.h"

namespace Pelmora::Bootstrap {

using Core::Application::PlatformAccount;
using Platform::CancellationToken;
using Platform::Task;

void PlayerCloud::Begin(PlatformAccount next, bool) {
    account = std::move(next);
}

Task<> PlayerCloud::RestAsync(CancellationToken) {
    co_return;
}

void PlayerCloud::End() {
    account = nullptr;
}

Task<> PlayerCloud::DeleteDataAsync(CancellationToken) {
    co_return;
}

}  // namespace Pelmora::Bootstrap
