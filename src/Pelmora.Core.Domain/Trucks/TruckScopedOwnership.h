#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "Platform.Base/Text.h"

namespace Pelmora::Core::Domain {

// Which items are owned, truck by truck.
class TruckScopedOwnership {
public:
    // Whether the item is new.
    bool Add(const std::string& truckId, const std::string& itemId);
    bool Contains(std::string_view truckId, std::string_view itemId) const;
    // The truck's items in ordinal order.
    std::vector<std::string> ForTruck(std::string_view truckId) const;

private:
    std::map<std::string, std::set<std::string, Platform::OrdinalLess>, Platform::OrdinalLess> items;
};

}  // namespace Pelmora::Core::Domain
