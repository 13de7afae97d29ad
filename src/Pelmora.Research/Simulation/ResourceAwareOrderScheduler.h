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
    bool MainPending;  // whether the main dish is still to be served
};

// What is done first stands first; two words mean the same to different trucks.
enum class SimulationWorkKind {
    DeliverIndependent,
    Housekeeping = DeliverIndependent,
    StartAutomatic,
    ReserveStock = StartAutomatic,
    AssembleMain,
    Preproduction,
    ReplenishConsumable,
};

// Something that a player could do right now.
struct SimulationWork {
    std::string OrderId;  // empty when it is for nobody in particular
    SimulationWorkKind Kind;
    HumanAction Action;
};

// Decides during one run what a person would do next: quick things first, customers in the order in which they stand,
// one main dish after the other. The first time they turn to an order they need a moment to read it, and do nothing
// else meanwhile.
class ResourceAwareOrderScheduler {
public:
    static constexpr std::string_view Version = "once-per-order-resource-schedule.v1";
    static constexpr std::int64_t ObservationIntervalMilliseconds = 50;

    explicit ResourceAwareOrderScheduler(std::int64_t recognitionMilliseconds);

    // The orders in the order of the queue. None while the player has nothing to do or still reads.
    std::optional<HumanAction> Select(
        std::int64_t now, std::span<const SimulationVisibleOrder> visible, std::span<const SimulationWork> work);
    // When to ask again after that.
    std::int64_t NextDecisionAtMilliseconds() const { return nextDecisionAt; }
    // Whether the player reads an order and does nothing else.
    bool IsReading() const { return !focusedOrder.empty(); }
    bool HasRecognized(const std::string& orderId, std::int64_t now) const;

private:
    const std::int64_t recognition;
    std::map<std::string, std::int64_t> readableAt;  // by order, from the moment at which the player turned to it
    std::string focusedOrder;                        // which the player reads at the moment
    std::int64_t lastNow = 0, nextDecisionAt = 0;
};

}  // namespace Pelmora::Research
