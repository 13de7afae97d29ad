#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "Platform.Base/Checked.h"

// Chooses the parts of a customer's order at random. The caller supplies the random numbers.
namespace Pelmora::Core::Domain::OrderCompositionPolicy {

// Returns true with a chance of `permille` in 1000. `nextPermille(streamId)` must return a random number from 0 to 999.
template <class NextPermille>
bool IncludeIndependently(std::int32_t permille, std::string_view streamId, NextPermille&& nextPermille) {
    if (permille < 0 || permille > 1000) throw Platform::ArgumentOutOfRangeException("permille");
    // Draws a random number even if the chance is 0 or 1000: replays depend on this.
    return nextPermille(streamId) < permille;
}

// Returns one element of the list. `nextIndex(streamId, count)` must return a random index below `count`.
template <class Element, class NextIndex>
const Element& ChooseUniform(const std::vector<Element>& available, std::string_view streamId, NextIndex&& nextIndex) {
    if (available.empty()) throw Platform::ArgumentException("An available order element is required.", "available");
    const std::int32_t index = nextIndex(streamId, Platform::CheckedCast<std::int32_t>(available.size()));
    if (index < 0 || static_cast<std::size_t>(index) >= available.size())
        throw Platform::ArgumentOutOfRangeException("index");
    return available[static_cast<std::size_t>(index)];
}

}  // namespace Pelmora::Core::Domain::OrderCompositionPolicy
