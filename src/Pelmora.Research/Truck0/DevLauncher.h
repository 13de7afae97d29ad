#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "Pelmora.Presentation/Canvas/Canvas.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"

namespace Pelmora::Research {

// The areas of the developer panel on a screen, in pixels.
struct DevLauncherLayout {
    Platform::Rect Panel, Controls, Events;

    explicit DevLauncherLayout(const Platform::Rect& safeArea);
};

// A panel for developers that plays a ramen run: a button for each command, and a list of the run's events. Time
// advances only by a button, so the same buttons always give the same events.
class DevLauncher {
public:
    DevLauncher() { ResetDebugSession(); }

    void Draw(const Presentation::Canvas& screen);

private:
    void ResetDebugSession();
    void AdvanceSessionBy(std::int64_t milliseconds);
    void SendDomainCommand(const std::string& kind, const std::string& targetId);
    void ProjectNewEvents();
    void DrawControls(const Presentation::Canvas& screen, const Platform::Rect& area);
    void DrawEvents(const Presentation::Canvas& screen, const Platform::Rect& area) const;

    std::unique_ptr<Truck0::Domain::Truck0BaseRamenRun> run;
    std::vector<std::string> eventLines;  // the latest 16, the oldest first
    std::string lastCommandResult;
};

}  // namespace Pelmora::Research
