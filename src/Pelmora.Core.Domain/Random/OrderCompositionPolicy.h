#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "Platform.Base/Checked.h"

// Orders are put together from draws that the caller supplies, usually of a stream of its own run.
namespace Pelmora::Core::Domain::OrderCompositionPolicy {

// nextPermille(streamId) gives 0 to 999. It is asked even when the answer is certain, so that a stream advances the
// same whatever the chances are.
template <class NextPermille>
bool IncludeIndependently(std::int32_t permille, std::string_view streamId, NextPermille&& nextPermille) {
    if (permille < 0 || permille > 1000) throw Platform::ArgumentOutOfRangeException("permille");
    return nextPermille(streamId) < permille;
}

// nextIndex(streamId, count) gives a place in the list.
template <class Element, class NextIndex>
const Element& ChooseUniform(const std::vector<Element>& available, std::string_view streamId, NextIndex&& nextIndex) {
    if (available.empty()) throw Platform::ArgumentException("An available order element is required.", "available");
    const std::int32_t index = nextIndex(streamId, Platform::CheckedCast<std::int32_t>(available.size()));
    if (index < 0 || static_cast<std::size_t>(index) >= available.size())
        throw Platform::ArgumentOutOfRangeException("index");
    return available[static_cast<std::size_t>(index)];
}

}  // namespace Pelmora::Core::Domain::OrderCompositionPolicy
