#pragma once

#include <cstdint>
#include <string_view>

namespace Pelmora::Core::Domain {

// A customer's walk from the right edge of the scene to a place in the queue, always at the same speed. Places are
// numbered from the front; x is that of the design canvas.
class CustomerArrivalTimeline {
public:
    static constexpr std::string_view PolicyVersion = "live-fifo-target-constant-speed.v2";
    static constexpr std::int32_t SlotCount = 5;
    static constexpr std::int32_t EntryX = 3960;
    static constexpr std::int32_t FirstSlotX = 816;
    static constexpr std::int32_t SlotStep = 421;
    static constexpr std::int32_t EntryDistance = EntryX - FirstSlotX;
    // How long the trucks let a customer walk all the way to the front.
    static constexpr std::int64_t BaseWalkMilliseconds = 5500;
    static constexpr std::int64_t ReflowMilliseconds = 650;
    static constexpr std::int64_t ReactionVisibleMilliseconds = 1500;
    static constexpr std::int64_t ReflowDelayAfterReactionMilliseconds = 500;

    CustomerArrivalTimeline(std::int32_t initialSlot, std::int64_t startedAtMilliseconds,
        std::int64_t walkingDurationMilliseconds);

    static float TargetX(std::int32_t slot);
    static std::int64_t CalculateWalkingDurationMilliseconds(std::int32_t slot,
        std::int64_t baseWalkingDurationMilliseconds);
    // Customers who start at least this far apart arrive in the order in which they came.
    static std::int64_t MinimumStartIntervalToPreserveArrivalOrder(std::int64_t baseWalkingDurationMilliseconds);

    // Lets a customer who is still walking go on to a place nearer the front; false when it is the same one.
    bool RetargetEarlierSlot(std::int32_t nextSlot, std::int64_t nowMilliseconds);

    float XAt(std::int64_t nowMilliseconds) const;
    bool IsMovingAt(std::int64_t nowMilliseconds) const;
    std::int64_t CurrentLegStartedAt(std::int64_t) const { return startedAt; }  // one leg, however often it grew
    std::int32_t InitialDestinationSlot() const { return initialSlot; }
    std::int32_t DestinationSlot() const { return destinationSlot; }
    std::int64_t ArrivalAtMilliseconds() const { return arrivalAt; }
    std::int64_t WalkingDurationMilliseconds() const { return arrivalAt - startedAt; }
    float StartX() const { return EntryX; }
    float TravelDistance() const { return StartX() - TargetX(destinationSlot); }

private:
    std::int64_t ArrivalAt(std::int32_t slot) const;

    std::int64_t startedAt;
    std::int64_t baseDuration;
    std::int32_t initialSlot;
    std::int32_t destinationSlot;
    std::int64_t arrivalAt;
};

}  // namespace Pelmora::Core::Domain
