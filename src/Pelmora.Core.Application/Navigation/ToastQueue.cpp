/*
 * Plays queued messages one by one and derives state, slide and opacity from the time since the
 * front message started. Tick and Enqueue both call Advance, which drops ended messages; the
 * queries use the time it stored. Texts are resolved at each reading, so a waiting message can
 * follow a change of language.
 */
#include "Pelmora.Core.Application/Navigation/ToastQueue.h"

#include <algorithm>

#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

using Platform::ArgumentException;
using Platform::ArgumentOutOfRangeException;

ToastTiming::ToastTiming(int slideInMilliseconds, int fadeOutMilliseconds)
    : SlideInMilliseconds(slideInMilliseconds), FadeOutMilliseconds(fadeOutMilliseconds) {
    // SlideProgress and Opacity divide by these durations, so zero must not pass.
    if (slideInMilliseconds <= 0) throw ArgumentOutOfRangeException("slideInMilliseconds");
    if (fadeOutMilliseconds <= 0) throw ArgumentOutOfRangeException("fadeOutMilliseconds");
}

void ToastQueue::Enqueue(std::string content) {
    if (Platform::IsBlank(content)) throw ArgumentException("Toast content is required.", "content");
    Enqueue([content = std::move(content)] { return content; });
}

void ToastQueue::Enqueue(std::function<std::string()> resolveContent, std::optional<int> holdMilliseconds) {
    Message message{std::move(resolveContent), holdMilliseconds.value_or(ToastTiming::HoldMilliseconds)};
    if (message.HoldMilliseconds <= 0) throw ArgumentOutOfRangeException("holdMilliseconds");
    // Resolved before anything changes, so that a failure leaves the queue as it was.
    const auto content = message.Content();  // throws if the text is blank
    const auto now = clock.ReadMilliseconds();
    // Removes ended messages first, so that they do not count as duplicates and State is up to
    // date.
    Advance(now);
    // Ignore a text that is already on the screen or waiting. A message that is fading out does not count.
    const auto firstReadable = messages.begin() + (State() == ToastState::FadingOut ? 1 : 0);
    const auto hasSameText = [&](const auto& other) { return other.Content() == content; };
    if (std::any_of(firstReadable, messages.end(), hasSameText)) return;
    // Only the first message of an empty queue starts now. The others get their start time from
    // Advance.
    if (messages.empty()) {
        startedAt = now;
        elapsed = slideStart = 0;
    }
    messages.push_back(std::move(message));
}

std::string ToastQueue::Message::Content() const {
    auto content = ResolveContent();
    if (Platform::IsBlank(content)) throw ArgumentException("Localized toast content is required.", "resolveContent");
    return content;
}

std::string ToastQueue::Content() const {
    return IsVisible() ? messages.front().Content() : std::string();
}

// Each message starts exactly when the one before it ends, even if Tick is called late.
void ToastQueue::Advance(std::int64_t now) {
    // With default times a message takes 300 + 3000 + 200 = 3500. If three wait and the next call
    // comes at 7200, two are removed and the third is already 200 old.
    while (IsVisible()) {
        const auto span =
            std::int64_t{timing.SlideInMilliseconds} + messages.front().HoldMilliseconds + timing.FadeOutMilliseconds;
        elapsed = now - startedAt;
        if (elapsed < span) return;
        messages.pop_front();
        slideStart = 0;
        startedAt = Platform::CheckedAdd(startedAt, span);
    }
}

ToastState ToastQueue::State() const {
    if (!IsVisible()) return ToastState::Idle;
    if (elapsed < timing.SlideInMilliseconds) return ToastState::SlidingIn;
    return elapsed - timing.SlideInMilliseconds < messages.front().HoldMilliseconds ? ToastState::Holding
                                                                                    : ToastState::FadingOut;
}

// SlideInAgain restarts only this value. The state and the remaining time of the message do not
// change.
double ToastQueue::SlideProgress() const {
    return IsVisible() ? std::min(1.0, static_cast<double>(elapsed - slideStart) / timing.SlideInMilliseconds) : 0;
}

double ToastQueue::Opacity() const {
    if (State() != ToastState::FadingOut) return IsVisible() ? 1 : 0;
    // With default times, an elapsed time of 3400 gives 100 of 200 milliseconds, so the opacity is
    // 0.5.
    const auto fading = elapsed - timing.SlideInMilliseconds - messages.front().HoldMilliseconds;
    return 1 - static_cast<double>(fading) / timing.FadeOutMilliseconds;
}

}  // namespace Pelmora::Core::Application
