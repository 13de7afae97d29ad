/*
 * Draws a customer's order bubble with its patience circle, and works out where ordered items and
 * the customers' canvas go. DrawBubble paints the frame and the circle, then returns a
 * GameplayOrderBubble, which the caller asks for the item areas. The circle textures are computed
 * from PieColor and kept in `pies`, so each percentage is built once per view.
 */
#include "Pelmora.Presentation/Gameplay/GameplayCustomerView.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "Pelmora.Presentation/Travel/TravelGameplayPresentation.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Presentation {

namespace {

constexpr int PieSize = 64;
constexpr int GuestCount = 12;

std::shared_ptr<Platform::Texture> MakePie(int percentLeft) {
    std::vector<std::uint8_t> pixels;
    pixels.reserve(PieSize * PieSize * 4);
    const float half = PieSize / 2.f;
    for (int row = 0; row < PieSize; ++row) {
        for (int column = 0; column < PieSize; ++column) {
            // Samples the centre of each pixel, scaled so that the square runs from -1 to 1:
            // column 0 gives (0.5 - 32) / 32 = -0.984.
            const Color color =
                GameplayCustomerView::PieColor(percentLeft, (column + 0.5f - half) / half, (row + 0.5f - half) / half);
            for (const float part : {color.R, color.G, color.B, color.A})
                pixels.push_back(static_cast<std::uint8_t>(std::lround(part * 255)));
        }
    }
    return Platform::Texture::FromPixels(
        "patience " + std::to_string(percentLeft), PieSize, PieSize, std::move(pixels));
}

}  // namespace

Rect GameplayOrderBubble::Item(int index, Vec2 size, bool delivered) const {
    // Positions exist only for one or two items, so another item count throws even if the index is
    // 0.
    if (itemCount < 1 || itemCount > 2 || index < 0 || index >= itemCount)
        throw Platform::ArgumentOutOfRangeException("index");
    const float x = area.X + (itemCount == 1 ? area.Width / 2 : index == 0 ? 160 : 325);
    const float y = area.Center().Y - 24;
    // The tick has a fixed size, so `size` counts only for items that are not delivered yet.
    if (delivered) return {x - 42, y - 42.5f, 84, 85};
    return {x - size.X / 2, y - size.Y / 2, size.X, size.Y};
}

Canvas GameplayCustomerView::CustomerCanvas(const Canvas& screen) {
    constexpr float AboveBubbles = 445;
    // The line at 445 lies 15 units above the bubbles, which start at 460. If the safe area starts
    // 30 pixels below that line, the canvas moves down by 30; if it starts above, nothing moves.
    const float hiddenPixels = screen.SafeArea().Y - screen.Map({0, AboveBubbles, 0, 0}).Y;
    return screen.Moved({0, std::max(0.f, hiddenPixels)});
}

std::string GameplayCustomerView::BodyArt(
    const Core::Domain::TravelRunContext* travel, std::int64_t sequence, int frame) {
    if (travel) return TravelGameplayPresentation::CustomerResource(*travel, sequence, frame);
    // The pictures repeat after 12 customers: sequence 0 uses c2, 9 uses c11 and 10 uses c0.
    return "Truck0/customer/c" + std::to_string((sequence + 2) % GuestCount) + "-" + std::to_string(frame);
}

GameplayOrderBubble GameplayCustomerView::DrawBubble(const Canvas& customers, float x, int itemCount, float patience) {
    const Rect area{x + BodyOffset + 17.5f, 460, 430, 341};
    customers.Art(itemCount > 1 ? "Truck0/customer/bubble-big0" : "Truck0/customer/bubble-small0", area);
    const GameplayOrderBubble bubble(area, itemCount);

    // Rounding and clamping limit the keys to 0 to 100, so `pies` never holds more than 101
    // textures.
    const int percent = std::clamp(static_cast<int>(std::nearbyint(patience * 100)), 0, 100);
    auto& pie = pies[percent];
    if (!pie) pie = MakePie(percent);
    // The pie is smaller than the ring and drawn first, so that the loop picture lies on top of
    // it.
    const Rect ring = bubble.Patience(), inside = ring.Scaled(0.74f);
    Gui::Draw(customers.Map(inside), *pie);
    // The record of the pie has no text and no text style.
    GameplayDrawObservation::Emit(customers.Observer(), "procedural", "patience.wedge", customers.Map(inside), "",
        nullptr, static_cast<float>(percent), {PieSize, PieSize});
    customers.Art("Truck0/customer/loop", ring);
    return bubble;
}

Color GameplayCustomerView::PieColor(int percentLeft, float x, float y) {
    constexpr Color Left = Color::Bytes(245, 239, 228), Spent = Color::Bytes(224, 174, 155),
                    NearlyOver = Color::Bytes(225, 125, 111);
    if (x * x + y * y > 1) return {0, 0, 0, 0};
    constexpr float Turn = 2 * std::numbers::pi_v<float>;
    const float used = 1 - std::clamp(percentLeft, 0, 100) / 100.f;
    // With x as the first argument, the angle starts at (0, 1) and grows towards (1, 0). Adding a
    // turn before fmod makes negative angles positive: (-1, 0) gives three quarters of a turn.
    const float angle = std::fmod(std::atan2(x, y) + Turn, Turn);  // clockwise from twelve o'clock
    // At 75 percent, the first quarter of the turn is spent. Without the test for 0, a point at
    // angle 0 would look spent at full patience.
    if (used <= 0 || angle > used * Turn) return Left;
    return percentLeft > 25 ? Spent : NearlyOver;
}

}  // namespace Pelmora::Presentation
