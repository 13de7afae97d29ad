#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/Configuration/TablesOf.h"

namespace Pelmora::Core::Domain {

// What the first gift pays.
struct FirstHomeGift {
    std::string Id;  // part of its credit's reason
    std::int64_t Coins;

    static const TablesOf<FirstHomeGift>& Tables() {
        static const TablesOf<FirstHomeGift> tables{
            {"v1", 800},
        };
        return tables;
    }
    static std::shared_ptr<const FirstHomeGift> Today() { return Tables().Today(); }
};

}  // namespace Pelmora::Core::Domain
