#pragma once

#include <deque>
#include <set>

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Core.Application/Navigation/CelebrationTimeline.h"

namespace Pelmora::Bootstrap {

// Party poppers for a new truck or location. Celebrations run one after the other, and only while nothing else needs
// the player's attention.
class CelebrationArea final : public PageArea {
public:
    explicit CelebrationArea(std::shared_ptr<PagesContext> pages);

    // Celebrates a purchase once, however often this is called with its `operationId`. The celebration waits until
    // `mayStart` returns true, for example until the popup of the purchase is closed.
    void Celebrate(
        const std::string& operationId, std::string textKey, std::function<bool()> mayStart = [] { return true; });
    // Whether a celebration is running or waiting.
    bool IsCelebrating() { return timeline.IsActive() || !waiting.empty(); }

    void Tick() override;
    void DrawOverMessages(const Presentation::Canvas& screen) override;

private:
    struct Party {
        std::string OperationId, TextKey;
        std::function<bool()> MayStart;
    };

    Core::Application::CelebrationTimeline timeline;
    std::deque<Party> waiting;
    std::set<std::string> known;
};

}  // namespace Pelmora::Bootstrap
