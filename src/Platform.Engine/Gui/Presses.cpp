#include "Platform.Engine/Gui/Presses.h"

#include <algorithm>
#include <cmath>

namespace Platform::Gui {

namespace {

constexpr double SecondsToSee = 0.5;  // players need this long to notice a change of the screen
constexpr double SecondsToAim = 0.3;  // enough to notice a change of the screen that the player's own press caused
constexpr double SecondsOfDoubleClick = 0.85;  // slow players need up to this long for a double click
constexpr float FingersPerDoubleClick = 2.5f;  // most finger widths between the taps of a double click with two thumbs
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
    return sinceChange >= (changedAtOnce ? SecondsToAim : SecondsToSee);
}

bool Presses::Accepts(ButtonKind kind) const {
    if (kind == ButtonKind::Costly) {
        const auto isNear = [&](const Press& press) { return IsNear(press, FingersPerDoubleClick); };
        return std::ranges::none_of(recent, isNear) && IsSeen();
    }
    if (!changedBy) return IsSeen();
    const bool leadsBack = kind == ButtonKind::Back || changedBy->LeadsBack;
    return sinceChange >= (leadsBack ? SecondsOfDoubleClick : SecondsToSee) || !IsNear(*changedBy);
}

void Presses::RecordAction(const Rect& control, bool leadsBack) {
    lastAction = {{position}, control, leadsBack};
    recent.push_back({position});
    isResultPending = true;
}

bool Presses::EndPasses(const Event& event) {
    std::ranges::sort(covers);  // input reaches pages and popups in another order than repaints
    const bool hasChanged = covers != shownCovers;
    if (event.RawType == EventType::MouseDown) {
        const bool wasTooEarly = !IsSeen() && changedBy && !IsNear(*changedBy, FingersPerDoubleClick);
        // A press that makes no button act blocks costly buttons near it for only 0.5 seconds instead of 0.85. So its
        // age begins at 0.35.
        constexpr double Age = SecondsOfDoubleClick - SecondsToSee;
        if (!wasTooEarly) recent.push_back({position, Age});
    }
    if (event.RawType == EventType::Repaint) {
        if (hasChanged) {
            const bool hasOnlyClosed = std::ranges::includes(shownCovers, covers);
            const bool hasEscapeOnlyClosed = isResultPending && lastAction.Control == EscapeKey && hasOnlyClosed;
            // If Escape has only closed something, the change counts as old: all buttons accept presses at once.
            sinceChange = hasEscapeOnlyClosed ? SecondsOfDoubleClick : 0;
            changedBy = isResultPending ? std::optional(lastAction) : std::nullopt;
        }
        if (!isPageLoading) isResultPending = false;
        isPageLoading = false;
        shownCovers = covers;
    }
    covers.clear();
    return hasChanged;
}

void Presses::Advance(double seconds) {
    sinceChange += seconds;
    lastAction.Age += seconds;
    for (auto& press : recent) press.Age += seconds;
    std::erase_if(recent, [](const Press& press) { return press.Age >= SecondsOfDoubleClick; });
}

}  // namespace Platform::Gui
