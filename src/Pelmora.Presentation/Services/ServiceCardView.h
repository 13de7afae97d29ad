#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Presentation/Canvas/Popup.h"

namespace Pelmora::Presentation {

// The fleet's own cards, which stand where others have ads.
class ServiceCardView {
public:
    explicit ServiceCardView(const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : opening(clock) {}

    // The pictures of such a card that nothing else needs.
    static std::vector<std::string> Pictures(std::string_view card);
    // A card that fills the screen. It can be closed when its countdown is over; true when the player did.
    bool Draw(const Canvas& page, std::string_view card, std::int64_t elapsedMilliseconds,
        std::int64_t countdownMilliseconds);
    // The small card of the pause dialog, on an area of the screen.
    static void DrawBanner(const Canvas& page, std::string_view card, const Rect& slot);

private:
    PopupOpeningAnimation opening;
};

}  // namespace Pelmora::Presentation
