#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/RunSession.h"
#include "Pelmora.Core.Domain/Gameplay/RunSettlement.h"

namespace Pelmora::Presentation {

// What the bar below a run shows.
struct TruckRunScore {
    std::int32_t Level;
    std::int64_t Coins;
    std::int32_t Satisfaction;  // percent
    std::int32_t Stars;         // 0 to 3
};

// A run of any truck, as its screen drives it.
class ITruckRun {
public:
    virtual ~ITruckRun() = default;

    virtual const std::string& SessionId() const = 0;
    virtual Core::Domain::RunStatus Status() const = 0;
    virtual std::int64_t NowMilliseconds() const = 0;
    virtual std::int64_t RemainingMilliseconds() const = 0;
    virtual TruckRunScore Score() const = 0;
    // Of a finished run.
    virtual const Core::Domain::RunSettlement& Settlement() const = 0;

    virtual void SetPaused(bool paused) = 0;
    virtual void AdvanceBy(std::int64_t milliseconds) = 0;
    virtual Core::Domain::CommandResult Dispatch(std::string kind, std::string targetId) = 0;
    // What has happened since the last call.
    virtual std::vector<Core::Domain::RunEvent> DrainEvents() = 0;
};

}  // namespace Pelmora::Presentation
