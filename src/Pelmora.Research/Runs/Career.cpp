/*
 * Simulates players who play a truck run after run and spend what they earn in its shop.
 * PlayCareer is the core: each pass of its loop plays a run, books it in Day and Shopper, goes
 * shopping and keeps a CareerRun. One random source, made from the seed, serves the whole career,
 * so the order of draws shapes all that follows. FindCareerLength and FindArrivals take figures
 * from careers played in parallel, and VerifyCareer books a finished one again in the same order.
 */
#include "Pelmora.Research/Runs/Career.h"

#include <algorithm>
#include <array>
#include <map>

#include "Pelmora.Core.Application/Commerce/TruckShopPolicy.h"
#include "Pelmora.Core.Domain/Ads/PostGameRewardPolicy.h"
#include "Pelmora.Core.Domain/DailyRewards/DailyRewardTasks.h"
#include "Pelmora.Core.Domain/Offers/FirstHomeGift.h"
#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"
#include "Pelmora.Research/Player/MemoryPlayer.h"
#include "Pelmora.Research/Runs/Parallel.h"
#include "Pelmora.Research/Runs/Players.h"
#include "Pelmora.Research/Trucks.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Pelmora::Research {

using namespace Core::Application;
using Core::Domain::OrderRandomSampler::RejectionIndex;
using Platform::MainQueue::Await;

namespace {

// The daily tasks of a simulated player. A day ends when the task to pass five runs is done.
class Day {
    using Task = Core::Domain::DailyRewardTaskId;

public:
    // Call this before ClaimAtTheEnd, so that the run with the last pass needed still counts for
    // its own day. Each comparison adds 0 or 1: a run with 3 stars raises both star counts.
    void EndRun(std::int32_t stars, bool watchedAd) {
        Done(Task::WinFiveRounds) += stars > 0;
        Done(Task::WinTenThreeStarRounds) += stars == 3;
        Done(Task::ClaimThreePostGameBonuses) += watchedAd;
    }
    // Adds at most 1, however many stars one round of shopping brings. PlayCareer calls it after
    // ClaimAtTheEnd, so an upgrade bought right after the run that ends a day counts for the next
    // day.
    void UpgradeTruck(std::int64_t newStars) { Done(Task::PermanentTruckStarUpgrade) += newStars > 0; }

    // If the day is over, returns the gems for its finished tasks and starts the next day. Otherwise returns 0.
    std::int64_t ClaimAtTheEnd() {
        const auto isDone = [&](const auto& task) { return Done(task.TaskId) >= task.Target; };
        if (!isDone(tasks.Require(Task::WinFiveRounds))) return 0;
        std::int64_t gems = 0;
        for (const auto& task : tasks.Definitions) gems += isDone(task) ? task.RewardGems : 0;
        done = Begun;
        return gems;
    }

private:
    using Counts = std::array<std::int32_t, Core::Domain::DailyRewardTaskCount>;
    static constexpr Counts Begun{1};  // the first task, the daily check-in, is always done

    std::int32_t& Done(Task task) { return done[static_cast<std::size_t>(task)]; }

    const Core::Domain::DailyRewardTasks& tasks = *Core::Domain::DailyRewardTasks::Newest();
    Counts done = Begun;
};

// Returns the coins at the start of a career. The ramen truck is each player's first truck, so it comes with a gift.
std::int64_t GiftFor(const TruckResearch& truck) {
    // Compares addresses, so only the very object in Trucks::All() gets the gift; a copy of it
    // would get none.
    return &truck == Trucks::All().front() ? Core::Domain::FirstHomeGift::Newest()->Coins : 0;
}

// The player's wallet and purchases. Coins and gems lie in separate purses, each with its own
// wish, so saving for one kind never holds up the other.
class Shopper {
public:
    Shopper(const TruckResearch& truck, const RunChoice& who, Core::Domain::IRandomSource& taste)
        : shop(truck.OpenStudy(who).Shop), taste(taste),
          purses{{{TruckWalletCurrency::Coin, GiftFor(truck)}, {TruckWalletCurrency::Gem, 0}}} {}

    void Earn(std::int64_t newCoins, std::int64_t newGems) {
        purses[0].Balance += newCoins;
        purses[1].Balance += newGems;
    }

    // Buys from each purse until its wish is too dear or nothing is on offer. With 25 coins and a
    // wish for 10, the player buys it, picks another for 20 and keeps that wish with 15 coins
    // left. The next call tries it again without a new draw.
    std::vector<std::string> Shop(std::int32_t level) {
        std::vector<std::string> bought;
        for (auto& [currency, balance, wish] : purses)
            for (;;) {
                if (!wish) wish = FindWish(level, currency);
                if (!wish || wish->Price > balance) break;
                balance -= wish->Price;
                bought.push_back(wish->ItemId);
                owned.push_back(wish->ItemId);
                // The wish must be cleared after the sale, or the loop would buy the same item
                // again.
                wish = nullptr;
            }
        return bought;
    }

