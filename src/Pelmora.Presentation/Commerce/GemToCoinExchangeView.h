#pragma once

#include "Pelmora.Core.Application/Commerce/GemToCoinExchangeWorkflow.h"
#include "Pelmora.Presentation/Canvas/Popup.h"

namespace Pelmora::Presentation {

enum class GemToCoinExchangeAction { None, Close, Less, More, Exchange, Retry, Reload };

// The popup in which gems become coins, one more or less at a tap.
class GemToCoinExchangeView {
public:
    explicit GemToCoinExchangeView(const Core::Domain::ISessionClock& clock = EngineUnscaledSessionClock::Shared())
        : clock(clock), opening(clock) {}

    // Draws nothing while the exchange is not visible. `busy`: nothing but closing is possible now.
    GemToCoinExchangeAction Draw(
        const Canvas& page, const Core::Application::GemToCoinExchangePageSnapshot& exchange, bool busy);

private:
    const Core::Domain::ISessionClock& clock;
    PopupOpeningAnimation opening;
    std::int64_t restedAt = 0;  // when nothing was being loaded or saved
};

}  // namespace Pelmora::Presentation
