/*
 * Draws a full-screen card that the player can close after a countdown, and a smaller banner of
 * the same card. Draw() paints the picture, then the moving ribbon, then either the clock or the
 * close button, depending on the time left. The caller passes the elapsed time in, so the opening
 * animation is the sole state kept between calls.
 */
#include "Pelmora.Presentation/Services/ServiceCardView.h"

#include <cmath>
#include <numbers>
#include <string>

#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"

namespace Pelmora::Presentation {

namespace {

constexpr Vec2 ClockCenter{100, 94};
constexpr int Lights = 12;
constexpr float LightsAway = 73, LightRadius = 9;
constexpr Color Light = Color::Bytes(233, 120, 92);
constexpr LabelStyle Headline{.Size = 118, .Font = LabelFont::SemiBold},
    Seconds{.Size = 80, .Font = LabelFont::SemiBold};

// Draws a clock with the seconds that are left. Its twelve lights go out clockwise, starting at the top.
void DrawCountdown(const Canvas& page, const Rect& area, std::int64_t left, std::int64_t countdown) {
    const Canvas clock = page.At(area.Position());
    clock.Art("Services/card-clock", {0, 0, area.Width, area.Height});
    // The division rounds down, so a light stays on until its twelfth of the time has fully
    // passed: with 3000 of 5000 ms left, 12 * 2000 / 5000 gives 4, and lights 4 to 11 still burn.
    const auto out = static_cast<int>(Lights * (countdown - left) / countdown);
    for (int light = out; light < Lights; ++light) {
        // Angle 0 points up because y grows downwards: light 0 is at (100, 21), light 3 at (173,
        // 94).
        const float angle = static_cast<float>(light) * 2 * std::numbers::pi_v<float> / Lights;
        const Vec2 at = ClockCenter + Vec2{std::sin(angle), -std::cos(angle)} * LightsAway;
        clock.Solid("services.card.light", {at.X - LightRadius, at.Y - LightRadius, 2 * LightRadius, 2 * LightRadius},
            Light, LightRadius);
    }
    // Rounds up, so 3001 ms shows 4 and 1 ms still shows 1. The clock does not show 0 before the
    // close button replaces it.
    clock.Label("services.card.seconds", {45, 44, 110, 100}, std::to_string((left + 999) / 1000), Seconds);
}

}  // namespace

std::vector<std::string> ServiceCardView::Pictures(std::string_view card) {
    return {"Services/cards/" + std::string(card), "Services/card-ribbon", "Services/card-clock"};
}

bool ServiceCardView::Draw(
    const Canvas& page, std::string_view card, std::int64_t elapsedMilliseconds, std::int64_t countdownMilliseconds) {
    const std::string name(card);
    opening.SetIdentity(name);
    Gui::Cover(name);
    {
        const Gui::TransformScope squeezed(page.Squeeze());
        page.Art("Services/cards/" + name, {0, 0, Canvas::DesignSize.X, Canvas::DesignSize.Y});
    }

    const float top = page.Unmap(page.Viewport()).Y, right = page.Unmap(page.CornerArea()).XMax();
    const Rect ribbon{720, top + 80, 2400, 364}, corner{right - 334, top + 48, 200, 200};
    {
        const Gui::TransformScope swing(opening.Matrix(page.Map(ribbon)));
        page.Art("Services/card-ribbon", ribbon);
        page.Label("services.card.headline", {990, top + 88, 1860, 196},
            LocalizedTextRendering::Resolve("services.card." + name), Headline);
    }
    bool closes = false;
    if (const auto left = countdownMilliseconds - elapsedMilliseconds; left > 0) {
        DrawCountdown(page, corner, left, countdownMilliseconds);
    } else {
        constexpr float Zoom = 4.f / 3;
        page.Art("Truck0/UI/btn-close", corner, Zoom);
        closes = page.BackButton("services.card.close", corner);
    }
    // This must come after the close button, which needs the event first.
    if (Gui::Current().IsInput()) Gui::Use();  // the card covers all other buttons
    return closes;
}

void ServiceCardView::DrawBanner(const Canvas& page, std::string_view card, const Rect& slot) {
    constexpr Rect Banner{0, 0, 900, 750};
    // The scale follows from the width alone: a slot 450 pixels wide gives 0.5 and a banner 375
    // pixels high, whatever the slot's height.
    const Canvas place = page.Placed(slot.Position(), slot.Width / Banner.Width);
    place.Art("Services/cards/" + std::string(card) + "-banner", Banner);
    place.Art("Services/card-frame", Banner);
}

}  // namespace Pelmora::Presentation
