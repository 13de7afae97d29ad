/*
 * Draws the home page from back to front and returns the id of the button that was pressed. The
 * title's place is worked out first, and its sideways shift then moves the stars and the column of
 * large buttons along with it. One lambda draws buttons of both sizes and keeps a separate running
 * position for each, so the order of the calls decides the order on the page.
 */
#include "Pelmora.Presentation/Home/TruckHomeView.h"

#include "Pelmora.Presentation/Pages/PlayerWalletView.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"

namespace Pelmora::Presentation {

namespace {

using LocalizedTextRendering::Resolve;

constexpr Rect Title{2464, 900, 1197, 279};
constexpr float Margin = 30;  // free space to the right of the title
constexpr LabelStyle ButtonLabel{.Size = 80, .Font = LabelFont::SemiBold};

// Moves `position` only as far as necessary to fit `size` between `from` and `to`.
float Inside(float position, float size, float from, float to) {
    // `from` wins if the space is too small. With position 2464, size 1197, from 0 and to 3000,
    // min gives 1803 and max keeps it.
    return std::max(from, std::min(position, to - size));
}

Rect TitleRect(const Canvas& page) {
    // The corner area limits the title sideways, the safe area limits it up and down.
    const Rect safe = page.Unmap(page.SafeArea()), corner = page.Unmap(page.CornerArea());
    return {Inside(Title.X, Title.Width, corner.X, corner.XMax() - Margin),
        Inside(Title.Y, Title.Height, safe.Y, safe.YMax()), Title.Width, Title.Height};
}

}  // namespace

std::string_view TruckHomeView::Draw(
    const Canvas& page, const TruckHomeArtwork& artwork, const TruckHomeSnapshot& home) {
    page.Fill("home.background", artwork.BackgroundColor);
    {
        // The scope ends before the title, so only the background is squeezed.
        const Gui::TransformScope squeezed(page.Squeeze());
        page.Art(artwork.BackgroundPath, {0, 0, Canvas::DesignSize.X, Canvas::DesignSize.Y});
    }
    const Rect title = TitleRect(page);
    page.Art(artwork.TitlePath, title);
    // 0 while the title fits at its design position.
    const float moved = title.X - Title.X;
    for (int star = 0; star < 5; ++star)
        page.Art(star < home.Stars ? "Shared/UI/star-yellow" : "Shared/UI/star-grey",
            {2738.f + 132 * star + moved, 720, 119, 118});

    std::string_view pressed;
    const Rect view = page.Unmap(page.Viewport());
    Rect large{2700 + moved, 1250, 725, 187}, small{view.X + 70, view.Y + 25, 200, 200};
    int largeButtons = 0;
    const auto draw = [&](const HomeButton& button) {
        Rect& area = button.IsSmall ? small : large;
        page.Art(button.Picture, area);
        if (button.HasNews) page.Art("GlobalPages/DailyRewards/red-dot", area);
        // Counts large buttons only: PLAY is 0, SHOP is 1 and the first large one from the
        // snapshot is 2.
        if (!button.IsSmall)
            page.Label("home.button." + std::to_string(largeButtons++) + ".text",
                {area.X + 0.19f * area.Width, area.Y, 0.76f * area.Width, area.Height}, Resolve(button.Id),
                ButtonLabel);
        // A later press replaces an earlier one. The result points to the button's own id text,
        // which must outlive it.
        if (page.Button(button.Id, area)) pressed = button.Id;
        // The next small button goes to the right of this one, the next large button below it.
        if (button.IsSmall) area.X += 225;
        else area.Y += 200;
    };
    draw({.Id = Play, .Picture = "Shared/UI/btn-play"});
    draw({.Id = Shop, .Picture = "Shared/UI/btn-shop"});
    for (const auto& button : home.Buttons) draw(button);

    PlayerWalletView::Draw(page, home.Coins, home.Gems);
    if (PlayerWalletView::Button(page, TruckWalletCurrency::Coin)) pressed = Exchange;
    return pressed;
}

}  // namespace Pelmora::Presentation
