/*
 * Checks and totals the customers still present when a run ends. Each observation is checked as it
 * is built, so Count adds up the flags without looking at their combinations.
 */
#include "Pelmora.Core.Domain/Gameplay/RunEndCustomerSummary.h"

#include "Platform.Base/Errors.h"

namespace Pelmora::Core::Domain {

RunEndCustomerObservation::RunEndCustomerObservation(
    bool walkingIn, bool waiting, bool hasActiveDemand, bool hasDeliveredPart)
    : WalkingIn(walkingIn), Waiting(waiting), HasActiveDemand(hasActiveDemand), HasDeliveredPart(hasDeliveredPart) {
    if (walkingIn && waiting) throw Platform::ArgumentException("Customer phases cannot overlap.");
    // A customer with a delivered part is refused while walking in, or while waiting without
    // active demand.
    if (hasDeliveredPart && !(waiting && hasActiveDemand))
        throw Platform::ArgumentException("Partial delivery requires an active waiting order.");
}

RunEndCustomerSummary RunEndCustomerSummary::Count(const std::vector<RunEndCustomerObservation>& observations) {
    RunEndCustomerSummary summary;
    for (const auto& customer : observations) {
        // Each flag adds 0 or 1, so an empty list leaves all counts at 0.
        summary.WalkingInCount += customer.WalkingIn;
        summary.WaitingCount += customer.Waiting;
        summary.WaitingActiveCount += customer.Waiting && customer.HasActiveDemand;
        summary.PartialDeliveryCount += customer.HasDeliveredPart;
    }
    return summary;
}

}  // namespace Pelmora::Core::Domain
