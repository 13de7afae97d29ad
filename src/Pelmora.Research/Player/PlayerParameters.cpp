/*
 * Reads a player's coins, gems, level and items as one value and brings a save to such a value.
 * ApplyAsync checks and normalizes the wanted value, then Apply compares it with the save part by
 * part and writes only the differences. The parts are separate commits in the order coins, gems,
 * items, level; if one throws, the earlier ones remain. Each wallet commit uses the revision
 * returned by the step before it.
 */
#include "Pelmora.Research/Player/PlayerParameters.h"

#include <algorithm>

#include "Pelmora.Core.Application/Persistence/TruckProgressPersistenceService.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Research {

using namespace Core::Application;
using Ledger::TruckWalletCurrency;
using Platform::Task;

namespace {

using Player = PlayerParameters::Player;
using Token = PlayerParameters::Token;

// Returns the snapshot after a commit, or throws if the save had moved on since the revision that
// the caller passed. It serves both ledger and progress commits, whose status types each have this
// value.
template <class Commit>
auto RequireCurrent(const Commit& commit, const std::string& what) {
    if (commit.Status == decltype(commit.Status)::StaleExpectedRevision)
        throw Platform::InvalidOperationException(what + " changed while applying Editor parameters.");
    return commit.Snapshot;
}

Task<Ledger::LedgerSnapshot> SetBalance(
    Player player, Ledger::LedgerSnapshot wallet, TruckWalletCurrency currency, std::int64_t wanted, Token token) {
    // The ledger takes a change, not a new balance: from 200 to 500 it is 300, from 200 to 50 it
    // is -150. With no difference there is no commit, and the revision stays valid for the next
    // step.
    const auto difference = Platform::CheckedSubtract(wanted, wallet.Balance(currency));
    if (difference == 0) co_return wallet;
    const std::string name = currency == TruckWalletCurrency::Coin ? "coin." : "gem.";
    const auto commit = co_await player->Ledger->AdjustDebugBalanceAsync(
        "debug.editor." + name + Platform::NewGuid(), wallet.LedgerRevision, currency, difference, token);
    co_return RequireCurrent(commit, "The player wallet");
}

Task<PlayerParameters> Apply(Player player, TruckContent truck, PlayerParameters wanted, Token token) {
    const auto& truckId = truck.Registration.TruckId;
    // "truck12" becomes "Truck 12" for messages. The id needs at least the five characters of the
    // prefix, or `substr` throws.
    const auto name = "Truck " + truckId.substr(std::string_view("truck").size());
    // Gives "debug.editor." for truck 0 and "debug.editor.truck1." for truck1. The new GUID added
    // at each use makes every change an operation of its own.
    const auto operation = "debug.editor." + (truckId == "truck0" ? "" : truckId + ".");

    auto wallet = co_await player->Ledger->LoadAsync(token);
    wallet = co_await SetBalance(player, wallet, TruckWalletCurrency::Coin, wanted.CoinBalance, token);
    wallet = co_await SetBalance(player, wallet, TruckWalletCurrency::Gem, wanted.GemBalance, token);
    // The comparison depends on the order, which is why ApplyAsync sorts the wanted ids.
    if (wallet.PurchasedItemIdsForTruck(truckId) != wanted.PurchasedItemIds) {
        const auto commit =
            co_await player->Ledger->SetDebugPurchasedItemsAsync(operation + "ownership." + Platform::NewGuid(),
                wallet.LedgerRevision, truckId, wanted.PurchasedItemIds, truck.Catalog->Fingerprint(), token);
        wallet = RequireCurrent(commit, name + " ownership");
    }

    const TruckProgressPersistenceService service(player->Repository, player->InstallId, truckId);
    auto progress = co_await service.LoadAsync(token);
    // Compares the whole state, so the level is also written when it is already right but one of
    // the other two values is not 0.
    if (progress.State != TruckProgressState(wanted.TruckLevel, 0, 0)) {
        const auto commit = co_await service.SetDebugLevelAsync(
            operation + "level." + Platform::NewGuid(), progress.ProgressRevision, wanted.TruckLevel, token);
        progress = RequireCurrent(commit, name + " progress");
    }
    co_return PlayerParameters{
        wallet.CoinBalance, wallet.GemBalance, progress.State.TruckLevel, wallet.PurchasedItemIdsForTruck(truckId)};
}

}  // namespace

Task<PlayerParameters> PlayerParameters::LoadAsync(Player player, std::string truckId, Token token) {
    player->TruckRegistry->Require(truckId);
    const TruckProgressPersistenceService service(player->Repository, player->InstallId, truckId);
    const auto progress = co_await service.LoadAsync(token);
    const auto wallet = co_await player->Ledger->LoadAsync(token);
    co_return PlayerParameters{
        wallet.CoinBalance, wallet.GemBalance, progress.State.TruckLevel, wallet.PurchasedItemIdsForTruck(truckId)};
}

// Not a coroutine itself: the checks throw at the call, before a task exists. Apply receives the
// content by value, so `truck` need not outlive the call.
Task<PlayerParameters> PlayerParameters::ApplyAsync(
    Player player, const ITruckResearch& truck, PlayerParameters wanted, Token token) {
    player->TruckRegistry->Require(truck.TruckId());
    Platform::RequireAtLeast(wanted.CoinBalance, 0, "coinBalance");
    Platform::RequireAtLeast(wanted.GemBalance, 0, "gemBalance");
    Platform::RequireRange(wanted.TruckLevel, 1, 99, "truckLevel");
    auto& items = wanted.PurchasedItemIds;
    truck.Create(
        Core::Domain::RunSessionId("parameters"), 0, wanted.TruckLevel, items);  // refuses what cannot be owned
    // `unique` removes only neighbours that are equal, so the sort must come first: b, a, b
    // becomes a, b, b and then a, b.
    std::ranges::sort(items, Platform::OrdinalLess());
    items.erase(std::ranges::unique(items).begin(), items.end());
    return Apply(std::move(player), truck.Content(), std::move(wanted), std::move(token));
}

}  // namespace Pelmora::Research
