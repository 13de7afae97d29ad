#pragma once

#include <cstdint>

namespace Pelmora::Core::Domain {

// A customer's walk from the right edge of the scene to a slot in the queue, always at the same speed. Slot 0 is at the
// front. All x positions are in pixels of the design canvas.
class CustomerArrivalTimeline {
public:
    static constexpr std::int32_t SlotCount = 5;
    static constexpr std::int32_t EntryX = 3960;
    static constexpr std::int32_t FirstSlotX = 816;
    static constexpr std::int32_t SlotStep = 421;
    static constexpr std::int32_t EntryDistance = EntryX - FirstSlotX;
    // When the first customer sets out, and how long the walk to slot 0 takes. Both are the same in all trucks.
    static constexpr std::int64_t FirstArrivalAtMilliseconds = 5000;
    static constexpr std::int64_t BaseWalkMilliseconds = 5500;
    // A customer who was served or lost patience stays visible for this time. The queue moves up after a further delay.
    static constexpr std::int64_t ReactionVisibleMilliseconds = 1500;
    static constexpr std::int64_t ReflowDelayAfterReactionMilliseconds = 500;
    static constexpr std::int64_t PlaceKeptMilliseconds =
        ReactionVisibleMilliseconds + ReflowDelayAfterReactionMilliseconds;

    CustomerArrivalTimeline(
        std::int32_t initialSlot, std::int64_t startedAtMilliseconds, std::int64_t walkingDurationMilliseconds);

    static float TargetX(std::int32_t slot);
    static std::int64_t CalculateWalkingDurationMilliseconds(
        std::int32_t slot, std::int64_t baseWalkingDurationMilliseconds);
    // Customers who set out at least this many milliseconds apart reach their slots in the order in which they set out.
    static std::int64_t MinimumStartIntervalToPreserveArrivalOrder(std::int64_t baseWalkingDurationMilliseconds);

    // Sends a walking customer to a slot nearer the front. Returns false if the customer already walks to this slot.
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
