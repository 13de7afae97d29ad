#include "Pelmora.Presentation/Truck/TruckGameplayScreen.h"

#include <random>
#include <utility>

#include "Pelmora.Presentation/Canvas/AssetWarmup.h"
#include "Pelmora.Presentation/Canvas/BackButton.h"
#include "Pelmora.Presentation/Canvas/Curves.h"
#include "Pelmora.Presentation/Pages/GlobalToastView.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"
#include "Pelmora.Presentation/Travel/TravelGameplayPresentation.h"
#include "Platform.Base/Text.h"
#include "Platform.Engine/Phone/Phone.h"

namespace Pelmora::Presentation {

using Core::Domain::RunStatus;
namespace TruckShopPolicy = Core::Application::TruckShopPolicy;
using Platform::Task;

namespace {

std::uint64_t NewSeed() {
    std::random_device dice;
    return std::uniform_int_distribution<std::uint64_t>()(dice);
}

constexpr Rect RetryButton{1548, 1360, 744, 144}, RetryText{1707, 1360, 540, 144};
constexpr LabelStyle Message{.Size = 90, .WordWrap = true}, ButtonText{.Size = 68, .Font = LabelFont::SemiBold};

}  // namespace

TruckGameplayScreen::TruckGameplayScreen(
    const TruckDescription& truck, TruckScreenHooks hooks, IPelmoraSfxPlayer& player)
    : truck(truck), hooks(std::move(hooks)), career(std::make_shared<TruckCareer>(truck.Content.Catalog, this->hooks)),
      sounds(player), shopSounds(player) {
    career->Purchased = [this](std::size_t before, std::size_t now) {
        Sounds().Play(PelmoraSfxCue::MoneySpend);
        shopSounds.Purchased(TruckStars(before), TruckStars(now));
    };
    career->Refused = [this] { Sounds().Play(PelmoraSfxCue::TapForbid); };
    career->Rewarded = [this] { Sounds().Play(PelmoraSfxCue::MoneyEarn); };
}

TruckGameplayScreen::~TruckGameplayScreen() {
    career->Close();
}

Task<> TruckGameplayScreen::OpenAsync(bool inShop) {
    if (inShop) co_return OpenShop();
    co_await StartRun();
}

// Time

void TruckGameplayScreen::OnEnable() {
    if (!Platform::Phone::HasFocus()) Suspend(true);
    if (page == Page::Shop) return shopSounds.Enter();
    // Loads the pictures of the shop now, so that the shop opens without delay after the run.
    AssetWarmup::PrepareTexturesAhead(AssetWarmup::Rehearse([this](DrawObserver observe) {
        const LocalizedTextRendering::Scope texts(*hooks.Localization);
        DrawShop(Canvas::OfScreen(std::move(observe)));
    }));
}

void TruckGameplayScreen::OnDisable() {
    audioPause.SetPaused(false);
}

void TruckGameplayScreen::Suspend(bool value) {
    if (!IsEnabled()) return;
    suspended = value;
    if (value && page == Page::Run && run->Status() != RunStatus::Finished) staysPaused = true;
    UpdatePause();
}

void TruckGameplayScreen::OnQuit() {
    if (run && run->Settlement()) career->Settle(*run->Settlement());
}

void TruckGameplayScreen::OnUpdate(double seconds) {
    time += seconds;
    locationMessage.Tick(
        career->LocationLookup() == TruckCareer::LocationState::Loading, static_cast<std::int64_t>(time * 1000));
    if (closesWhenSaved && !career->IsSaving()) return Leave();
    if (run) UpdateRun(seconds);
    sounds.Tick(time);
    UpdateMusic();
}

void TruckGameplayScreen::UpdateRun(double seconds) {
    if (career->LocationLookup() == TruckCareer::LocationState::Known) unlocks.Bind(career->Travel());
    UpdatePause();
    if (page != Page::Run) return;
    if (run->Status() == RunStatus::Running) {
        const auto before = run->Session().RemainingMilliseconds();
        run->Session().AdvanceBy(clock.Take(seconds));
        sounds.OnRemainingTimeChanged(before, run->Session().RemainingMilliseconds());
        TakeEvents();
        if (run->Status() == RunStatus::Finished) {
            Sounds().StopTimed();  // stops the sounds of cooking
            // Usually the settlement page plays this sound, but this run has no settlement page.
            if (!run->Settlement()) sounds.EnterSettlement(run->Score().Stars, time);
        }
    }
    if (run->Status() != RunStatus::Finished || !run->Settlement()) return;
    using enum TruckCareer::SettlementState;
    if (career->Settlement() == Open) career->Settle(*run->Settlement());
    const bool isSavedAndAdOver = career->Settlement() == Saved && !career->IsAdRunning();
    if (isSavedAndAdOver || career->Settlement() == Unsaved) OpenSettlement();
}

// Pauses the run while something interrupts it, such as a dialog. Otherwise continues it.
void TruckGameplayScreen::UpdatePause() {
    const bool isPaused = suspended || staysPaused || asksToLeave || page != Page::Run || unlocks.IsActive() ||
        career->LocationLookup() != TruckCareer::LocationState::Known || IsBlocked();
    if (run) run->SetPaused(isPaused);
    if (isPaused) clock.Reset();
    audioPause.SetPaused(IsSilent());
}

bool TruckGameplayScreen::IsSilent() const {
    // Looking up the run's location pauses the run only for a moment, so the music continues.
    const bool isLoading = career->LocationLookup() == TruckCareer::LocationState::Loading;
    return suspended || (page == Page::Run && run->Status() == RunStatus::Paused && !isLoading);
}

void TruckGameplayScreen::UpdateMusic() {
    if (!hooks.Music) return;
    if (hooks.MusicEnabled) hooks.Music->SetEnabled(hooks.MusicEnabled());
    hooks.Music->SetPage(truck.Music);
    hooks.Music->SetSuspended(IsSilent());
}

// Change of page

// Starts the next run and looks up the truck's location. The task ends when the lookup has succeeded or failed.
Task<> TruckGameplayScreen::StartRun() {
    const auto& items = career->Wallet().PurchasedItemIds;
    const auto name = Platform::NewGuid();
    run = hooks.CreateRun ? hooks.CreateRun(career->Progress(), items)
                          : truck.CreateRun(career->Progress(), name, NewSeed(), items);
    ShowRun(items);
    footer.Level = std::to_string(career->Progress().TruckLevel);
    page = Page::Run;
    staysPaused = suspended;  // if the window has no focus now, the player must continue the run by hand
    asksToLeave = false;
    clock.Reset();
    trash.Reset();
    starsEarnedAt.fill(-1);
    sounds.Reset(run->Score().Stars);
    auto locationLookup = career->BeginRun(name);
    UpdatePause();
    TakeEvents();
    return locationLookup;
}

void TruckGameplayScreen::OpenSettlement() {
    page = Page::Settlement;
    settledAt = time;
    // Plays the jingle only if the result has been saved.
    if (career->Settlement() == TruckCareer::SettlementState::Saved)
        sounds.EnterSettlement(run->Score().Stars, settledAt);
}

void TruckGameplayScreen::OpenShop() {
    page = Page::Shop;
    sounds.LeaveSettlement();
    if (IsEnabled()) shopSounds.Enter();
    shop.Open(TruckStars(career->Wallet().PurchasedItemIds.size()));
    shelfWalletRevision = -1;  // DrawShop() fills the shelf again: a new level may have unlocked items
}

void TruckGameplayScreen::Leave() {
    // If LeaveForHome() fails, the screen must not try again in every frame, but wait for the player's next press.
    closesWhenSaved = false;
    SetEnabled(false);
    try {
        hooks.LeaveForHome();
    } catch (...) {
        SetEnabled(true);
        throw;
    }
}

// The run

bool TruckGameplayScreen::IsPlaying() const {
    return page == Page::Run && run->Status() == RunStatus::Running;
}

bool TruckGameplayScreen::Send(std::string kind, std::string targetId) {
    isDishGone = false;
    const auto result = run->Session().Command(std::move(kind), std::move(targetId));
    if (!result.IsAccepted()) Sounds().Play(PelmoraSfxCue::TapForbid);
    TakeEvents();
    return result.IsAccepted();
}

void TruckGameplayScreen::TakeEvents() {
    for (const auto& event : run->DrainEvents()) {
        const bool isLost = event.Kind.ends_with(".unmatched") || event.Kind.ends_with(".discarded");
        if (isLost) trash.Show(time);
        isDishGone |= isLost || event.Kind.ends_with(".delivered");
        sounds.OnRunEvent(event.Kind, event.Data);
        OnRunEvent(event);
    }
    const int stars = run->Score().Stars;
    sounds.OnGameplayStarRatingChanged(stars);
    for (int star = 0; star < 3; ++star) {
        if (star >= stars) starsEarnedAt[star] = -1;
        else if (starsEarnedAt[star] < 0) starsEarnedAt[star] = run->NowMilliseconds();
    }
}

void TruckGameplayScreen::PlayFor(PelmoraSfxCue cue, std::int64_t milliseconds) {
    Sounds().PlayTimed(cue, static_cast<float>(milliseconds) / 1000);
}

// Drawing

void TruckGameplayScreen::Observe(DrawObserver newObserver) {
    observer = std::move(newObserver);
    canvas.reset();
}

// Returns the screen's canvas. It is created anew only if the window or `observer` has changed.
const Canvas& TruckGameplayScreen::ScreenCanvas() {
    if (!canvas || canvas->Viewport() != Platform::Phone::Screen() ||
        canvas->SafeArea() != Platform::Phone::SafeArea()) {
        canvas = Canvas::OfScreen(observer, [this] { Sounds().Play(PelmoraSfxCue::TapUi); });
        silentCanvas = Canvas::OfScreen(observer);
    }
    return *canvas;
}

void TruckGameplayScreen::OnGui() {
    const LocalizedTextRendering::Scope texts(*hooks.Localization);
    const Gui::EnabledScope unlessCovered(!IsBlocked());
    const Canvas& screen = ScreenCanvas();
    const bool isChangePending = closesWhenSaved || (page != Page::Run && IsWorking());
    // Without this call, all buttons of the next page would ignore presses for 0.5 seconds.
    if (isChangePending) Gui::Await();
    const bool isPaused = page == Page::Run && staysPaused && !asksToLeave && !unlocks.IsActive();
    pauseOpening.SetIdentity(isPaused ? "pause" : "");
    returnOpening.SetIdentity(asksToLeave ? "return" : "");

    using Layer = void (TruckGameplayScreen::*)(const Canvas&);
    std::array<Layer, 6> layers;  // from back to front
    std::size_t count = 0;
    const auto add = [&](Layer layer) { layers[count++] = layer; };
    if (page == Page::Shop) {
        add(&TruckGameplayScreen::DrawShop);
    } else if (career->LocationLookup() == TruckCareer::LocationState::Failed) {
        add(&TruckGameplayScreen::DrawLocationFailure);
    } else {
        add(&TruckGameplayScreen::DrawScene);
        // The pause dialog is drawn behind the footer, because the footer's buttons work during a pause.
        if (isPaused) add(&TruckGameplayScreen::DrawPause);
        add(&TruckGameplayScreen::DrawFooter);
        if (page == Page::Settlement) add(&TruckGameplayScreen::DrawSettlement);
        if (asksToLeave) add(&TruckGameplayScreen::DrawReturn);
        if (unlocks.IsActive()) add(&TruckGameplayScreen::DrawUnlock);
    }
    // Paints the layers from back to front, but passes a press from front to back, so that the top layer gets it first.
    for (std::size_t index = 0; index < count; ++index)
        (this->*layers[Gui::IsRepaint() ? index : count - 1 - index])(screen);
}

void TruckGameplayScreen::DrawScene(const Canvas& screen) {
    const Gui::EnabledScope onlyWhilePlaying(IsPlaying() && !IsAccidentalPress());
    screen.Fill("window", PlayerColors::White);
    Gui::Cover(run->SessionId());  // each run counts as a new page, which ignores presses at first
    {
        const Gui::TransformScope squeezed(screen.Squeeze());
        TravelGameplayPresentation::DrawBackground(screen, Travel());
        DrawKitchen(*silentCanvas);
    }
    if (locationMessage.IsVisible())
        GlobalToastView::DrawPanel(screen, "travel.loading", Text(truck.LoadingText), ToastPlace::AboveBar);
}

void TruckGameplayScreen::DrawLocationFailure(const Canvas& screen) {
    screen.Fill("window", PlayerColors::Page);
    screen.Label("travel.failed", {1020, 980, 1800, 300}, Text("travel.runtime.failed"), Message);
    screen.Art("Truck0/end-dialogue/btn-again", RetryButton);
    screen.Label("travel.retry.text", RetryText, Text("travel.runtime.retry"), ButtonText);
    if (screen.Button("travel.retry", RetryButton)) career->RetryLocation();
    if (BackButton(screen, "travel.back")) closesWhenSaved = true;
}

void TruckGameplayScreen::DrawFooter(const Canvas& screen) {
    const Gui::EnabledScope untilTheEnd(run->Status() != RunStatus::Finished);
    const auto score = run->Score();
    footer.Money = std::to_string(score.Coins) + (score.AndHalfACoin ? ".5" : "");
    footer.RemainingMilliseconds = run->Session().RemainingMilliseconds();
    footer.Satisfaction = score.Satisfaction;
    footer.Stars = score.Stars;
    // Stars grow when the player earns them. The footer ignores the scales of stars that are not earned yet.
    for (int star = 0; star < 3; ++star)
        footer.StarScales[star] = StarPopupScale(run->NowMilliseconds() - starsEarnedAt[star]);
    footer.TrashOpen = trash.IsVisible(time);
    footer.TrashText = Text("gameplay.trash");
    switch (GameplayFooterView::Draw(screen, truck.Pictures, footer)) {
        case GameplayFooterButton::Back: asksToLeave = true; break;
        case GameplayFooterButton::Pause:
            // Ignores the second press of a double click, which would undo the first one.
            if (!Gui::IsSecondPress()) staysPaused = !staysPaused;
            break;
        case GameplayFooterButton::Trash:
            if (IsPlaying()) Discard();
            break;
        case GameplayFooterButton::None: return;
    }
    UpdatePause();
}

void TruckGameplayScreen::DrawPause(const Canvas& screen) {
    if (!GameplayModalView::DrawPause(screen, pauseOpening, Text("gameplay.resume"), hooks.PauseBanner)) return;
    staysPaused = false;
    UpdatePause();
}

void TruckGameplayScreen::DrawReturn(const Canvas& screen) {
    const std::string exit = hooks.IsPreview ? "gameplay.preview.exit" : "gameplay.exit";
    const auto choice = GameplayModalView::DrawReturn(screen, returnOpening, Text(exit + "-confirmation"), Text(exit));
    if (choice == GameplayReturnChoice::None) return;
    closesWhenSaved = choice == GameplayReturnChoice::Leave;
    asksToLeave = closesWhenSaved;  // if true, the run stays paused until the screen closes
    UpdatePause();
}

void TruckGameplayScreen::DrawUnlock(const Canvas& screen) {
    if (!unlockView.Draw(screen, unlocks)) return;
    unlocks.Close();
    UpdatePause();
}

void TruckGameplayScreen::DrawSettlement(const Canvas& screen) {
    const Gui::EnabledScope untilRewarded(!career->IsRewardRunning());
    const auto earned = run->Settlement().value();
    const SettlementViewModel model{.SessionId = run->SessionId(),
        .Stars = earned.Stars,
        .OrderIncomeCoins = earned.OrderIncomeCoins,
        .CollectedTipCoins = earned.CollectedTipCoins,
        .StarRewardCoins = earned.StarRewardCoins,
        .TotalCoins = earned.TotalCoins,
        .RewardedCoins = hooks.SettlementReward ? hooks.SettlementReward(earned.TotalCoins) : std::nullopt,
        .RewardedClaimed = career->IsRewarded(),
        .TruckIconResourcePath = truck.SettlementIconPath,
        .PersistenceFailed = career->Settlement() != TruckCareer::SettlementState::Saved};
    const auto elapsed = static_cast<std::int64_t>((time - settledAt) * 1000);
    switch (SettlementView::Draw(screen, model, elapsed)) {
        case SettlementAction::None: break;
        case SettlementAction::Back:
            // Leaving now would lose the earnings, so the player must confirm it.
            if (model.PersistenceFailed) asksToLeave = true;
            else closesWhenSaved = true;
            break;
        case SettlementAction::Shop: OpenShop(); break;
        case SettlementAction::Next: Platform::Forget(StartRun(), "run"); break;
        case SettlementAction::ClaimRewarded: career->RequestReward(); break;
        case SettlementAction::RetryPersistence:
            career->Settle(earned);
            page = Page::Run;  // shows the finished run while the game tries to save again
            break;
    }
}

void TruckGameplayScreen::DrawShop(const Canvas& screen) {
    const auto& wallet = career->Wallet();
    if (shelfWalletRevision != wallet.Revision) FillShelf();
    const auto action = shop.Draw(screen, shelf);
    if (const auto& thanked = shop.ThankedItemId(); !thanked.empty()) shopSounds.SellerThankVisible(thanked);
    if (action.Kind == ShopAction::Back) closesWhenSaved = true;
    if (action.Kind == ShopAction::Purchase) career->Purchase(action.ItemId);
    if (action.Kind == ShopAction::Exchange) hooks.OpenExchange();
}

void TruckGameplayScreen::FillShelf() {
    const auto& wallet = career->Wallet();
    shelf.Items.clear();
    for (const auto& itemId : Catalog().ItemIds()) {
        const auto& terms = Catalog().RequirePurchase(itemId);
        shelf.Items.push_back(
            {terms, TruckShopPolicy::GetItemState(terms, career->Progress().TruckLevel, wallet.PurchasedItemIds),
                Catalog().DescriptionKey(itemId)});
    }
    shelf.ProductResourceRoot = truck.Pictures + "/shop/";
    shelf.CoinBalance = wallet.CoinBalance;
    shelf.GemBalance = wallet.GemBalance;
    shelf.StarRating = TruckStars(wallet.PurchasedItemIds.size());
    shelf.HasExchange = hooks.OpenExchange != nullptr;
    shelfWalletRevision = wallet.Revision;
}

int TruckGameplayScreen::TruckStars(std::size_t purchasedItems) const {
    return static_cast<int>(
        TruckShopPolicy::GetTruckStarRating(static_cast<std::int64_t>(purchasedItems), Catalog().ItemCount()));
}

}  // namespace Pelmora::Presentation
