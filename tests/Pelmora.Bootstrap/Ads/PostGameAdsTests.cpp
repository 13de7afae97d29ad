/*
 * Drives a PostGameAdsCoordinator with a scripted ad network and a disk that can fail. It checks
 * when an interstitial is due, that each earned reward is paid once, and that no wait lasts for
 * ever. A test saves a run with Settle, starts BeforeSettlement or RequestReward, waits in
 * WaitForAd until an ad exists, and then sends notices with Say. Latest connects these steps:
 * Settle clears it, creating an ad sets it, and notices go to the ad it points to.
 */
#include <random>

#include <gtest/gtest.h>

#include "Pelmora.Bootstrap/Ads/FullscreenAds.h"
#include "Pelmora.Bootstrap/Player/PlayerServices.h"
#include "Pelmora.Bootstrap/Support/TruckPlayerSave.h"
#include "Pelmora.Core.Application/Persistence/MemorySaveStore.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressPersistenceService.h"
#include "Platform.Base/Log.h"
#include "Platform.Engine/Scenes/World.h"

namespace Pelmora::Bootstrap {
namespace {

using Platform::MainQueue::Await;
using Platform::MainQueue::PumpUntil;

// The random test casts dice(5) to this type, so there must be exactly five values, numbered 0 to
// 4. A new notice needs a larger die there.
enum class Notice { Loaded, Displayed, Rewarded, Closed, Failed };

// An ad network that sends the events that a test chooses. Its time limits end only when the test calls PassTime.
struct AdNetwork {
    // Removes itself from the network's set when the game destroys it, so membership in ads shows
    // whether a pointer may still be used. The network must outlive its ads.
    struct Ad final : IFullscreenAd {
        explicit Ad(AdNetwork& network) : network(network) {}
        ~Ad() override { network.ads.erase(this); }
        void Load(Listener newListener) override { listener = std::move(newListener); }
        void Show() override { isShown = true; }
        void Hide() override { isShown = false; }

        AdNetwork& network;
        Listener listener;
        bool isShown = false;
    };

    // Read at each MayShow call, so a test can change it while a coordinator is already running.
    bool IsAllowed = true;
    // May point to an ad that has been destroyed. Look it up in ads before using it; only the
    // comparison with null works without that.
    Ad* Latest = nullptr;
    std::set<Ad*> ads;
    // One entry for each wait that the game has begun since the last PassTime.
    std::vector<Platform::CompletionSource<>> limits;

    // The lambdas keep a pointer to this object, so it must stay in place as long as a coordinator
    // uses the transport.
    std::shared_ptr<FullscreenAds> Transport() {
        return std::make_shared<FullscreenAds>(FullscreenAds::Network{
            .MayShow = [this](auto) { return IsAllowed; },
            .Create =
                [this](auto) {
                    auto ad = std::make_unique<Ad>(*this);
                    ads.insert(Latest = ad.get());
                    return ad;
                },
            .Wait = [this](auto) { return limits.emplace_back().Task(); },
        });
    }
    void Say(Notice notice) {
        if (!ads.contains(Latest)) return;  // the game has destroyed the ad
        // A copy, because the callback may make the game destroy the ad, and the listener with it,
        // while the callback is still running.
        const auto listener = Latest->listener;
        switch (notice) {
            case Notice::Loaded: return listener.Loaded();
            case Notice::Displayed: return listener.Displayed();
            case Notice::Rewarded: return listener.Rewarded();
            case Notice::Closed: return listener.Closed();
            case Notice::Failed: return listener.Failed();
        }
    }
    void PassTime() {
        // The list is emptied before the waits end, because a wait that ends may begin a new one,
        // and adding to the list during the loop would invalidate its iterators.
        for (const auto& limit : std::exchange(limits, {})) limit.Complete();
    }
};

class PostGameAdsTests : public testing::Test {
protected:
    PostGameAdsTests() {
        Platform::SetLogSink([](auto...) {});
        NewPlayer();
    }
    ~PostGameAdsTests() override {
        // Time has to pass again and again here, since the end of one wait can start the next. The
        // test fails if an ad survives its coordinator.
        coordinator.reset();
        EXPECT_TRUE(PumpUntil([&] {
            network.PassTime();
            return network.ads.empty();
        })) << "an ad has stayed for ever";
        Platform::World::Current().Clear();
        Platform::SetLogSink({});
    }

