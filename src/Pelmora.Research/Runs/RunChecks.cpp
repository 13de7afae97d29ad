/*
 * Checks the queue and the money of a run in a queued kitchen, with CheckQueue for the customers'
 * places. The income is compared at any time, the settlement only after the end.
 */
#include "Pelmora.Research/Runs/RunChecks.h"

namespace Pelmora::Research {

using namespace Core::Domain;

void Require(bool condition, std::string_view message) {
    if (!condition) throw Platform::InvalidOperationException(std::string(message));
}

void CheckQueuedKitchen(const TruckRun& run, const std::function<std::int32_t(const QueuedCustomer&)>& paid) {
    // An unchecked cast: the run's rules must be QueuedKitchenRules.
    const auto& kitchen = static_cast<const QueuedKitchenRules&>(run.Rules());
    CheckQueue(kitchen.Customers(), run.NowMilliseconds(), &QueuedCustomer::Slot, &QueuedCustomer::Arrival);
    std::int32_t income = 0;
    // Includes released customers, whose payments remain part of the income.
    for (const auto& customer : kitchen.Customers()) income += paid(customer);
    Require(kitchen.OrderIncome() == income, "The income is not what the customers paid.");
    if (run.Status() != RunStatus::Finished) return;
    const auto& settled = kitchen.Settlement().value();
    const auto score = kitchen.Score();
    // A remaining half coin counts as a whole one: 12 and a half coins become 13.
    const auto roundedUpIncome = score.Coins + score.AndHalfACoin;
    Require(
        settled.TotalCoins == roundedUpIncome + kitchen.Tips().CollectedCoins() + CoinsPerStar * kitchen.StarRating(),
        "The settlement is not what the run earned.");
}

}  // namespace Pelmora::Research
