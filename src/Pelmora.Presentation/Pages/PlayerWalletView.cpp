/*
 * Places the two balances and draws them or makes them pressable. Area serves both Draw and
 * Button, so the pressable area always matches the picture.
 */
#include "Pelmora.Presentation/Pages/PlayerWalletView.h"

#include <string>

namespace Pelmora::Presentation {

namespace {

constexpr Vec2 BoxSize{434, 140};
constexpr LabelStyle Balance{.Size = 64};

void DrawBox(const Canvas& page, std::string_view art, std::string_view id, const Rect& box, std::int64_t balance) {
    page.Art(art, box);
    // The number must fit between the coin and the plus sign of the picture.
    page.Label(id, {box.X + 126, box.Y, 226, box.Height}, std::to_string(balance), Balance);
}

}  // namespace

Rect PlayerWalletView::Area(const Canvas& page, TruckWalletCurrency currency) {
    const Rect corner = page.Unmap(page.CornerArea());
    // Measured from the right edge, gems first. If the corner area ends at 3840, the gems start at
    // 3272 and the coins at 3272 - 78 - 434 = 2760.
    const float gems = corner.XMax() - 134 - BoxSize.X;
    const float left = currency == TruckWalletCurrency::Gem ? gems : gems - 78 - BoxSize.X;
    return {left, corner.Y + 62, BoxSize.X, BoxSize.Y};
}

void PlayerWalletView::Draw(const Canvas& page, std::int64_t coins, std::int64_t gems, bool hasExchange) {
    // Records the call itself with the corner area, before the records of the pictures and
    // numbers.
    GameplayDrawObservation::Emit(page.Observer(), "module-call", "wallet", page.CornerArea(), "PlayerWalletView");
    DrawBox(page, hasExchange ? "Shared/UI/coin-number" : "Shared/UI/coin-number-plain", "wallet.coin.value",
        Area(page, TruckWalletCurrency::Coin), coins);
    DrawBox(page, "Shared/UI/gem-number", "wallet.gem.value", Area(page, TruckWalletCurrency::Gem), gems);
}

bool PlayerWalletView::Button(const Canvas& page, TruckWalletCurrency currency, bool enabled) {
    // TruckHomeView::Exchange has the same text as the coin id, so the two must change together.
    return page.Button(
        currency == TruckWalletCurrency::Coin ? "wallet.coin" : "wallet.gem", Area(page, currency), enabled);
}

}  // namespace Pelmora::Presentation
