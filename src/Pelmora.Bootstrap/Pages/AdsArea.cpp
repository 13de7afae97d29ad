#include "Pelmora.Bootstrap/Pages/AdsArea.h"

#include "Pelmora.Bootstrap/Pages/WalletArea.h"

namespace Pelmora::Bootstrap {

AdsArea::AdsArea(std::shared_ptr<PagesContext> context) : PageArea(std::move(context)), ads(pages->Player->Ads) {
    if (ads) ads->Permission->RefreshIfStale();
}

void AdsArea::Tick() {
    if (!ads) return;
    ads->Banner->Tick();
    const auto gates = pages->Gates();
    if (ads->PostGame->PaidRevision() > pages->Wallet.LedgerRevision && gates.HostReady && !gates.IsBusy() &&
        !gates.WalletUnknown)
        pages->StartOperation([this] { return pages->Area<WalletArea>().RefreshAsync(); });
}

void AdsArea::Equip(Presentation::TruckScreenHooks& hooks) {
    if (!ads) return;
    hooks.PauseBanner = ads->Banner.get();
    hooks.BeforeSettlementAdAsync = [ads = ads](std::string settlementId, Platform::CancellationToken token) {
        return ads->PostGame->BeforeSettlementAsync(std::move(settlementId), std::move(token));
    };
    hooks.PlaySettlementRewardedAsync = [ads = ads, truckId = pages->Profile.CurrentTruckId](
                                            std::string settlementId, auto paid) {
        return ads->PostGame->RequestRewardedAsync(truckId, std::move(settlementId), std::move(paid));
    };
    hooks.SettlementRewardPolicy = PostGameAdsCoordinator::RewardPolicy;
}

}  // namespace Pelmora::Bootstrap
