#include "Pelmora.Bootstrap/Ads/FleetCards.h"

#include <algorithm>
#include <vector>

#include "Platform.Base/Log.h"

#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Bootstrap/Services/ServiceScreens.h"

namespace Pelmora::Bootstrap {

using Platform::Task;

namespace {

// How long the player looks at it before it can be closed.
constexpr std::int64_t RewardedMilliseconds = 5000, InterstitialMilliseconds = 2000;

// A truck that cannot be driven yet is no news.
bool LacksTruck(const Ledger::LedgerSnapshot& player, std::string_view truckId) {
    return Fleet::Require(truckId).CreateScreen && !player.OwnsTruck(truckId);
}

bool LacksDecoration(const Ledger::LedgerSnapshot& player) {
    return std::ranges::any_of(player.OwnedTruckIds, [&](const auto& truckId) {
        const auto& owned = player.PurchasedItemIdsForTruck(truckId);
        return std::ranges::any_of(Fleet::Require(truckId).Content.Catalog->ItemIds(),
            [&](const auto& item) { return item.starts_with('d') && std::ranges::find(owned, item) == owned.end(); });
    });
}

}  // namespace

// Tells its listener what the network decided, and what the player does.
class FleetCards::Ad final : public IFullscreenAd {
public:
    Ad(std::shared_ptr<FleetCards> cards, std::int64_t countdown) : state(std::make_shared<State>()) {
        state->Cards = std::move(cards);
        state->Countdown = countdown;
    }
    ~Ad() override { Hide(); }

    void Load(Listener listener) override {
        state->Listener = std::move(listener);
        Platform::Forget(LoadAsync(state), "ad");
    }
    void Show() override { Platform::Forget(ShowAsync(state), "ad"); }
    void Hide() override { state->OnScreen.Cancel(); }

private:
    struct State {
        std::shared_ptr<FleetCards> Cards;
        std::int64_t Countdown = 0;
        Listener Listener;
        Platform::AdNetwork::Showing Course;
        std::string Card;
        Platform::CancellationSource OnScreen;
    };

    static Task<> LoadAsync(std::shared_ptr<State> ad) {
        try {
            ad->Course = co_await ad->Cards->network.LoadAsync();
            ad->Card = co_await ChooseAsync(ad->Cards);
        } catch (...) {
            Platform::LogFailure("ad", std::current_exception());
            co_return ad->Listener.Failed();
        }
        ad->Listener.Loaded();
    }
    static Task<> ShowAsync(std::shared_ptr<State> ad) {
        const auto& course = ad->Course;
        if (!course.IsDisplayed) co_return ad->Listener.Failed();
        const bool isLate = course.RewardDelayMilliseconds > 0;
        const auto watched = [ad, pays = course.IsRewarded && !isLate] {
            if (pays) ad->Listener.Rewarded();
        };
        const ServiceScreens::Card card{ad->Card, ad->Countdown, ad->Listener.Displayed, watched};
        co_await ServiceScreens::Current()->ShowCardAsync(card, ad->OnScreen.Token());
        if (course.Closes) ad->Listener.Closed();
        if (!course.IsRewarded || !isLate) co_return;
        co_await Platform::MainQueue::Delay(std::chrono::milliseconds(course.RewardDelayMilliseconds));
        ad->Listener.Rewarded();
    }

    const std::shared_ptr<State> state;
};

std::unique_ptr<IFullscreenAd> FleetCards::CreateAd(AdFormat format) {
    return std::make_unique<Ad>(
        shared_from_this(), format == AdFormat::Rewarded ? RewardedMilliseconds : InterstitialMilliseconds);
}

Task<std::string> FleetCards::NextAsync(std::shared_ptr<FleetCards> self) {
    co_await self->network.LoadAsync();
    co_return co_await ChooseAsync(self);
}

Task<std::string> FleetCards::ChooseAsync(std::shared_ptr<FleetCards> self) {
    const auto player = co_await self->ledger->LoadAsync();
    const auto places = (co_await self->ledger->LoadTravelAsync()).State;
    const std::pair<std::string, bool> cards[] = {
        {"ice-cream-summer", LacksTruck(player, "truck1")},
        {"country-fields", !places->IsLocationUnlocked(0)},
        {"shop-decorations", LacksDecoration(player)},
        {"burger-picnic", LacksTruck(player, "truck2")},
        {"woodland", !places->IsLocationUnlocked(1)},
        {"ramen-night", false},
    };
    std::vector<std::string> all, news;
    for (const auto& [card, isNew] : cards) {
        all.push_back(card);
        if (isNew) news.push_back(card);
    }
    const auto& shown = news.empty() ? all : news;
    co_return shown[self->shown++ % shown.size()];
}

}  // namespace Pelmora::Bootstrap
