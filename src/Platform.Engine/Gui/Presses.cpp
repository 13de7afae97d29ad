#include "Platform.Engine/Gui/Presses.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Platform::Gui {

namespace {

constexpr double SecondsToSee = 0.5;  // players need this long to notice a change of the screen
constexpr double SecondsToAim = 0.3;  // players need only this long if their own press has just caused the change
constexpr double SecondsOfDoubleClick = 0.85;  // slow double clicks are shorter, two separate clicks longer
constexpr float FingersPerDoubleClick = 2.5f;  // its presses may be this far apart, if the player uses both thumbs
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
    std::ranges::sort(covers);  // input passes call the components in another order than repaints
    const bool hasChanged = covers != shownCovers;
    if (event.RawType == EventType::MouseDown) {
        const bool wasTooEarly = !IsSeen() && changedBy && !IsNear(*changedBy, FingersPerDoubleClick);
        // Presses count up to the age of 0.85 seconds, so this one counts for 0.5 seconds. If a button acts on it,
        // RecordAction adds it again with age 0.
        if (!wasTooEarly) recent.push_back({position, SecondsOfDoubleClick - SecondsToSee});
    }
    if (event.RawType == EventType::Repaint) {
        if (hasChanged) {
            const bool hasOnlyClosed = std::ranges::includes(shownCovers, covers);
            const bool hasEscapeOnlyClosed = isResultPending && lastAction.Control == EscapeKey && hasOnlyClosed;
            // After such an Escape, all buttons accept presses at once, as if the change were long ago.
            sinceChange = hasEscapeOnlyClosed ? SecondsOfDoubleClick : 0;
            changedBy = isResultPending ? std::optional(lastAction) : std::nullopt;
        }
        if (!isAwaited) isResultPending = false;
        isAwaited = false;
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
