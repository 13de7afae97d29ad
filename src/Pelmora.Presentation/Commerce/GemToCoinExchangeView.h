#pragma once

#include "Pelmora.Core.Application/Commerce/GemToCoinExchangeWorkflow.h"
#include "Pelmora.Presentation/Canvas/Popup.h"

namespace Pelmora::Presentation {

enum class GemToCoinExchangeAction { None, Close, Less, More, Exchange, Retry, Reload };

// The popup that exchanges gems for coins. Each tap on plus or minus changes the amount by one gem.
class GemToCoinExchangeView {
public:
    explicit GemToCoinExchangeView(const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : clock(clock), opening(clock) {}

    // Draws nothing if the exchange is not visible. While `busy`, only the close button accepts presses.
    GemToCoinExchangeAction Draw(
        const Canvas& page, const Core::Application::GemToCoinExchangePageSnapshot& exchange, bool busy);

private:
    const Core::Domain::ISessionClock& clock;
    PopupOpeningAnimation opening;
    std::int64_t lastIdleAt = 0;
};

}  // namespace Pelmora::Presentation
