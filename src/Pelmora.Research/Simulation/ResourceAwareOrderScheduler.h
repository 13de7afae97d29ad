#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "Pelmora.Research/Simulation/HumanBehaviorModel.h"

namespace Pelmora::Research {

// A customer whom the player sees waiting.
struct SimulationVisibleOrder {
    std::string Id;
    bool MainPending;  // whether the customer still waits for the main dish
};

// The kinds of work, the most urgent first. Work with the same value is equally urgent.
enum class SimulationWorkKind {
    DeliverIndependent,
    Housekeeping = DeliverIndependent,
    StartAutomatic,
    ReserveStock = StartAutomatic,
    AssembleMain,
    Preproduction,
    ReplenishConsumable,
};

// An action that a player could take right now.
struct SimulationWork {
    std::string OrderId;  // empty if the work belongs to no order
    SimulationWorkKind Kind;
    HumanAction Action;
};

// Chooses a player's next action as a person would: quick work first, then one main dish after the other, in the order
// of the queue. The player does nothing else while reading a new order.
class ResourceAwareOrderScheduler {
public:
    static constexpr std::string_view Version = "once-per-order-resource-schedule.v1";
    static constexpr std::int64_t ObservationIntervalMilliseconds = 50;

    explicit ResourceAwareOrderScheduler(std::int64_t recognitionMilliseconds);

    // Returns the next action; none if there is nothing to do or the player is still reading. `visible` must be in
    // queue order.
    std::optional<HumanAction> Select(
        std::int64_t now, std::span<const SimulationVisibleOrder> visible, std::span<const SimulationWork> work);
    // When to call Select again.
    std::int64_t NextDecisionAtMilliseconds() const { return nextDecisionAt; }
    // Whether the player is reading an order. Meanwhile, Select returns none.
    bool IsReading() const { return !focusedOrder.empty(); }
    bool HasRecognized(const std::string& orderId, std::int64_t now) const;

private:
    const std::int64_t recognition;
    std::map<std::string, std::int64_t> readableAt;  // by order id: when the player has read the order
    std::string focusedOrder;  // id of the order that the player is reading; empty for none
    std::int64_t lastNow = 0, nextDecisionAt = 0;
};

}  // namespace Pelmora::Research
