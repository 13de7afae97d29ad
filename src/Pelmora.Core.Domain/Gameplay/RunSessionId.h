#pragma once

#include <compare>
#include <string>

#include "Pelmora.Core.Domain/Gameplay/StableIdentifier.h"

namespace Pelmora::Core::Domain {

// The id of one run. A default-constructed id is empty and belongs to no run.
struct RunSessionId {
    std::string Value;

    RunSessionId() = default;
    explicit RunSessionId(std::string value) : Value(StableIdentifier::Require(std::move(value), "value")) {}

    bool operator==(const RunSessionId&) const = default;
};

}  // namespace Pelmora::Core::Domain
