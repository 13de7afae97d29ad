#include "Pelmora.Bootstrap/Ads/FleetCards.h"

#include <algorithm>
#include <vector>

#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Bootstrap/Services/ServiceScreens.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Bootstrap {

using Platform::Task;

namespace {

// How long a full-screen ad is shown before the player can close it.
constexpr std::int64_t RewardedMilliseconds = 5000, InterstitialMilliseconds = 2000;

// Whether to advertise a truck: it is playable, and the player does not own it yet.
bool LacksTruck(const Ledger::LedgerSnapshot& player, std::string_view truckId) {
    return Fleet::Require(truckId).CreateScreen && !player.OwnsTruck(truckId);
}

bool LacksDecoration(const Ledger::LedgerSnapshot& player) {
    return std::ranges::any_of(player.OwnedTruckIds, [&](const auto& truckId) {
        const auto& owned = player.PurchasedItemIdsForTruck(truckId);
        // The ids of decorations begin with "d".
        return std::ranges::any_of(Fleet::Require(truckId).Content.Catalog->ItemIds(),
            [&](const auto& item) { return item.starts_with('d') && std::ranges::find(owned, item) == owned.end(); });
    });
}

}  // namespace

// A full-screen ad that shows a truck, location or decoration. While the ad loads, the ad network tells the game
// whether the player will get a reward.
class FleetCards::Ad final : public IFullscreenAd {
public:
    Ad(std::shared_ptr<FleetCards> cards, std::string unit, std::int64_t countdown) : state(std::make_shared<State>()) {
        state->Cards = std::move(cards);
        state->Unit = std::move(unit);
        state->Countdown = countdown;
    }
    ~Ad() override { Hide(); }

    void Load(Listener listener) override {
        state->Listener = std::move(listener);
        Platform::Forget(state->LoadAsync(), "ad");
    }
    void Show() override { Platform::Forget(state->ShowAsync(), "ad"); }
    void Hide() override { state->OnScreen.Cancel(); }

private:
    // The data of an ad. It outlives the ad, because the reward may come later.
    struct State : std::enable_shared_from_this<State> {
        std::shared_ptr<FleetCards> Cards;
        std::string Unit;
        std::int64_t Countdown = 0;
        Listener Listener;
        Platform::AdNetwork::Showing Plan;
        std::string Card;
        Platform::CancellationSource OnScreen;

        Task<> LoadAsync() {
            try {
                Plan = co_await Cards->network.LoadAsync(Unit);
                Card = co_await Cards->ChooseAsync();
            } catch (...) {
                Platform::LogFailure("ad", std::current_exception());
                co_return Listener.Failed();
            }
            Listener.Loaded();
        }
        Task<> ShowAsync() {
            if (!Plan.IsDisplayed) co_return Listener.Failed();
            const bool paysLater = Plan.IsRewarded && Plan.RewardDelayMilliseconds > 0;
            const bool paysAtOnce = Plan.IsRewarded && !paysLater;
            const auto watched = [this, paysAtOnce] {
                if (paysAtOnce) Listener.Rewarded();
            };
            const ServiceScreens::Card card{Card, Countdown, Listener.Displayed, watched};
            co_await ServiceScreens::Current()->ShowCardAsync(card, OnScreen.Token());
            if (Plan.Closes) Listener.Closed();
            if (!paysLater) co_return;
            co_await Platform::MainQueue::Delay(std::chrono::milliseconds(Plan.RewardDelayMilliseconds));
            Listener.Rewarded();
        }
    };

    const std::shared_ptr<State> state;
};

std::unique_ptr<IFullscreenAd> FleetCards::CreateAd(AdFormat format) {
    const auto& units = network.Units;
    if (format == AdFormat::Rewarded)
        return std::make_unique<Ad>(shared_from_this(), units.Rewarded, RewardedMilliseconds);
    return std::make_unique<Ad>(shared_from_this(), units.Interstitial, InterstitialMilliseconds);
}

std::string FleetCards::CardOf(const Core::Domain::TravelLocationDefinition& location) {
    auto name = Platform::ToLowerAscii(location.FallbackDisplayName);
    std::ranges::replace(name, ' ', '-');
    return name;
}

Task<std::string> FleetCards::NextAsync() {
    co_await network.LoadAsync(network.Units.PauseBanner);
    co_return co_await ChooseAsync();
}

Task<std::string> FleetCards::ChooseAsync() {
    const auto player = co_await ledger->LoadAsync();
    const auto travel = (co_await ledger->LoadTravelAsync()).State;
    // The name of each ad, and whether it shows a truck, location or decorations that the player does not have yet.
    std::vector<std::pair<std::string, bool>> cards;
    for (const auto& [card, truckId] : Cards)
        cards.emplace_back(card, truckId.empty() ? LacksDecoration(player) : LacksTruck(player, truckId));
    for (const auto& location : travel->Catalog()->Locations())
        cards.emplace_back(CardOf(location), !travel->IsLocationUnlocked(location.LocationIndex));
    std::vector<std::string> all, lacking;
    for (const auto& [card, isLacking] : cards) {
        all.push_back(card);
        if (isLacking) lacking.push_back(card);
    }
    const auto& choice = lacking.empty() ? all : lacking;
    co_return choice[shown++ % choice.size()];
}

}  // namespace Pelmora::Bootstrap
