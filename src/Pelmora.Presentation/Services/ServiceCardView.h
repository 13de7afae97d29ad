#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Presentation/Canvas/Popup.h"

namespace Pelmora::Presentation {

// Draws the cards that advertise our own trucks, locations and shops. They take the place of ads for other products.
class ServiceCardView {
public:
    explicit ServiceCardView(const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : opening(clock) {}

    // Returns the paths of the pictures that must be loaded before a full-screen card appears.
    static std::vector<std::string> Pictures(std::string_view card);
    // Draws a full-screen card with a countdown. Then a close button replaces the countdown. Returns true when the
    // player presses this button.
    bool Draw(const Canvas& page, std::string_view card, std::int64_t elapsedMilliseconds,
        std::int64_t countdownMilliseconds);
    // Draws a small advertisement for the pause dialog into `slot`, an area of the screen in pixels.
    static void DrawBanner(const Canvas& page, std::string_view card, const Rect& slot);

private:
    PopupOpeningAnimation opening;
};

}  // namespace Pelmora::Presentation
