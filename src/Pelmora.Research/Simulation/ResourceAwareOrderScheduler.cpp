/*
 * Picks one item of the offered work and makes the player read an order before the first action
 * for it. The time at which an order becomes readable is stored by its id and never removed, so an
 * order is read only once. Calls must come with times that do not go back.
 */
#include "Pelmora.Research/Simulation/ResourceAwareOrderScheduler.h"

#include <algorithm>

#include "Platform.Base/Checked.h"

namespace Pelmora::Research {

using Platform::CheckedAdd;

ResourceAwareOrderScheduler::ResourceAwareOrderScheduler(std::int64_t recognitionMilliseconds)
    : recognition(Platform::RequireAtLeast(recognitionMilliseconds, 0, "recognitionMilliseconds")) {}

std::optional<HumanAction> ResourceAwareOrderScheduler::Select(
    std::int64_t now, std::span<const SimulationVisibleOrder> visible, std::span<const SimulationWork> work) {
    lastNow = Platform::RequireAtLeast(now, lastNow, "now");
    nextDecisionAt = CheckedAdd(now, ObservationIntervalMilliseconds);
    const auto find = [&](const std::string& id) {
        return std::ranges::find(visible, id, &SimulationVisibleOrder::Id);
    };
    if (!focusedOrder.empty()) {
        const bool isCustomerThere = find(focusedOrder) != visible.end();
        if (isCustomerThere && !HasRecognized(focusedOrder, now)) {
            // Nothing can change before the order is read, so this replaces the usual wait of 50
            // ms.
            nextDecisionAt = readableAt.at(focusedOrder);
            return std::nullopt;
        }
        // Reading ends when the time is up or the customer has left. In both cases the player
        // chooses afresh below.
        focusedOrder.clear();
    }

    const auto firstMain = std::ranges::find(visible, true, &SimulationVisibleOrder::MainPending);
    const SimulationWork* best = nullptr;
    auto bestCustomer = visible.end();
    for (const auto& item : work) {
        const auto customer = find(item.OrderId);  // end() for work that is not for one customer
        const bool isCustomerGone = customer == visible.end() && !item.OrderId.empty();
        if (isCustomerGone) continue;
        // Mains are made strictly in turn: only the first customer with a pending main gets one.
        if (item.Kind == SimulationWorkKind::AssembleMain && customer != firstMain) continue;
        // Prefer the more urgent kind of work and, for the same kind, the customer who came first.
        if (best && std::pair(item.Kind, customer) >= std::pair(best->Kind, bestCustomer)) continue;
        // An item equal in kind and customer was skipped above, so the earlier one in `work` wins.
        // Work without an order has end() as its customer and thus comes last within its kind.
        best = &item;
        bestCustomer = customer;
    }
    if (!best) return std::nullopt;
    if (best->OrderId.empty()) return best->Action;

    // With a recognition of 250, an order first chosen at 1000 gets 1250 and no action yet. Later
    // calls keep the 1250, since try_emplace does not overwrite it.
    const auto readable = readableAt.try_emplace(best->OrderId, CheckedAdd(now, recognition)).first->second;
    if (now >= readable) return best->Action;
    focusedOrder = best->OrderId;  // the player begins to read this order
    nextDecisionAt = readable;
    return std::nullopt;
}

bool ResourceAwareOrderScheduler::HasRecognized(const std::string& orderId, std::int64_t now) const {
    const auto found = readableAt.find(orderId);
    return found != readableAt.end() && now >= found->second;
}

}  // namespace Pelmora::Research
