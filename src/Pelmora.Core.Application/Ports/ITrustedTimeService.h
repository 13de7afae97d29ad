#pragma once

#include <chrono>
#include <optional>
#include <string>

#include "Platform.Base/Tasks/Cancellation.h"
#include "Platform.Base/Tasks/Task.h"

namespace Pelmora::Core::Application {

enum class TrustedTimeState { Unknown, Fresh, Stale, Unavailable };

// A time that does not come from the device's clock, which players can change.
struct TrustedTimeSnapshot {
    TrustedTimeState State = TrustedTimeState::Unknown;
    std::optional<std::chrono::sys_time<std::chrono::milliseconds>> Utc;
    std::chrono::milliseconds Uncertainty{0};  // how far the true time may lie from Utc
    std::string SnapshotVersion;               // the source and moment of the measurement
};

class ITrustedTimeService {
public:
    virtual ~ITrustedTimeService() = default;
    virtual Platform::Task<TrustedTimeSnapshot> GetSnapshotAsync(Platform::CancellationToken token) = 0;
};

}  // namespace Pelmora::Core::Application
