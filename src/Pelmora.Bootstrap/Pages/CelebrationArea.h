#pragma once

#include <deque>
#include <set>

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Pelmora.Core.Application/Navigation/CelebrationTimeline.h"

namespace Pelmora::Bootstrap {

// Party poppers for a new truck or a new place, one party after the other, as soon as nothing else wants attention.
class CelebrationArea final : public PageArea {
public:
    explicit CelebrationArea(std::shared_ptr<PagesContext> pages);

    // `operationId` is the saved deed that is celebrated: each is celebrated once. `mayStart` holds the party back
    // while the popup of the deed is still open.
    void Celebrate(
        const std::string& operationId, std::string textKey, std::function<bool()> mayStart = [] { return true; });
    // Whether a party runs or waits.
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