    const std::vector<std::string>& Owned() const { return owned; }
    std::int64_t TruckStars() const {
        return TruckShopPolicy::GetTruckStarRating(std::ssize(owned), std::ssize(shop.ItemIds()));
    }
    std::int64_t Coins() const { return purses[0].Balance; }
    std::int64_t Gems() const { return purses[1].Balance; }

private:
    struct Purse {
        TruckWalletCurrency Currency;
        std::int64_t Balance;
        const TruckShopPurchaseDefinition* Wish = nullptr;  // the item that the player saves for; null if none
    };

    // Collects the offers in catalog order, so the same draw picks the same item. If there are
    // none, it returns before drawing and leaves the random source untouched.
    const TruckShopPurchaseDefinition* FindWish(std::int32_t level, TruckWalletCurrency currency) {
        std::vector<const TruckShopPurchaseDefinition*> offers;
        for (const auto& id : shop.ItemIds())
            if (const auto& item = shop.RequirePurchase(id); item.Currency == currency &&
                TruckShopPolicy::GetItemState(item, level, owned) == TruckShopItemState::Available)
                offers.push_back(&item);
        if (offers.empty()) return nullptr;
        return offers[static_cast<std::size_t>(RejectionIndex(taste, static_cast<std::int32_t>(offers.size())))];
    }

    const ITruckShopPurchaseCatalog& shop;
    Core::Domain::IRandomSource& taste;
    std::array<Purse, 2> purses;
    std::vector<std::string> owned;
};

// Plays 20 careers of players of this kind, each with another seed.
std::vector<std::vector<CareerRun>> PlayCareers(
    const TruckResearch& truck, const RunChoice& who, const CareerLimits& limits) {
    // Each career has its own slot from the start, so the threads write without a lock and the
    // result does not depend on which ends first.
    std::vector<std::vector<CareerRun>> careers(Arrivals::Careers);
    ForEachInParallel(careers.size(), [&](std::size_t number) {
        auto person = who;
        person.PlayerId = Players::KindOf(who.PlayerId);  // PlayCareer adds the seed, as in "casual-7"
        person.Seed = static_cast<std::int64_t>(number) + 1;
        careers[number] = PlayCareer(truck, person, limits);
    });
    return careers;
}

}  // namespace

std::vector<CareerRun> PlayCareer(const TruckResearch& truck, const RunChoice& who, const CareerLimits& limits) {
    Core::Domain::SplitMix64RandomSource random(static_cast<std::uint64_t>(who.Seed));
    Shopper shopper(truck, who, random);
    TruckProgressState progress;
    std::vector<CareerRun> career;
    Day day;
    const auto randomBelow = [&](std::int32_t limit) { return RejectionIndex(random, limit); };
    // The condition looks at the run just played, not at the level reached, so there is at least
    // one run. With limits.Level = 5, passing level 4 leads to one more run, at level 5, which is
    // the last whatever its result.
    do {
        auto run = who;
        // The seed also chooses the player: "casual-7" for the kind "casual" and the seed 7.
        run.PlayerId = Players::Number(who.PlayerId, who.Seed);
        run.Level = progress.TruckLevel;
        // On a truck with fixed customers, the seed is the number of the player's try at the level.
        run.Seed = 1 + (truck.CountsTries(who) ? progress.AttemptIndex : randomBelow(1'000'000));
        // The run has the items that the simulated player has bought so far, not those of the option --owned.
        run.Owned.clear();
        run.PurchasedItemIds = shopper.Owned();
        const auto earned = truck.Play(run).Earned();
        // Drawn after every run, even a failed one or with AdPercent = 0, so that the number of
        // draws here does not depend on either. Of the numbers 0 to 99, 30 are below an AdPercent
        // of 30.
        const bool wantsAd = randomBelow(100) < limits.AdPercent;
        std::optional<std::int64_t> adCoins;
        if (wantsAd && earned.AdvancesLevel())
            adCoins = Core::Domain::PostGameRewardPolicy::Newest()->Coins(earned.TotalCoins);
        day.EndRun(earned.Stars, adCoins.has_value());
        const auto gems = day.ClaimAtTheEnd();
        progress = progress.ApplyRunResult(earned.Stars);
        shopper.Earn(earned.TotalCoins + adCoins.value_or(0), gems);
        const auto starsBefore = shopper.TruckStars();
        auto bought = shopper.Shop(progress.TruckLevel);
        day.UpgradeTruck(shopper.TruckStars() - starsBefore);
        career.push_back({std::move(run), earned.Stars, earned.TotalCoins, adCoins, gems, std::move(bought),
            shopper.Coins(), shopper.Gems()});
    } while (std::ssize(career) < limits.Runs && career.back().Choice.Level < limits.Level &&
        progress.AttemptIndex < limits.Failures);
    return career;
}

