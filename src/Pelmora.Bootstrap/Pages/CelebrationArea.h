#pragma once

#include <deque>
#include <set>

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Core.Application/Navigation/CelebrationTimeline.h"

namespace Pelmora::Bootstrap {

// Party poppers for a new truck or location. A celebration waits while another one, a popup or a message is visible.
class CelebrationArea final : public PageArea {
public:
    explicit CelebrationArea(std::shared_ptr<PagesContext> pages);

    // Celebrates a purchase, but not before `mayStart` returns true, for example when the popup of the purchase is
    // closed. A second call with the same `committedOperationId` does nothing.
    void Celebrate(
        const std::string& committedOperationId, std::string textKey,
        std::function<bool()> mayStart = [] { return true; });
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
