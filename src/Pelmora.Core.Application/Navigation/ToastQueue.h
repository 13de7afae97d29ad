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

// Shows short messages one after the other: each slides in, stays for a while and fades out.
class ToastQueue {
public:
    explicit ToastQueue(const Domain::ISessionClock& clock, ToastTiming timing = ToastTiming())
        : clock(clock), timing(timing) {}

    // So far only tests use it.
    void Enqueue(std::string content);
    // `resolveContent` returns the text in the game's present language. Does nothing if the same text is already shown
    // or waiting.
    void Enqueue(std::function<std::string()> resolveContent, std::optional<int> holdMilliseconds = {});
    // Removes all messages, also the visible one.
    void Clear() { messages.clear(); }
    // Lets the visible message slide in again, because it has moved to another edge of the screen.
    void SlideInAgain() { slideStart = elapsed; }
    // The caller must call Tick in every frame.
    void Tick() { Advance(clock.ReadMilliseconds()); }

    // The visible message and its state at the last call of Tick.
    bool IsVisible() const { return !messages.empty(); }
    std::string Content() const;
    ToastState State() const;
    double SlideProgress() const;
    double Opacity() const;
    // The number of messages that wait behind the visible one.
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
    std::int64_t elapsed = 0, slideStart = 0;  // in milliseconds since startedAt
};

}  // namespace Pelmora::Core::Application
