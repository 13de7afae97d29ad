#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/RunReplayDigest.h"

namespace Pelmora::Research {

enum class CustomerFate { StillThere, Served, Left };

// Somebody who came to the window of a truck and ordered.
struct RunCustomer {
    std::string Id;
    std::int64_t CameAt;
    std::int64_t WentAt = -1;  // served or out of patience
    CustomerFate Fate = CustomerFate::StillThere;
};

// The customers of a run of any truck, as its events tell of them.
class RunCustomers {
public:
    // Takes in what has happened since the last call.
    void Follow(const Core::Domain::RunEventList& events);

    const std::vector<RunCustomer>& All() const { return customers; }
    std::int64_t Count(CustomerFate fate) const;

private:
    std::vector<RunCustomer> customers;
    std::size_t followed = 0;
};

}  // namespace Pelmora::Research
