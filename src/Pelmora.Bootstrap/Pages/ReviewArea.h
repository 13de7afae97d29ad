#pragma once

#include "Pelmora.Bootstrap/Pages/PagesContext.h"
#include "Platform.Base/Tasks/AsyncLock.h"

namespace Pelmora::Bootstrap {

// Finds the moment for the question whether the player would like to rate the game: it comes together with home, or, when
// something else does or it takes too long, another time.
class ReviewArea final : public PageArea {
public:
    // `ask` asks if it is time, and only once in the player's life.
    using Ask = std::function<Platform::Task<>(Platform::CancellationToken)>;
    ReviewArea(std::shared_ptr<PagesContext> pages, Ask ask) : PageArea(std::move(pages)), ask(std::move(ask)) {}
    ~ReviewArea() override { quiet.Cancel(); }

    void Tick() override;
    void DrawOverMessages(const Presentation::Canvas& screen) override;

private:
    Platform::Task<> AskAsync();

    Ask ask;
    Platform::CancellationSource quiet;  // for as long as the arrival is
    Platform::AsyncLock asking;
    bool asked = false;  // at this arrival
};

}  // namespace Pelmora::Bootstrap
