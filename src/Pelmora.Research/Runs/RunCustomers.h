#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/RunReplayDigest.h"

namespace Pelmora::Research {

enum class CustomerFate { StillThere, Served, Left };

// A customer who has reached the truck and ordered.
struct RunCustomer {
    std::string Id;
    std::int64_t CameAt;
    std::int64_t WentAt = -1;  // when served or out of patience; -1 while still there
    CustomerFate Fate = CustomerFate::StillThere;
};

// The customers of a run, as its events report them. Works for every truck.
class RunCustomers {
public:
    // Reads the events that are new since the last call.
    void Follow(const Core::Domain::RunEventList& events);

    const std::vector<RunCustomer>& All() const { return customers; }
    std::int64_t Count(CustomerFate fate) const;

private:
    std::vector<RunCustomer> customers;
    std::size_t followed = 0;
};

}  // namespace Pelmora::Research
