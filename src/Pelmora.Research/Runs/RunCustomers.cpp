/*
 * Builds a list of customers from the events of a run: an entry is added when a customer starts to
 * wait and completed when the customer is served or leaves. Follow can be called again as the run
 * grows.
 */
#include "Pelmora.Research/Runs/RunCustomers.h"

#include <algorithm>

namespace Pelmora::Research {

void RunCustomers::Follow(const Core::Domain::RunEventList& events) {
    // The position is kept between calls, so each call needs the same list, only longer: after 10
    // events, a list of 12 leaves indexes 10 and 11 to read.
    for (; followed < events.size(); ++followed) {
        const auto& event = events[followed];
        const std::string_view kind = event.Kind;
        const auto now = event.OccurredAt.Milliseconds;
        if (kind.ends_with("customer.waiting")) customers.push_back({event.SubjectId, now});
        // The trucks use different names for the same events.
        const bool isServed = kind.ends_with("order.completed") || kind == "customer.satisfied";
        const bool hasLeft = kind.ends_with("customer.timed-out") || kind.ends_with("customer.timedout");
        if (!isServed && !hasLeft) continue;
        auto& customer = *std::ranges::find(customers, event.SubjectId, &RunCustomer::Id);
        customer.WentAt = now;
        customer.Fate = isServed ? CustomerFate::Served : CustomerFate::Left;
    }
}

std::int64_t RunCustomers::Count(CustomerFate fate) const {
    return std::ranges::count(customers, fate, &RunCustomer::Fate);
}

}  // namespace Pelmora::Research
