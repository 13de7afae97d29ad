#pragma once

#include <memory>

#include "Pelmora.Core.Domain/Travel/TravelRunContext.h"
#include "Pelmora.Presentation/Canvas/Popup.h"

namespace Pelmora::Presentation {

// The new customers and backgrounds that a run unlocks when it starts. Each has a popup. The run waits until the player
// has closed all popups.
class GameplayUnlockPopupPresentation {
public:
    // Sets the run. If it is the same run as before, closed popups stay closed.
    void Bind(std::shared_ptr<const Core::Domain::TravelRunContext> run);
    void Close();

    const std::shared_ptr<const Core::Domain::TravelRunContext>& Source() const { return source; }
    std::size_t RemainingCount() const;
    bool IsActive() const { return RemainingCount() > 0; }
    // The unlock to show now. The caller must check IsActive() first.
    const Core::Domain::TravelCalendarEventDefinition& CurrentUnlock() const { return source->StartUnlocks[current]; }

private:
    std::shared_ptr<const Core::Domain::TravelRunContext> source;
    std::size_t current = 0;
};

class GameplayUnlockPopupView {
public:
    explicit GameplayUnlockPopupView(const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : opening(clock) {}

    // Draws the popup of the current unlock, if any. Returns true when the player closes it.
    bool Draw(const Canvas& screen, const GameplayUnlockPopupPresentation& state);

private:
    PopupOpeningAnimation opening;
};

}  // namespace Pelmora::Presentation
