#include "Pelmora.Research/Runs/Career.h"

#include "Pelmora.Core.Application/Commerce/TruckShopPolicy.h"
#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Research/Player/IsolatedPlayer.h"
#include "Pelmora.Research/Runs/Players.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Pelmora::Research {

using namespace Core::Application;
using Platform::MainQueue::Await;

namespace {

// Everything that the money allows, in the order of the shelf.
std::vector<std::string> GoShopping(const IsolatedPlayer& player, const ITruckShopPurchaseCatalog& catalog) {
    std::vector<std::string> bought;
    const auto level = player.Progress().State.TruckLevel;
    for (const auto& itemId : catalog.ItemIds()) {
        const auto& terms = catalog.RequirePurchase(itemId);
        const auto wallet = player.Wallet();
        const auto balance = terms.Currency == TruckWalletCurrency::Coin ? wallet.CoinBalance : wallet.GemBalance;
        const auto state = TruckShopPolicy::GetItemState(terms, level, wallet.PurchasedItemIds);
        if (state != TruckShopItemState::Available || terms.Price > balance) continue;
        const auto answer = Await(
            player.Truck()->PurchaseAsync("career.buy." + itemId, wallet.Revision, itemId, catalog.Fingerprint()));
        if (answer.Outcome != TruckPurchaseOutcome::Applied)
            throw Platform::InvalidOperationException("The ledger refuses what the shop offers: " + itemId);
        bought.push_back(itemId);
    }
    return bought;
}

}  // namespace

std::vector<CareerRun> PlayCareer(
    const TruckResearch& truck, const std::string& playerId, std::int64_t runs, std::int64_t seed) {
    const auto play = Players::Require(truck, playerId);
    const IsolatedPlayer player(truck.Truck.Content);
    Core::Domain::SplitMix64RandomSource random(static_cast<std::uint64_t>(seed));
    std::vector<CareerRun> career;
    for (std::int64_t number = 0; number < runs; ++number) {
        const auto progress = player.Progress();
        const auto wallet = player.Wallet();
        const auto name = "career-" + std::to_string(seed) + "-" + std::to_string(number);
        const auto played =
            play(truck.Truck.CreateRun(progress.State, name, random.NextUInt64(), wallet.PurchasedItemIds), {});
        const auto& earned = played.Run->Settlement().value();
        const auto saved = Await(player.Truck()->ApplySettlementAsync(truck.Id() + ".settlement." + name,
            progress.ProgressRevision, wallet.Revision, earned.Stars, earned.TotalCoins));
        if (saved.Ledger.CoinBalance != wallet.CoinBalance + earned.TotalCoins)
            throw Platform::InvalidOperationException("The ledger does not pay what the run earned.");
        auto bought = GoShopping(player, truck.Shop());
        career.push_back({progress.State.TruckLevel, earned.Stars, earned.TotalCoins, std::move(bought),
            player.Wallet().CoinBalance});
    }
    return career;
}

}  // namespace Pelmora::Research
