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
    bool Current = false;  // the truck stands here
    std::int64_t VisitDays = 0;
    bool HasEligibleTruck = false;  // one of the player's trucks has the stars that the place asks for
};

struct TravelPageSnapshot {
    std::vector<TravelLocationCard> Cards;  // in their order on the page
    std::int64_t Coins = 0, Gems = 0;
    bool CanAct = true;
    // A line about what went wrong, and whether trying again may help.
    std::string Feedback;
    bool CanRetry = false;
};

struct TravelPageAction {
    enum { None, Back, OpenCalendar, Visit, Unlock, Retry, Exchange } Kind = None;
    std::int32_t LocationIndex = 0;
};

// The row of all places, and the popup in which one is unlocked.
class TravelPageView {
public:
    explicit TravelPageView(const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : popup("travel.unlock", clock) {}

    TravelPageAction Draw(const Canvas& page, const TravelPageSnapshot& travel);

    // Where a place is unlocked; its subject is the place's stable id.
    UnlockPopup& Popup() { return popup; }

private:
    TravelPageAction DrawCards(const Canvas& page, const TravelPageSnapshot& travel);
    TravelPageAction DrawUnlock(const Canvas& page, const TravelPageSnapshot& travel, const TravelLocationCard& card);

    Scroller row{"travel.row"};
    UnlockPopup popup;
};

}  // namespace Pelmora::Presentation