    // Starts a new player. From level 30 on, the game shows interstitials.
    void NewPlayer(int level = 30) {
        // A new disk means a save without history. The revisions kept in the fixture still belong
        // to the former player, which Settle corrects by itself.
        disk = std::make_shared<FailingDisk>(std::make_shared<Core::Application::MemorySaveStore>());
        const auto repository = std::make_shared<Core::Application::SaveGameRepository>(disk);
        auto options = PlayerServices::LedgerOptionsOfTheGame();
        // The numbers that the tests expect, such as the runs between two interstitials and the
        // half of the coins, depend on these two table entries.
        options.AdPolicies = {*Core::Domain::InterstitialPolicyConfiguration::Tables()[0]};
        options.AdRewards = {*Core::Domain::PostGameRewardPolicy::Tables()[1]};
        player = std::make_shared<PlayerServices>(repository, "local-1", nullptr, std::move(options));
        Await(std::make_shared<Core::Application::TruckProgressPersistenceService>(repository, "local-1", "truck0")
                ->SetDebugLevelAsync("level", 0, level));
        Restart();
    }
    void Restart() {
        // The new coordinator gets the same ledger, so it knows only what the former one has
        // saved.
        coordinator = std::make_shared<PostGameAdsCoordinator>(player->Ledger, network.Transport());
        // Without a delay, a payment that failed on the disk is tried again at once, and the tests
        // need not wait for it.
        coordinator->RetryDelay = std::chrono::milliseconds(0);
    }
    std::int64_t Coins() { return Await(player->Ledger->LoadAsync()).CoinBalance; }
    // Saves the result of a run. Returns its settlement id.
    std::string Settle(std::int64_t coins) {
        // The counter goes on across players, so no settlement id is used twice in a test.
        const auto id = "truck0.settlement." + std::to_string(++runs);
        // Forgets the ad of the former run. Otherwise WaitForAd would take it for a new one.
        network.Latest = nullptr;
        // If one of the two revisions is outdated, the ledger saves nothing and returns the current revisions.
        for (bool saved = false; !saved;) {
            // After NewPlayer, the first pass usually meets outdated revisions and only learns the
            // current ones; the second pass then saves the run.
            const auto commit =
                Await(player->Ledger->ApplySettlementAsync(id, progressRevision, ledgerRevision, "truck0", 1, coins));
            progressRevision = commit.Progress.ProgressRevision;
            ledgerRevision = commit.Ledger.LedgerRevision;
            saved = commit.Status == Ledger::SaveCommitStatus::Applied;
        }
        return id;
    }
    Platform::Task<> BeforeSettlement(const std::string& id) { return coordinator->BeforeSettlementAsync(id, {}); }
    Platform::Task<bool> RequestReward(const std::string& id) {
        return coordinator->RequestRewardedAsync(
            "truck0", id, [this](const auto& wallet) { shown = wallet.CoinBalance; });
    }
    // Waits until the game loads an ad or the task ends. Returns whether the game has loaded an ad.
    template <class T>
    bool WaitForAd(const Platform::Task<T>& task) {
        // A task that ends without an ad also ends the wait, and the result is then false. Latest
        // must be null before the task starts, or an old ad would count.
        PumpUntil([&] { return task.IsDone() || network.Latest; });
        return network.Latest != nullptr;
    }
    void Say(std::initializer_list<Notice> notices) {
        for (const auto notice : notices) network.Say(notice);
    }

