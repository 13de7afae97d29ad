#pragma once

#include <cstdint>
#include <vector>

namespace Pelmora::Core::Domain {

// The state of one customer at the moment the run ends.
struct RunEndCustomerObservation {
    bool WalkingIn;
    bool Waiting;
    bool HasActiveDemand;
    bool HasDeliveredPart;

    RunEndCustomerObservation(bool walkingIn, bool waiting, bool hasActiveDemand, bool hasDeliveredPart);
};

// The number of customers who were still there when the run ended, by their state.
struct RunEndCustomerSummary {
    std::int32_t WalkingInCount = 0;
    std::int32_t WaitingCount = 0;
    std::int32_t WaitingActiveCount = 0;
    std::int32_t PartialDeliveryCount = 0;

    std::int32_t UnresolvedCount() const { return WaitingActiveCount; }
    static RunEndCustomerSummary Count(const std::vector<RunEndCustomerObservation>& observations);
};

}  // namespace Pelmora::Core::Domain
