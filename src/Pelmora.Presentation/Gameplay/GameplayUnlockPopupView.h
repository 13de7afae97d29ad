#pragma once

#include <memory>

#include "Pelmora.Core.Domain/Travel/TravelRunContext.h"
#include "Pelmora.Presentation/Canvas/Popup.h"

namespace Pelmora::Presentation {

// What a run unlocked by starting: its customers and scenes are shown one by one, and the run waits.
class GameplayUnlockPopupPresentation {
public:
    // Binding the same run again goes on where the player is.
    void Bind(std::shared_ptr<const Core::Domain::TravelRunContext> run);
    void Close();

    const std::shared_ptr<const Core::Domain::TravelRunContext>& Source() const { return source; }
    std::size_t RemainingCount() const;
    bool IsActive() const { return RemainingCount() > 0; }
    // While active.
    const Core::Domain::TravelCalendarEventDefinition& CurrentUnlock() const { return source->StartUnlocks[current]; }

private:
    std::shared_ptr<const Core::Domain::TravelRunContext> source;
    std::size_t current = 0;
};

class GameplayUnlockPopupView {
public:
    explicit GameplayUnlockPopupView(const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : opening(clock) {}

    // Draws the present unlock, if any; true when the player closed it.
    bool Draw(const Canvas& screen, const GameplayUnlockPopupPresentation& state);

private:
    PopupOpeningAnimation opening;
};

}  // namespace Pelmora::Presentation