    AdNetwork network;
    std::shared_ptr<FailingDisk> disk;
    std::shared_ptr<PlayerServices> player;
    std::shared_ptr<PostGameAdsCoordinator> coordinator;
    std::int64_t shown = -1;  // the coin balance after the last paid reward
    int runs = 0;
    std::int64_t progressRevision = 0, ledgerRevision = 0;
};

using enum Notice;

TEST_F(PostGameAdsTests, ARewardedAdPaysHalfOfTheRunsCoinsOnce) {
    // The half is rounded down: 101 / 2 = 50, so the balance becomes 101 + 50 = 151. The second
    // Rewarded notice below must not add another 50.
    const auto run = Settle(101);
    const auto reward = RequestReward(run);
    ASSERT_TRUE(WaitForAd(reward));
    EXPECT_FALSE(Await(RequestReward(run))) << "one ad at a time";
    Say({Loaded, Displayed, Rewarded, Rewarded});
    // The coins are saved as soon as the reward is earned, but the callback that sets shown waits
    // until the ad is closed.
    PumpUntil([&] { return Coins() == 151; });
    EXPECT_EQ(shown, -1) << "the ad still covers the screen";
    Say({Closed});
    EXPECT_TRUE(Await(reward));
    EXPECT_EQ(shown, 151);
}

TEST_F(PostGameAdsTests, ALateRewardIsPaidEvenAfterADiskFailure) {
    const auto reward = RequestReward(Settle(100));
    ASSERT_TRUE(WaitForAd(reward));
    Say({Loaded, Displayed, Closed});
    // The ad was closed before any reward, so the request itself ends with false. The reward that
    // follows has to be paid all the same.
    EXPECT_FALSE(Await(reward));
    disk->Works = false;
    Say({Rewarded});
    // The condition is never true, so this just runs the main queue for 20 milliseconds, in which
    // saving the reward can only fail.
    PumpUntil([] { return false; }, std::chrono::milliseconds(20));
    EXPECT_EQ(shown, -1);
    disk->Works = true;
    EXPECT_TRUE(PumpUntil([&] { return shown == 150; }));
    EXPECT_EQ(Coins(), 150);
}

TEST_F(PostGameAdsTests, AnAdInterruptedByARestartComesAfterTheNextRun) {
    {
        const auto ad = BeforeSettlement(Settle(10));
        ASSERT_TRUE(WaitForAd(ad));
    }
    Restart();
    const auto ad = BeforeSettlement(Settle(10));
    ASSERT_TRUE(WaitForAd(ad)) << "nobody saw the first one, so it is still due";
    Say({Loaded, Displayed, Closed});
    Await(ad);
    // The last ad was seen, so this run is not due for another one and the wait has to end without
    // any notice.
    Await(BeforeSettlement(Settle(10)));
}

TEST_F(PostGameAdsTests, TheLogNamesAFailedAdAndThePlayerCanTryAgain) {
    std::vector<std::string> log;
    Platform::SetLogSink([&](auto, auto, std::string_view message) { log.emplace_back(message); });
    const auto ad = BeforeSettlement(Settle(10));
    ASSERT_TRUE(WaitForAd(ad));
    // A failure before Loaded and a failure after it give different messages. The comparison below
    // covers the whole log, so any further message fails the test.
    Say({Failed});
    Await(ad);
    const auto run = Settle(10);
    const auto reward = RequestReward(run);
    ASSERT_TRUE(WaitForAd(reward));
    Say({Loaded, Failed});
    EXPECT_FALSE(Await(reward));
    EXPECT_EQ(log,
        (std::vector<std::string>{"Interstitial did not start before loading ended or the request was cancelled.",
            "Rewarded ad could not be shown."}));
    // The sink above writes to the local log, which is gone when the fixture's destructor runs, so
    // it must be replaced before the test ends.
    Platform::SetLogSink([](auto...) {});
    // Settle is not called for this second try, so the old ad has to be forgotten by hand.
    network.Latest = nullptr;
    EXPECT_TRUE(WaitForAd(RequestReward(run))) << "a second try for the same run";
}

TEST_F(PostGameAdsTests, NoAdsBelowTheMinimumLevelOrWithoutPermission) {
    NewPlayer(20);
    for (int level = 20; level < 30; ++level) Await(BeforeSettlement(Settle(10)));
    EXPECT_FALSE(network.Latest);
    network.IsAllowed = false;
    const auto run = Settle(10);
    Await(BeforeSettlement(run));
    // Without permission neither kind of ad is created, and the request for a reward ends with
    // false.
    EXPECT_FALSE(Await(RequestReward(run)));
    EXPECT_FALSE(network.Latest);
}

// The ad network sends random events in random order. Each earned reward must be paid, and no wait may last for ever.
TEST_F(PostGameAdsTests, RandomAdEventsLoseNoEarnedReward) {
    // The seed is fixed, and the standard defines the numbers of mt19937. With a plain remainder
    // instead of a distribution, the order of events is the same with each standard library.
    std::mt19937 random(19);
    const auto dice = [&](int sides) { return static_cast<int>(random() % sides); };

    // Predicts the result of an ad from the events that the ad network sends.
    struct Ad {
        bool Shown = false, Seen = false, Failed = false, Earned = false;
        // Flags are only ever switched on. After Loaded, Displayed, Failed, Rewarded the ad was
        // seen, but the failure came first, so no reward is earned. After Loaded, Rewarded, Failed
        // the reward stands, because a failure no longer counts once it is earned.
        void Add(Notice notice) {
            if (notice == Loaded) Shown |= !Failed;
            if (notice == Notice::Failed) Failed |= !Earned;
            if (notice == Displayed) Seen |= Shown && !Failed;
            if (notice == Rewarded) Earned |= Shown && !Failed;
        }
    };
    int adsPlayed = 0;
    // Sends random events from the ad network while `task` shows an ad, and after that. Returns whether these events
    // must count as a displayed ad and as an earned reward.
    const auto play = [&](const auto& task) {
        ++adsPlayed;
        Ad ad;
        const auto sendRandomEvent = [&] {
            // A destroyed ad gets no notices, so the prediction must not count them either.
            if (!network.ads.contains(network.Latest)) return;
            // Until the ad has loaded, half of the throws send Loaded without a choice. Otherwise
            // many ads would end before anything interesting happens.
            const auto notice = ad.Shown || dice(2) ? static_cast<Notice>(dice(5)) : Loaded;
            ad.Add(notice);
            network.Say(notice);
        };
        for (int notices = dice(8); notices > 0; --notices) {
            sendRandomEvent();
            // Running the queue only sometimes lets notices arrive both in a burst and with the
            // game's own work in between.
            if (dice(2)) Platform::MainQueue::Drain();
            if (dice(8) == 0) network.PassTime();
        }
        EXPECT_TRUE(PumpUntil([&] {
            network.PassTime();
            return task.IsDone();
        }));
        // These notices come after the task has ended but still change the prediction, so a late
        // reward counts as earned.
        for (int late = dice(3); late > 0; --late) sendRandomEvent();
        return ad;
    };

    int paid = 0, seen = 0;
    while (adsPlayed < 10'000) {
        NewPlayer();
        std::int64_t coins = 0;
        int counted = 0;
        bool isFirst = true;
        for (int round = 0; round < 20; ++round) {
            // At least 2 coins, so that half of them is at least 1 and each reward changes the
            // balance.
            const std::int64_t earned = 2 + dice(300);
            const auto run = Settle(earned);
            coins += earned;
            ++counted;
            const auto before = BeforeSettlement(run);
            // A new player's first run is due for an interstitial, later ones after three runs
            // without a seen ad or an earned reward. If an ad is seen after run 1, runs 2 and 3
            // count 1 and 2, and run 4 is due. An ad that nobody saw leaves the count alone, so
            // the next run is due again.
            ASSERT_EQ(WaitForAd(before), counted >= (isFirst ? 1 : 3)) << "order " << adsPlayed;
            if (network.Latest && play(before).Seen) {
                counted = 0;
                isFirst = false;
                ++seen;
            }

            network.Latest = nullptr;
            const auto reward = RequestReward(run);
            ASSERT_TRUE(WaitForAd(reward));
            if (play(reward).Earned) {
                coins += earned / 2;
                counted = 0;
                isFirst = false;
                ++paid;
                // Waits for the callback and not for the task, because a late reward is paid after
                // the task has ended.
                ASSERT_TRUE(PumpUntil([&] { return shown == coins; })) << shown << " instead of " << coins;
            }
        }
        // Also finds coins that were paid twice or without being earned.
        ASSERT_EQ(Coins(), coins);
    }
    // Makes sure that the random events really led to many paid and seen ads, and that the checks
    // above were not passed over.
    EXPECT_GT(paid, 1000);
    EXPECT_GT(seen, 500);
}

}  // namespace
}  // namespace Pelmora::Bootstrap