std::size_t FindCareerLength(const TruckResearch& truck, const RunChoice& who) {
    auto careers = PlayCareers(truck, who, {});
    // With 20 careers this is index 10, the 11th shortest. nth_element puts the right career there
    // without sorting the rest.
    const auto middle = careers.begin() + std::ssize(careers) / 2;
    std::ranges::nth_element(careers, middle, {}, &std::vector<CareerRun>::size);
    return middle->size();
}

void VerifyCareer(const TruckResearch& truck, const std::vector<CareerRun>& career) {
    // Do not check careers with an older shop: the game's ledger does not sell its items.
    if (career.empty() || &truck.OpenStudy(career.front().Choice).Shop != &truck.Shop()) return;
    const MemoryPlayer player(truck.Truck.Content);
    auto& ledger = *player.Truck();
    // Skips an amount of 0, as after a run that ends no day. The wallet's revision is read anew
    // for each booking, here and below.
    const auto give = [&](const std::string& id, TruckWalletCurrency currency, std::int64_t amount) {
        if (amount > 0) Await(player.Economy()->CreditAsync(id, player.Wallet().Revision, currency, amount, "career"));
    };
    give("career.gift", TruckWalletCurrency::Coin, GiftFor(truck));
    for (const auto& run : career) {
        const auto id = truck.Id() + ".settlement.career-" + std::to_string(&run - career.data());
        const auto revision = player.Progress().ProgressRevision;
        Await(ledger.ApplySettlementAsync(id, revision, player.Wallet().Revision, run.Stars, run.EarnedCoins));
        // The call names no amount, so the balance check below also compares what the ledger pays
        // for the ad with the career's own figure.
        if (run.AdCoins) Await(player.Economy()->CreditRewardAsync(id, player.Wallet().Revision, truck.Id()));
        give(id + ".day", TruckWalletCurrency::Gem, run.EarnedGems);
        for (const auto& item : run.BoughtItemIds)
            Await(ledger.PurchaseAsync(id + "." + item, player.Wallet().Revision, item, truck.Shop().Fingerprint()));
        // Checked after each run, so the exception names the first one at which the balances part.
        const auto wallet = player.Wallet();
        if (wallet.CoinBalance != run.CoinsLeft || wallet.GemBalance != run.GemsLeft)
            throw Platform::InvalidOperationException("The ledger comes to another balance after " + id + ".");
    }
}

std::vector<Arrivals> FindArrivals(const TruckResearch& truck, const RunChoice& who, std::int32_t level) {
    const auto careers = PlayCareers(truck, who, {.Level = level});
    std::vector<Arrivals> arrivals(static_cast<std::size_t>(level));
    std::vector<std::map<std::string, std::size_t>> owners(arrivals.size());
    for (const auto& career : careers)
        for (std::size_t runsSoFar = 0, reached = 0; runsSoFar < career.size(); ++runsSoFar) {
            const auto& choice = career[runsSoFar].Choice;
            // `reached` starts at 0, below the first level, so the first run counts as an arrival.
            // Runs at levels 1, 1, 2 and 3 give arrivals after 0, 2 and 3 runs.
            const bool isRetry = std::cmp_equal(choice.Level, reached);
            if (isRetry) continue;
            reached = static_cast<std::size_t>(choice.Level);
            arrivals[reached - 1].Runs.push_back(runsSoFar);
            for (const auto& item : choice.PurchasedItemIds) ++owners[reached - 1][item];
        }
    for (std::size_t at = 0; at < arrivals.size(); ++at) {
        std::ranges::sort(arrivals[at].Runs);
        for (const auto& id : truck.OpenStudy(who).Shop.ItemIds()) {
            const auto count = owners[at][id];
            // Half of the players who arrived, not of all 20, as those who gave up earlier are not
            // in Runs. With 7 arrivals, 4 owners are enough (8 >= 7) and 3 are not. If nobody
            // arrived, 0 >= 0 would let in every item; count > 0 prevents that.
            const bool hasAtLeastHalf = count > 0 && 2 * count >= arrivals[at].Runs.size();
            if (hasAtLeastHalf) arrivals[at].UsualItemIds.push_back(id);
        }
    }
    return arrivals;
}

}  // namespace Pelmora::Research
