#include "Platform.Engine/Gui/Presses.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Platform::Gui {

namespace {

constexpr double SecondsToSee = 0.5;
constexpr double SecondsToAim = 0.3;  // at what a press has just brought
constexpr double SecondsOfClick = 0.85;  // slow double clicks take less, and two presses that are meant take more
constexpr float FingersPerClick = 2.5f;  // taps wander, and thumbs take turns
constexpr float FingersPerScreen = 16;  // from top to bottom
constexpr float LeastFinger = 40;  // pixels

}  // namespace

void Presses::BeginPass(const Event& event, const Rect& screen) {
    const bool isKey = event.RawType == EventType::Back;
    place = isKey ? EscapeKey.Position() : event.Pointer;
    finger = std::max(screen.Height / FingersPerScreen, LeastFinger);
    if (isKey || event.RawType == EventType::MouseDown)
        isSecondPress = last.Age < SecondsToSee && last.Control.Contains(place);
}

bool Presses::IsNear(const Press& other, float fingers) const {
    const Vec2 away = place - other.Place;
    return std::hypot(away.X, away.Y) <= fingers * finger;
}

bool Presses::IsSeen() const {
    const bool cameAtOnce = newsBroughtBy && newsBroughtBy->Age < SecondsToSee;
    return sinceNews >= (cameAtOnce ? SecondsToAim : SecondsToSee);
}

bool Presses::Reach(ButtonKind kind) const {
    const auto isSameClick = [&](const Press& press) { return IsNear(press, FingersPerClick); };
    if (kind == ButtonKind::Costly && std::ranges::any_of(recent, isSameClick)) return false;
    if (kind == ButtonKind::Costly || !newsBroughtBy) return IsSeen();
    const bool leadsBack = kind == ButtonKind::Back || newsBroughtBy->LedBack;
    return sinceNews >= (leadsBack ? SecondsOfClick : SecondsToSee) || !IsNear(*newsBroughtBy);
}

void Presses::Act(const Rect& control, bool leadsBack) {
    last = {{place}, control, leadsBack};
    recent.push_back({place});
    isOutcomeUnseen = true;
}

bool Presses::EndPasses(const Event& event) {
    std::ranges::sort(covers);  // input passes go the other way round
    const bool hasChanged = covers != coversSeen;
    // Whoever aimed at something new too early may try again.
    const bool wasEarly = !IsSeen() && newsBroughtBy && !IsNear(*newsBroughtBy, FingersPerClick);
    // What nothing hears keeps a click going for half a second only.
    if (event.RawType == EventType::MouseDown && !wasEarly) recent.push_back({place, SecondsOfClick - SecondsToSee});
    if (event.RawType == EventType::Repaint) {
        if (hasChanged) {
            const bool isOld =
                isOutcomeUnseen && last.Control == EscapeKey && std::ranges::includes(coversSeen, covers);
            sinceNews = isOld ? SecondsOfClick : 0;
            newsBroughtBy = isOutcomeUnseen ? std::optional(last) : std::nullopt;
        }
        if (!std::exchange(isAwaited, false)) isOutcomeUnseen = false;
        coversSeen = covers;
    }
    covers.clear();
    return hasChanged;
}

void Presses::Advance(double seconds) {
    sinceNews += seconds;
    last.Age += seconds;
    for (auto& press : recent) press.Age += seconds;
    std::erase_if(recent, [](const Press& press) { return press.Age >= SecondsOfClick; });
}

}  // namespace Platform::Gui
