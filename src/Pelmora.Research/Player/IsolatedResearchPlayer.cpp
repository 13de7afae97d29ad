/*
 * Creates, reopens and deletes research players that live in a folder of their own on the disk.
 * PrepareAsync checks the setup, creates the folder, writes the player through one set of
 * services, then opens the folder again with a second set and compares what it reads. A marker
 * text ties the folder to its truck. The pages and the review lock are kept in the object, because
 * Dispose looks at them to decide whether the folder may go. Changing operations on an open player
 * first require that the folder is still owned, except for review attempts.
 */
#include "Pelmora.Research/Player/IsolatedResearchPlayer.h"

#include <algorithm>
#include <set>

#include "Pelmora.Core.Application/Persistence/SaveGameRepository.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Sha256.h"
#include "Platform.Engine/Resources/Resources.h"

namespace Pelmora::Research {

using namespace Core::Application;
using Bootstrap::PlayerServices;
using Platform::ArgumentException;
using Platform::InvalidOperationException;
using Platform::Task;

namespace {

// Returns the text of the marker file in a research player's folder. Only a program with the same resource folder,
// truck and shop can open the player's folder again.
std::string MarkerOf(const TruckContent& truck) {
    // The path is made absolute before hashing, so the same folder gives the same marker when the
    // root is given relative to another working directory.
    return "research-player.v1\n" +
        Platform::Sha256Hex(std::filesystem::absolute(Platform::Resources::Root()).string()) + "\n" +
        truck.Registration.TruckId + "\n" + truck.Catalog->Fingerprint();
}

// Returns the game's ledger options, but with this version of the truck. Adds the truck if the game does not have it.
Ledger::LedgerOptions LedgerOptionsFor(const TruckContent& truck, bool canExchangeGems) {
    auto options = PlayerServices::LedgerOptionsOfTheGame();
    const auto idOf = [](const TruckContent& content) { return content.Registration.TruckId; };
    const auto ofTheGame = std::ranges::find(options.Trucks, truck.Registration.TruckId, idOf);
    // Replacing the existing entry keeps a single entry for this truck id and leaves the order of
    // the game's trucks as it was.
    if (ofTheGame == options.Trucks.end()) options.Trucks.push_back(truck);
    else *ofTheGame = truck;
    options.ExchangesGems = canExchangeGems;
    options.RecordApprovedInterstitialRounds = false;  // research runs do not count for ads
    return options;
}

std::shared_ptr<PlayerServices> OpenServices(
    std::shared_ptr<IAtomicSaveStore> save, const std::string& installId, Ledger::LedgerOptions options) {
    return std::make_shared<PlayerServices>(
        std::make_shared<SaveGameRepository>(std::move(save)), installId, nullptr, std::move(options));
}

// PrepareAsync calls this before it creates a folder, so a refused setup leaves nothing on the
// disk.
void Check(const ResearchPlayerSetup& setup) {
    constexpr auto Items = "purchasedItems";
    // Every player owns the ramen truck already, so it cannot be set up as a new truck.
    if (setup.Truck.Registration.TruckId == "truck0")
        throw ArgumentException("Truck 0 retains its existing research entry.", "catalog");
    Platform::RequireRange(setup.Level, 1, 99, "level");
    const auto& itemIds = setup.PurchasedItemIds;
    // A locked truck at level 2, or at level 1 with one item, is refused; level 1 without items
    // passes.
    if (!setup.IsUnlocked && (setup.Level != 1 || !itemIds.empty()))
        throw ArgumentException("A locked research truck starts at Lv.1 with no purchases.", Items);
    // The views point into `setup`, which outlives the set. A repeated id is stored once: with
    // "a", "b", "a" the set has 2 entries against 3 ids, so the setup is refused.
    const std::set<std::string_view> owned(itemIds.begin(), itemIds.end());
    if (owned.size() != itemIds.size()) throw ArgumentException("Duplicate research ownership.", Items);
    for (const auto& itemId : itemIds) {
        // Only the direct prerequisite is looked up, yet whole chains are covered, since each
        // prerequisite must be in the list and is then checked itself. If c needs b and b needs a,
        // the list c, b fails at b. The order of the list does not matter, because `owned` is
        // complete before the loop.
        const auto& needed = setup.Truck.Catalog->RequirePurchase(itemId).PrerequisiteItemId;
        if (!needed.empty() && !owned.contains(needed))
            throw ArgumentException("Missing research prerequisite: " + itemId, Items);
    }
}

}  // namespace

// Members are initialized in the order of the class, so Services reads the scope id from `owned`
// before `folder` takes the pointer over. The lambda keeps its own copies of the store, install id
// and options, with which it opens a second ledger on the same save that differs only in the
// fault.
IsolatedResearchPlayer::IsolatedResearchPlayer(std::shared_ptr<ResearchFolder> owned,
    std::shared_ptr<ResearchSaveStore> save, const std::string& truckId, Ledger::LedgerOptions options)
    : Services(OpenServices(save, "research." + owned->ScopeId(), options)),
      Progress(std::make_shared<TruckProgressPersistenceService>(Services->Repository, Services->InstallId, truckId)),
      FirstTruckProgress(
          std::make_shared<TruckProgressPersistenceService>(Services->Repository, Services->InstallId, "truck0")),
      folder(std::move(owned)), dailyRewards(std::make_shared<ResearchDailyLedger>(Services->Ledger,
                                    [save, installId = Services->InstallId, options](ResearchDailySaveFault fault) {
                                        // Tests use `fault` to make the first write fail.
                                        return OpenServices(save->With(fault), installId, options)->Ledger;
                                    })) {}

IsolatedResearchPlayer::Pointer IsolatedResearchPlayer::Open(
    std::shared_ptr<ResearchFolder> folder, const TruckContent& truck, bool canExchangeGems) {
    const auto save = std::make_shared<ResearchSaveStore>(folder);
    return Pointer(new IsolatedResearchPlayer(
        std::move(folder), save, truck.Registration.TruckId, LedgerOptionsFor(truck, canExchangeGems)));
}

IsolatedResearchPlayer::Pointer IsolatedResearchPlayer::Open(
    const std::filesystem::path& root, const TruckContent& truck, bool canExchangeGems) {
    return Open(ResearchFolder::Open(root, MarkerOf(truck)), truck, canExchangeGems);
}

Task<IsolatedResearchPlayer::Pointer> IsolatedResearchPlayer::PrepareAsync(ResearchPlayerSetup setup, Token token) {
    Check(setup);
    token.ThrowIfCancellationRequested();
    const auto folder = ResearchFolder::Create(MarkerOf(setup.Truck));
    try {
        // The temporary player lives until the end of this statement, thus through the whole
        // setup, and is released before the folder is opened again.
        co_await Open(folder, setup.Truck, setup.CanExchangeGems)->SetUpAsync(setup, token);
        // Opens the player again as callers do, by the folder's path. CompareAsync then reads the save from the disk.
        const auto player = Open(folder->Root(), setup.Truck, setup.CanExchangeGems);
        co_await player->CompareAsync(setup, token);
        co_return player;
    } catch (...) {
        try {
            // The local player is already destroyed here, as leaving the try block unwinds it
            // first.
            folder->Delete();
        } catch (...) {  // only logged: the caller gets the exception that stopped the preparation
            Platform::LogFailure("research player", std::current_exception());
        }
        throw;
    }
}

Task<> IsolatedResearchPlayer::SetUpAsync(ResearchPlayerSetup setup, Token token) {
    co_await SetUpPlayerAsync(setup, Services->Ledger, Progress, token);
    // A locked truck is not owned, so it is not made the selected one.
    if (!setup.IsUnlocked) co_return;
    // Loaded after the setup, so that the owned trucks passed to SelectAsync include what the
    // setup has just written.
    const auto wallet = co_await Services->Ledger->LoadAsync(token);
    const auto profile = co_await Services->Profile->LoadAsync(token);
    co_await Services->Profile->SelectAsync("research.selected-truck", profile.ProfileRevision,
        setup.Truck.Registration.TruckId, wallet.OwnedTruckIds, token);
}

Task<> IsolatedResearchPlayer::CompareAsync(ResearchPlayerSetup setup, Token token) const {
    const auto wallet = (co_await Services->Ledger->LoadAsync(token)).ForTruck(setup.Truck.Registration.TruckId);
    const auto progress = co_await Progress->LoadAsync(token);
    // The lists are compared position by position, so the wanted ids, which may come in any order,
    // are sorted first. This changes only the coroutine's own copy of `setup`. A mismatch throws,
    // and PrepareAsync then deletes the folder.
    std::ranges::sort(setup.PurchasedItemIds);
    Platform::RequireData(wallet.IsOwned() == setup.IsUnlocked && wallet.PurchasedItemIds == setup.PurchasedItemIds &&
            progress.State.TruckLevel == setup.Level,
        "Research player cold-read mismatch.");
}

std::shared_ptr<GemToCoinExchangeWorkflow> IsolatedResearchPlayer::CreateExchangeWorkflow(OperationIds newOperationId) {
    folder->RequireOwnership();
    // There is one page per player, because Dispose asks just this one for a pending exchange; a
    // second page could hide its own.
    if (!exchangePage)
        exchangePage = std::make_shared<GemToCoinExchangeWorkflow>(Services->Ledger, std::move(newOperationId));
    return exchangePage;
}

std::shared_ptr<DailyRewardPageWorkflow> IsolatedResearchPlayer::CreateDailyRewardWorkflow(
    std::shared_ptr<IDailyRewardDaySource> days) {
    folder->RequireOwnership();
    // The page gets `dailyRewards` instead of the plain ledger; otherwise an armed fault would
    // never reach its claims.
    if (!dailyPage) dailyPage = std::make_shared<DailyRewardPageWorkflow>(dailyRewards, std::move(days));
    return dailyPage;
}

void IsolatedResearchPlayer::ArmDailyClaimSaveFault(ResearchDailySaveFault fault) {
    folder->RequireOwnership();
    // Without a page the first operand is false and the pointer is not followed. The same
    // condition holds for `None`, so a fault cannot be cancelled in the middle of a claim either.
    const bool isReady =
        dailyPage && dailyPage->Phase() == DailyRewardPagePhase::Ready && dailyPage->CanExitScope() && !IsBusy();
    if (!isReady) throw InvalidOperationException("Arm or cancel a Daily fault only while its page is ready.");
    dailyRewards->ClaimFault = fault;
}

Task<NativeReviewOutcome> IsolatedResearchPlayer::AttemptReviewAsync(
    std::shared_ptr<INativeReviewService> phone, Token token) {
    // The local variable holds the lock until the coroutine ends. Meanwhile IsBusy returns true,
    // so Dispose refuses, and a second attempt waits here.
    const auto attempt = co_await reviewing.Enter(token);
    co_return co_await AttemptNativeReviewAsync(Reviews(), std::move(phone), token);
}

std::shared_ptr<const NativeReviewAttemptPersistenceService> IsolatedResearchPlayer::Reviews() const {
    return std::make_shared<NativeReviewAttemptPersistenceService>(Services->Repository, Services->InstallId);
}

bool IsolatedResearchPlayer::IsBusy() const {
    return Services->IsSaving() || reviewing.IsTaken();
}

void IsolatedResearchPlayer::Dispose() {
    // All checks come before the deletion, so a Dispose that throws in one of them leaves the
    // folder as it was and can be called again once the operation has settled. A page that was
    // never created has nothing unresolved.
    folder->RequireOwnership();
    if (IsBusy()) throw InvalidOperationException("Research operations have not settled; preserve their scope.");
    if (dailyPage && !dailyPage->CanExitScope())
        throw InvalidOperationException("A daily result is unresolved; retain its research scope.");
    if (exchangePage && exchangePage->Current().PendingIntent)
        throw InvalidOperationException("An exchange result is unresolved; retain its owner and research scope.");
    folder->Delete();
}

}  // namespace Pelmora::Research
