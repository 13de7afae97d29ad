#pragma once

#include <cstddef>
#include <optional>
#include <vector>

#include "Platform.Engine/Gui/Event.h"

namespace Platform::Gui {

enum class ButtonKind { Plain, Back, Costly };

constexpr Rect EscapeKey{-1e6f, -1e6f, 1, 1};  // the Escape key counts as a button that is far from all others

// Finds stray presses, which buttons must ignore: the second press of a double click, and a press on something that has
// only just appeared. In these rules,
// - the screen changes when a page or popup appears or disappears,
// - a finger is as wide as 1/16 of the screen's height, but at least 40 pixels,
// - a costly button is one that spends, deletes or replaces something.
//
// After a press has changed the screen:
// - Buttons within one finger of that press ignore presses for 0.5 seconds. If that press or the button leads back,
//   they do so for 0.85 seconds. All other buttons accept presses at once, except costly ones.
// - Costly buttons ignore all presses for 0.3 seconds, or for 0.5 seconds if the player had to wait for the change.
// - If Escape has only closed something, all buttons accept presses at once, because the player has seen them before.
//
// After the screen has changed by itself:
// - All buttons ignore all presses for 0.5 seconds.
//
// After any press, even an ignored one:
// - Costly buttons within 2.5 fingers of it ignore presses for 0.5 seconds, or for 0.85 seconds if a button has acted.
//   Each further press there starts this time again.
// - Exception: after a press has changed the screen, the player may press a new costly button too early. If that is
//   more than 2.5 fingers away from the first press, it does not count here, and the player can try again at once.
//
// If the screen changes between press and release, no button acts.
class Presses {
public:
    // Call this before each pass of an event.
    void BeginPass(const Event& event, const Rect& screen);
    // Whether a button of this kind under the pointer accepts the current press.
    bool Accepts(ButtonKind kind) const;
    // Whether the current press began on the button that acted last, less than half a second after it did.
    bool IsSecondPress() const { return isSecondPress; }
    // Records that the current press has made a button act.
    void RecordAction(const Rect& control, bool leadsBack);
    // Names a page or popup that is on the screen. Call this in each pass.
    void Cover(std::size_t id) { covers.push_back(id); }
    // Tells that the last action will change the screen later. Call this in each repaint until then.
    void Await() { isAwaited = true; }
    // Call this after all passes of an event. Returns whether the screen has changed since the last repaint.
    bool EndPasses(const Event& event);
    void Advance(double seconds);

private:
    struct Press {
        Vec2 Position;
        double Age = 0;
    };
    // A press that has made a button act.
    struct Action : Press {
        Rect Control;
        bool LeadsBack = false;
    };

    // Whether the current press is at most this many fingers away from another one.
    bool IsNear(const Press& other, float fingers = 1) const;
    // Whether the player has had time to see the last change of the screen, and to aim.
    bool IsSeen() const;

    Vec2 position;  // of the current event
    float fingerWidth = 0;  // in pixels
    std::vector<Press> recent;  // last presses; costly buttons near one of them ignore the next press
    Action lastAction;
    bool isSecondPress = false;
    bool isResultPending = false;  // the last action may still change the screen
    bool isAwaited = false;  // Await was called since the last repaint

    std::vector<std::size_t> covers, shownCovers;  // pages and popups of the current event, and of the last repaint
    double sinceChange = 1;  // seconds since the screen changed
    std::optional<Action> changedBy;  // the action that changed the screen; none if it changed by itself
};

}  // namespace Platform::Gui
