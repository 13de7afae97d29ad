#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Travel/TravelCatalog.h"
#include "Pelmora.Presentation/Canvas/Scroller.h"
#include "Pelmora.Presentation/Pages/UnlockPopup.h"

namespace Pelmora::Presentation {

struct TravelLocationCard {
    Core::Domain::TravelLocationDefinition Location;
    bool Unlocked = false;
    bool Current = false;  // the player's truck is at this location
    std::int64_t VisitDays = 0;
    bool HasEligibleTruck = false;  // the player owns a truck with the stars that this location requires
};

struct TravelPageSnapshot {
    std::vector<TravelLocationCard> Cards;  // from left to right
    std::int64_t Coins = 0, Gems = 0;
    bool CanAct = true;
    std::string Feedback;   // an error or "Loading"; empty if there is nothing to say
    bool CanRetry = false;  // shows a button to try again
};

struct TravelPageAction {
    enum { None, Back, OpenCalendar, Visit, Unlock, Retry, Exchange } Kind = None;
    std::int32_t LocationIndex = 0;
};

// The travel page: a row with all locations, and the popup in which the player unlocks one.
class TravelPageView {
public:
    explicit TravelPageView(const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : popup("travel.unlock", clock) {}

    TravelPageAction Draw(const Canvas& page, const TravelPageSnapshot& travel);

    // The popup that unlocks a location. Its Subject() is the location's stable id.
    UnlockPopup& Popup() { return popup; }

private:
    TravelPageAction DrawCards(const Canvas& page, const TravelPageSnapshot& travel);
    TravelPageAction DrawUnlock(const Canvas& page, const TravelPageSnapshot& travel, const TravelLocationCard& card);

    Scroller row{"travel.row"};
    UnlockPopup popup;
};

}  // namespace Pelmora::Presentation
