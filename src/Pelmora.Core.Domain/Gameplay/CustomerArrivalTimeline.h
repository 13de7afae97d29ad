#pragma once

#include <cstdint>

namespace Pelmora::Core::Domain {

// A customer's walk from the right edge of the scene to a place in the queue, always at the same speed. Places are
// numbered from the front; x is that of the design canvas.
class CustomerArrivalTimeline {
public:
    static constexpr std::int32_t SlotCount = 5;
    static constexpr std::int32_t EntryX = 3960;
    static constexpr std::int32_t FirstSlotX = 816;
    static constexpr std::int32_t SlotStep = 421;
    static constexpr std::int32_t EntryDistance = EntryX - FirstSlotX;
    // At every truck: when the first customer sets out, and how long the walk all the way to the front takes.
    static constexpr std::int64_t FirstArrivalAtMilliseconds = 5000;
    static constexpr std::int64_t BaseWalkMilliseconds = 5500;
    // A customer who is done shows it for a moment and is gone; a little later the queue moves up.
    static constexpr std::int64_t ReactionVisibleMilliseconds = 1500;
    static constexpr std::int64_t ReflowDelayAfterReactionMilliseconds = 500;
    static constexpr std::int64_t PlaceKeptMilliseconds =
        ReactionVisibleMilliseconds + ReflowDelayAfterReactionMilliseconds;

    CustomerArrivalTimeline(
        std::int32_t initialSlot, std::int64_t startedAtMilliseconds, std::int64_t walkingDurationMilliseconds);

    static float TargetX(std::int32_t slot);
    static std::int64_t CalculateWalkingDurationMilliseconds(
        std::int32_t slot, std::int64_t baseWalkingDurationMilliseconds);
    // Customers who start at least this far apart arrive in the order in which they came.
    static std::int64_t MinimumStartIntervalToPreserveArrivalOrder(std::int64_t baseWalkingDurationMilliseconds);

    // Lets a customer who is still walking go on to a place nearer the front; false when it is the same one.
    bool RetargetEarlierSlot(std::int32_t nextSlot, std::int64_t nowMilliseconds);

    float XAt(std::int64_t nowMilliseconds) const;
    std::int64_t ArrivalAtMilliseconds() const { return arrivalAt; }

private:
    std::int64_t ArrivalAt(std::int32_t slot) const;

    std::int64_t startedAt;
    std::int64_t baseDuration;
    std::int32_t destinationSlot;
    std::int64_t arrivalAt;
};

}  // namespace Pelmora::Core::Domain
