#pragma once

#include <cstdint>

namespace Pelmora::Core::Domain {

// A customer's walk from the right edge of the scene to a slot in the queue. Slot 0 is at the front.
class CustomerArrivalTimeline {
public:
    static constexpr std::int32_t SlotCount = 5;
    static constexpr std::int32_t EntryX = 3960;  // in canvas units
    static constexpr std::int32_t FirstSlotX = 816;
    static constexpr std::int32_t SlotStep = 421;
    static constexpr std::int32_t EntryDistance = EntryX - FirstSlotX;
    static constexpr std::int64_t FirstArrivalAtMilliseconds = 5000;  // when the first customer starts to walk
    static constexpr std::int64_t BaseWalkMilliseconds = 5500;        // length of the walk to slot 0
    // A customer who was served or lost patience stays visible for this time.
    static constexpr std::int64_t ReactionVisibleMilliseconds = 1500;
    // When a customer has disappeared, the queue moves up after this time.
    static constexpr std::int64_t ReflowDelayAfterReactionMilliseconds = 500;
    static constexpr std::int64_t PlaceKeptMilliseconds =
        ReactionVisibleMilliseconds + ReflowDelayAfterReactionMilliseconds;

    CustomerArrivalTimeline(
        std::int32_t initialSlot, std::int64_t startedAtMilliseconds, std::int64_t walkingDurationMilliseconds);

    static float TargetX(std::int32_t slot);
    static std::int64_t CalculateWalkingDurationMilliseconds(
        std::int32_t slot, std::int64_t baseWalkingDurationMilliseconds);
    // Returns the shortest time between two customers with which the second never overtakes the first.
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
