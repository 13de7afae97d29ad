/*
 * Computes where a customer is at a given moment of the walk to a queue slot. Each walk has the
 * same speed, EntryDistance in the base duration, so the slots with higher numbers, which are
 * nearer the entry, are reached sooner. The start time stays fixed; arrivalAt is derived from it
 * and the destination slot, so a retarget must change both together.
 */
#include "Pelmora.Core.Domain/Gameplay/CustomerArrivalTimeline.h"

#include <algorithm>
#include <cmath>

#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Domain {

using Platform::ArgumentOutOfRangeException;
using Platform::CheckedAdd;
using Platform::InvalidOperationException;
using Platform::RequireAtLeast;

namespace {

void RequireSlot(std::int32_t slot, const char* parameterName) {
    if (slot < 0 || slot >= CustomerArrivalTimeline::SlotCount) throw ArgumentOutOfRangeException(parameterName);
}

}  // namespace

CustomerArrivalTimeline::CustomerArrivalTimeline(
    std::int32_t slot, std::int64_t startedAtMilliseconds, std::int64_t walkingDurationMilliseconds)
    : startedAt(startedAtMilliseconds), baseDuration(walkingDurationMilliseconds), destinationSlot(slot) {
    RequireSlot(slot, "initialSlot");
    RequireAtLeast(startedAt, 0, "startedAtMilliseconds");
    RequireAtLeast(baseDuration, 1, "walkingDurationMilliseconds");
    // Comes last because ArrivalAt reads startedAt and baseDuration, which must be set and checked
    // by then.
    arrivalAt = ArrivalAt(slot);
}

float CustomerArrivalTimeline::TargetX(std::int32_t slot) {
    RequireSlot(slot, "slot");
    return static_cast<float>(FirstSlotX + SlotStep * slot);
}

// Keep every step in single precision (float): the replay of recorded runs depends on the rounding.
std::int64_t CustomerArrivalTimeline::CalculateWalkingDurationMilliseconds(
    std::int32_t slot, std::int64_t baseWalkingDurationMilliseconds) {
    const float distance = EntryX - TargetX(slot);
    RequireAtLeast(baseWalkingDurationMilliseconds, 1, "baseWalkingDurationMilliseconds");
    const float product = distance * static_cast<float>(baseWalkingDurationMilliseconds);
    // Rounds up to a full millisecond: slot 1 is 2723 units away, so with a base of 5500 the walk
    // takes 4764 ms, not 4763.5.
    const float duration = std::ceil(product / EntryDistance);
    constexpr float TooLarge = 0x1p63f;  // the first float above the largest std::int64_t
    // Casting a float this large to std::int64_t would be undefined behaviour.
    if (duration >= TooLarge) Platform::ThrowOverflow();
    return static_cast<std::int64_t>(duration);
}

std::int64_t CustomerArrivalTimeline::MinimumStartIntervalToPreserveArrivalOrder(
    std::int64_t baseWalkingDurationMilliseconds) {
    std::int64_t largestDifference = 0;
    // Rounding makes the differences between neighbouring slots unequal, 736 or 737 with a base of
    // 5500, so each pair is compared. The 1 added below makes the second customer arrive later,
    // not in the same millisecond.
    for (std::int32_t slot = 0; slot + 1 < SlotCount; ++slot)
        largestDifference = std::max(largestDifference,
            CalculateWalkingDurationMilliseconds(slot, baseWalkingDurationMilliseconds) -
                CalculateWalkingDurationMilliseconds(slot + 1, baseWalkingDurationMilliseconds));
    return largestDifference + 1;
}

bool CustomerArrivalTimeline::RetargetEarlierSlot(std::int32_t nextSlot, std::int64_t nowMilliseconds) {
    RequireSlot(nextSlot, "nextSlot");
    RequireAtLeast(nowMilliseconds, startedAt, "nowMilliseconds");
    if (nextSlot > destinationSlot)
        throw InvalidOperationException("A walking customer cannot move behind its current FIFO target.");
    if (nextSlot == destinationSlot) return false;
    // Equal times pass: a customer who arrives at this very moment can still walk on.
    if (arrivalAt < nowMilliseconds)
        throw InvalidOperationException("An arrived customer cannot change its walking target.");
    // Counts from the original start, so the customer keeps the same speed and does not jump. If
    // this throws on overflow, destinationSlot still has its old value.
    arrivalAt = ArrivalAt(nextSlot);
    destinationSlot = nextSlot;
    return true;
}

float CustomerArrivalTimeline::XAt(std::int64_t nowMilliseconds) const {
    if (nowMilliseconds <= startedAt) return EntryX;
    const float target = TargetX(destinationSlot);
    if (nowMilliseconds >= arrivalAt) return target;
    const float travelled =
        static_cast<float>((nowMilliseconds - startedAt) * EntryDistance) / static_cast<float>(baseDuration);
    // Float rounding must not carry the customer past the slot.
    return std::max(target, EntryX - travelled);
}

std::int64_t CustomerArrivalTimeline::ArrivalAt(std::int32_t slot) const {
    return CheckedAdd(startedAt, CalculateWalkingDurationMilliseconds(slot, baseDuration));
}

}  // namespace Pelmora::Core::Domain
