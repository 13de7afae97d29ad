#pragma once

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Platform.Base/Tasks/AsyncLock.h"

namespace Pelmora::Bootstrap {

// Asks the player for a review when home appears. If a popup or message is in the way, a later visit to home tries
// again.
class ReviewArea final : public PageArea {
public:
    // Asks for a review if the player has played enough, and only once ever.
    using Ask = std::function<Platform::Task<>(Platform::CancellationToken)>;
    ReviewArea(std::shared_ptr<PagesContext> pages, Ask ask) : PageArea(std::move(pages)), ask(std::move(ask)) {}
    ~ReviewArea() override { attempt.Cancel(); }

    void Tick() override;
    void DrawOverMessages(const Presentation::Canvas& screen) override;

private:
    Platform::Task<> AskAsync();

    Ask ask;
    Platform::CancellationSource attempt;  // cancels the question if it does not appear in time
    Platform::AsyncLock asking;
    bool hasTried = false;  // whether AskAsync was called since IsArrivalQuiet() became true
};

}  // namespace Pelmora::Bootstrap
