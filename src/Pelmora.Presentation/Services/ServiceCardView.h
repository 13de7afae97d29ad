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

    // The paths of the pictures that only a full-screen card needs.
    static std::vector<std::string> Pictures(std::string_view card);
    // Draws a full-screen card. Returns true when the player closes it, which is possible after the countdown.
    bool Draw(const Canvas& page, std::string_view card, std::int64_t elapsedMilliseconds,
        std::int64_t countdownMilliseconds);
    // Draws the small card of the pause dialog into `slot`, an area of the screen in pixels.
    static void DrawBanner(const Canvas& page, std::string_view card, const Rect& slot);

private:
    PopupOpeningAnimation opening;
};

}  // namespace Pelmora::Presentation
