#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/Configuration/TablesOf.h"

namespace Pelmora::Core::Domain {

// The coins of the gift that players get after their first run.
struct FirstHomeGift {
    std::string Id;  // version of the gift; stored in the save when the gift is paid
    std::int64_t Coins;

    static const TablesOf<FirstHomeGift>& Tables() {
        static const TablesOf<FirstHomeGift> tables{
            {"v1", 800},
        };
        return tables;
    }
    static std::shared_ptr<const FirstHomeGift> Newest() { return Tables().Newest(); }
};

}  // namespace Pelmora::Core::Domain
