#include "Pelmora.Presentation/Home/TruckHomeView.h"

#include "Pelmora.Presentation/Pages/PlayerWalletView.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"

namespace Pelmora::Presentation {

namespace {

using LocalizedTextRendering::Resolve;

constexpr Rect Title{2464, 900, 1197, 279};
constexpr float Margin = 30;  // beside it
constexpr LabelStyle ButtonLabel{.Size = 80, .Font = LabelFont::SemiBold};

// Keeps a span inside bounds; where it does not fit, its beginning stays visible.
float Inside(float position, float size, float from, float to) {
    return position < from ? from : std::max(from, std::min(position, to - size));
}

}  // namespace

TruckHomeAction TruckHomeView::Draw(
    const Canvas& page, const TruckHomeArtwork& artwork, const TruckHomeSnapshot& home) {
    page.Fill("home.background", artwork.BackgroundColor);
    {
        const Gui::TransformScope squeezed(page.Squeeze());
        page.Art(artwork.BackgroundPath, {0, 0, Canvas::DesignSize.X, Canvas::DesignSize.Y});
    }
    page.Art(artwork.TitlePath, TitleRect(page));
    const float moved = TitleRect(page).X - Title.X;
    for (int star = 0; star < 5; ++star)
        page.Art(star < home.Stars ? "Shared/UI/star-yellow" : "Shared/UI/star-grey",
            {2738.f + 132 * star + moved, 720, 119, 118});

    auto pressed = TruckHomeAction::None;
    int utilities = 0, buttons = 0;
    const auto utility = [&](std::string_view id, std::string_view art, TruckHomeAction action) {
        const Rect area = UtilityRect(page, utilities++);
        page.Art(art, area);
        if (page.Button(id, area)) pressed = action;
    };
    const auto button = [&](std::string_view key, std::string_view art, TruckHomeAction action) {
        const Rect area = ButtonRect(page, buttons++);
        page.Art(art, area);
        page.Label(std::string(key) + ".text", {area.X + 0.19f * area.Width, area.Y, 0.76f * area.Width, area.Height},
            Resolve(key), ButtonLabel);
        if (page.Button(key, area)) pressed = action;
    };
    utility("home.settings", "Shared/UI/btn-setting", TruckHomeAction::Settings);
    if (home.HasDailyRewards) utility("home.daily", "Shared/UI/btn-achievement", TruckHomeAction::DailyRewards);
    button("home.play", "Shared/UI/btn-play", TruckHomeAction::Play);
    button("home.shop", "Shared/UI/btn-shop", TruckHomeAction::Shop);
    if (home.HasTravel) button("home.travel", "Shared/UI/btn-travel", TruckHomeAction::Travel);
    button("home.trucks", "Shared/UI/btn-trucks", TruckHomeAction::Trucks);

    PlayerWalletView::Draw(page, home.Coins, home.Gems, home.HasExchange);
    if (home.HasExchange && PlayerWalletView::Button(page, TruckWalletCurrency::Coin))
        pressed = TruckHomeAction::Exchange;
    return pressed;
}

Rect TruckHomeView::TitleRect(const Canvas& page) {
    const Rect safe = page.Unmap(page.SafeArea()), corner = page.Unmap(page.CornerArea());
    return {Inside(Title.X, Title.Width, corner.X, corner.XMax() - Margin),
        Inside(Title.Y, Title.Height, safe.Y, safe.YMax()), Title.Width, Title.Height};
}

Rect TruckHomeView::ButtonRect(const Canvas& page, int index) {
    return {2700 + TitleRect(page).X - Title.X, 1250.f + 200 * index, 725, 187};
}

Rect TruckHomeView::UtilityRect(const Canvas& page, int index) {
    const Rect view = page.Unmap(page.Viewport());
    return {view.X + 70 + 225 * index, view.Y + 25, 200, 200};
}

}  // namespace Pelmora::Presentation
