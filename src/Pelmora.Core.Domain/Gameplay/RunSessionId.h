#pragma once

#include <compare>
#include <string>

#include "Pelmora.Core.Domain/Gameplay/StableIdentifier.h"

namespace Pelmora::Core::Domain {

// Names one run; the default value names none.
struct RunSessionId {
    std::string Value;

    RunSessionId() = default;
    explicit RunSessionId(std::string value) : Value(StableIdentifier::Require(std::move(value), "value")) {}

    bool operator==(const RunSessionId&) const = default;
};

}  // namespace Pelmora::Core::Domain
