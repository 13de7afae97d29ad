/*
 * Checks a run in a queued kitchen at one moment: the queue, the income so far and, once the run
 * is finished, the settlement. It goes through the customers once and throws at the first broken
 * rule.
 */
#include "Pelmora.Research/Runs/QueuedKitchenCheck.h"

#include "Pelmora.Research/Runs/QueueCheck.h"

namespace Pelmora::Research {

using namespace Core::Domain;

void CheckQueuedKitchen(const TruckRun& run, const std::function<std::int32_t(const QueuedCustomer&)>& paid) {
    // The cast is not checked, so the run must use QueuedKitchenRules.
    const auto& kitchen = static_cast<const QueuedKitchenRules&>(run.Rules());
    const auto require = [](bool condition, const char* message) {
        if (!condition) throw Platform::InvalidOperationException(message);
    };
    QueueCheck queue;
    std::int32_t income = 0;
    for (const auto& customer : kitchen.Customers()) {
        // Stands before the test for Released, since customers who have left still count towards
        // the income.
        income += paid(customer);
        if (customer.State == QueuedCustomerState::Released) continue;
        const bool walks = customer.State == QueuedCustomerState::WalkingIn;
        queue.Add(customer.Slot, walks ? std::optional(customer.Arrival.XAt(run.NowMilliseconds())) : std::nullopt);
    }
    require(kitchen.OrderIncome() == income, "The income is not what the customers paid.");
    // The settlement is only read after the end of the run.
    if (run.Status() != RunStatus::Finished) return;
    const auto& settled = kitchen.Settlement().value();
    const auto score = kitchen.Score();
    require(settled.TotalCoins ==
            score.Coins + score.AndHalfACoin + kitchen.Tips().CollectedCoins() + 5 * kitchen.StarRating(),
        "The settlement is not what the run earned.");
}

}  // namespace Pelmora::Research
