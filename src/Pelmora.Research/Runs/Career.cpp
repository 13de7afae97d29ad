#include "Pelmora.Research/Runs/Career.h"

#include "Pelmora.Core.Application/Commerce/TruckShopPolicy.h"
#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Ledger/IsolatedPlayer.h"
#include "Pelmora.Research/Runs/RandomPlay.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Pelmora::Research {

using namespace Core::Application;
using Platform::MainQueue::Await;

namespace {

// Everything that the money allows, in the order of the shelf.
std::vector<std::string> GoShopping(const Ledger::IsolatedPlayer& player, const ITruckShopPurchaseCatalog& catalog) {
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
    const ITruckResearch& truck, const ITruckResearch& ramenTruck, std::int32_t runs, std::uint64_t seed) {
    const Ledger::IsolatedPlayer player(ramenTruck.Content(), truck.Content());
    Core::Domain::SplitMix64RandomSource random(seed);
    std::vector<CareerRun> career;
    for (std::int32_t number = 0; number < runs; ++number) {
        const auto progress = player.Progress();
        const auto wallet = player.Wallet();
        const auto runSeed = random.NextUInt64();
        const Core::Domain::RunSessionId id("career-" + std::to_string(seed) + "-" + std::to_string(number));
        const auto played = RandomPlay::Play(
            truck, [&] { return truck.Create(id, runSeed, progress.State.TruckLevel, wallet.PurchasedItemIds); },
            random);
        const auto& earned = played.Settlement;
        const auto saved = Await(player.Truck()->ApplySettlementAsync(truck.TruckId() + ".settlement." + id.Value,
            progress.ProgressRevision, wallet.Revision, earned.Stars, earned.TotalCoins));
        if (saved.Ledger.CoinBalance != wallet.CoinBalance + earned.TotalCoins)
            throw Platform::InvalidOperationException("The ledger does not pay what the run earned.");
        auto bought = GoShopping(player, *truck.Content().Catalog);
        career.push_back({progress.State.TruckLevel, earned.Stars, earned.TotalCoins, std::move(bought),
            player.Wallet().CoinBalance});
    }
    return career;
}

}  // namespace Pelmora::Research
