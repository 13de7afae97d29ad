#pragma once

#include <cstdint>
#include <optional>
#include <set>

#include "Pelmora.Core.Domain/Gameplay/CustomerArrivalTimeline.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Research {

// Looks at the customers of a truck, the first in the queue first: no two stand on one place, and nobody overtakes.
class QueueCheck {
public:
    // `walkingX` is how far somebody has come who is still on the way.
    void Add(std::int32_t place, std::optional<float> walkingX) {
        Require(place >= 0 && place < Core::Domain::CustomerArrivalTimeline::SlotCount, "A customer has no place.");
        Require(places.insert(place).second, "Two customers stand on one place.");
        if (!walkingX) return;
        Require(*walkingX >= previousX, "A customer overtakes another.");
        previousX = *walkingX;
    }

private:
    static void Require(bool condition, const char* message) {
        if (!condition) throw Platform::InvalidOperationException(message);
    }

    std::set<std::int32_t> places;
    float previousX = 0;
};

}  // namespace Pelmora::Research
