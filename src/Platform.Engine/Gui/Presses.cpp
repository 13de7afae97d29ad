#include "Platform.Engine/Gui/Presses.h"

#include <algorithm>
#include <cmath>

namespace Platform::Gui {

namespace {

constexpr double SecondsToSee = 0.5;  // players need this long to notice a change of the screen
constexpr double SecondsToSeeOwnChange = 0.3;  // players need this long to notice a change just after their own press
constexpr double SecondsOfDoubleClick = 0.85;  // slow players need up to this long for a double click
constexpr float FingersPerDoubleClick = 2.5f;  // players who tap with both thumbs hit points up to this far apart
constexpr float FingersPerScreen = 16;  // from top to bottom
constexpr float LeastFingerWidth = 40;  // pixels

}  // namespace

void Presses::BeginPass(const Event& event, const Rect& screen) {
    const bool isKey = event.RawType == EventType::Back;
    position = isKey ? EscapeKey.Position() : event.Pointer;
    fingerWidth = std::max(screen.Height / FingersPerScreen, LeastFingerWidth);
    if (isKey || event.RawType == EventType::MouseDown)
        isSecondPress = lastAction.Age < SecondsToSee && lastAction.Control.Contains(position);
}

bool Presses::IsNear(const Press& other, float fingers) const {
    const Vec2 away = position - other.Position;
    return std::hypot(away.X, away.Y) <= fingers * fingerWidth;
}

bool Presses::IsSeen() const {
    const bool changedAtOnce = changedBy && changedBy->Age < SecondsToSee;
    return sinceChange >= (changedAtOnce ? SecondsToSeeOwnChange : SecondsToSee);
}

bool Presses::Accepts(ButtonKind kind) const {
    if (kind == ButtonKind::Costly) {
        const auto isNear = [&](const Press& press) { return IsNear(press, FingersPerDoubleClick); };
        return std::ranges::none_of(recent, isNear) && IsSeen();
    }
    if (!changedBy) return IsSeen();
    // If this press or the one that changed the screen is on a back button, even a slow double click must count once.
    const bool leadsBack = kind == ButtonKind::Back || changedBy->LeadsBack;
    const double blockedSeconds = leadsBack ? SecondsOfDoubleClick : SecondsToSee;
    return sinceChange >= blockedSeconds || !IsNear(*changedBy);
}

void Presses::RecordAction(const Rect& control, bool leadsBack) {
    lastAction = {{position}, control, leadsBack};
    recent.push_back({position});
    isChangePending = true;
}

bool Presses::EndPasses(const Event& event) {
    std::ranges::sort(pageIds);  // the views may report open pages and popups in any order
    const bool hasChanged = pageIds != paintedPageIds;
    if (event.RawType == EventType::MouseDown) {
        // Each press blocks the costly buttons near it for a moment, so that a double click cannot buy anything. Except
        // if a press elsewhere has just changed the screen: the player was then only too early, and may try again.
        const bool wasTooEarly = !IsSeen() && changedBy && !IsNear(*changedBy, FingersPerDoubleClick);
        // A press blocks costly buttons until its age is SecondsOfDoubleClick. A press that makes no button act begins
        // older, so that it blocks them only for SecondsToSee.
        constexpr double Age = SecondsOfDoubleClick - SecondsToSee;
        if (!wasTooEarly) recent.push_back({position, Age});
    }
    if (event.RawType == EventType::Repaint) {
        if (hasChanged) {
            const bool hasOnlyClosed = std::ranges::includes(paintedPageIds, pageIds);
            const bool hasEscapeOnlyClosed = isChangePending && lastAction.Control == EscapeKey && hasOnlyClosed;
            // Buttons ignore presses until the player has seen a new page or popup. If the Escape key has only closed
            // one, there is nothing new to see, so the buttons accept presses at once.
            sinceChange = hasEscapeOnlyClosed ? SecondsOfDoubleClick : 0;
            changedBy = isChangePending ? std::optional(lastAction) : std::nullopt;
        }
        if (!isPageLoading) isChangePending = false;
        isPageLoading = false;
        paintedPageIds = pageIds;
    }
    pageIds.clear();
    return hasChanged;
}

void Presses::Advance(double seconds) {
    sinceChange += seconds;
    lastAction.Age += seconds;
    for (auto& press : recent) press.Age += seconds;
    std::erase_if(recent, [](const Press& press) { return press.Age >= SecondsOfDoubleClick; });
}

}  // namespace Platform::Gui
