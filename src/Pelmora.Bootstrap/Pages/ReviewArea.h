#pragma once

#include "Platform.Base/Tasks/AsyncGate.h"

#include "Pelmora.Bootstrap/Pages/PagesContext.h"

namespace Pelmora::Bootstrap {

// Finds the moment for the question whether the player would like to rate the game: home has been in view for a while,
// and nothing happens there. Any disturbance calls it off; the next quiet stay at home is another chance.
class ReviewArea final : public PageArea, public std::enable_shared_from_this<ReviewArea> {
public:
    static constexpr std::int64_t QuietMilliseconds = 1000;

    // `ask` asks if it is time, and only once in the player's life.
    using Ask = std::function<Platform::Task<>(Platform::CancellationToken)>;
    ReviewArea(std::shared_ptr<PagesContext> pages, Ask ask) : pages(std::move(pages)), ask(std::move(ask)) {}
    ~ReviewArea() override { quiet.Cancel(); }

    void Tick() override;

private:
    static Platform::Task<> AskAsync(std::shared_ptr<ReviewArea> self);

    std::shared_ptr<PagesContext> pages;
    Ask ask;
    std::optional<std::int64_t> quietSince;
    Platform::CancellationSource quiet;  // for as long as it lasts
    Platform::AsyncGate asking;
    bool asked = false;  // in this quiet time
};

}  // namespace Pelmora::Bootstrap
