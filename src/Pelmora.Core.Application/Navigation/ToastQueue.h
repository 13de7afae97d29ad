#pragma once

#include <cstdint>
#include <deque>
#include <functional>
#include <optional>
#include <string>

#include "Pelmora.Core.Application/Navigation/NavigationClock.h"

namespace Pelmora::Core::Application {

enum class ToastState { Idle, SlidingIn, Holding, FadingOut };

struct ToastTiming {
    static constexpr int HoldMilliseconds = 3000;

    int SlideInMilliseconds;
    int FadeOutMilliseconds;

    explicit ToastTiming(int slideInMilliseconds = 300, int fadeOutMilliseconds = 200);
};

// Short messages, one after the other: each slides in, stays for a while and fades. One that shows or waits already is
// not added again.
class ToastQueue {
public:
    explicit ToastQueue(const Domain::ISessionClock& clock, ToastTiming timing = ToastTiming())
        : clock(clock), timing(timing) {}

    // So far only tests use it.
    void Enqueue(std::string content);
    // The text is asked for whenever it is read, so that it follows a change of language.
    void Enqueue(std::function<std::string()> resolveContent, std::optional<int> holdMilliseconds = {});
    // None of them holds any more.
    void Clear() { messages.clear(); }
    // The message that shows comes from another edge now.
    void SlideInAgain() { slidesFrom = elapsed; }
    // Call it every frame.
    void Tick() { Advance(clock.ReadMilliseconds()); }

    // Of the message that shows, as of the last tick.
    bool IsVisible() const { return !messages.empty(); }
    std::string Content() const;
    ToastState State() const;
    double SlideProgress() const;
    double Opacity() const;
    // How many wait behind it.
    int PendingCount() const { return messages.empty() ? 0 : static_cast<int>(messages.size()) - 1; }

private:
    struct Message {
        std::function<std::string()> ResolveContent;
        int HoldMilliseconds;

        std::string Content() const;
    };

    void Advance(std::int64_t now);

    NavigationClock clock;
    ToastTiming timing;
    std::deque<Message> messages;
    std::int64_t startedAt = 0;
    std::int64_t elapsed = 0, slidesFrom = 0;
};

}  // namespace Pelmora::Core::Application
