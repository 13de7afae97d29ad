#pragma once

#include <cstddef>
#include <optional>
#include <vector>

#include "Platform.Engine/Gui/Event.h"

namespace Platform::Gui {

enum class ButtonKind { Plain, Back, Costly };

constexpr Rect EscapeKey{-1e6f, -1e6f, 1, 1};  // Escape counts as a button far outside the screen

// Finds presses that buttons must ignore: the second press of a double click, and a press on something that has only
// just appeared. In these rules,
// - the screen changes when a page or popup appears or disappears,
// - a finger is as wide as 1/16 of the screen's height, but at least 40 pixels,
// - a costly button is one that spends, deletes or replaces something.
//
// After a press has changed the screen:
// - Buttons within one finger of that press ignore presses for 0.5 seconds, back buttons for 0.85 seconds.
// - If the press was on a back button, all buttons within one finger of it ignore presses for 0.85 seconds.
// - Costly buttons everywhere ignore presses for 0.3 seconds, or for 0.5 seconds if the player had to wait for the
//   change.
// - Exception: if Escape has only closed something, all buttons accept presses at once.
//
// After the screen has changed by itself, all buttons ignore presses for 0.5 seconds.
//
// After any press, even an ignored one:
// - Costly buttons within 2.5 fingers of it ignore presses for 0.5 seconds, or for 0.85 seconds if a button has acted.
// - Exception: after a press has changed the screen, while costly buttons everywhere still ignore presses, a press that
//   makes no button act has no such effect if it is more than 2.5 fingers away from the press that changed the screen.
//
// If the screen changes between press and release, no button acts.
class Presses {
public:
    // The caller must call this each time before a view handles an event.
    void BeginPass(const Event& event, const Rect& screen);
    // Whether a button of this kind under the pointer accepts the current press.
    bool Accepts(ButtonKind kind) const;
    // Whether the player has pressed the same button, or Escape, twice within half a second.
    bool IsSecondPress() const { return isSecondPress; }
    // Must be called when a press makes a button act. `control` is the button's area, `leadsBack` tells whether the
    // button is a back button.
    void RecordAction(const Rect& control, bool leadsBack);
    // Must be called for each page and popup on the screen, each time the views handle an event or a repaint. From
    // these calls, Presses knows when the screen has changed and buttons must ignore hasty presses.
    void Cover(std::size_t id) { pageIds.push_back(id); }
    // Call this in each repaint while a page is loading after a press. The page then counts as opened by that press.
    void Await() { isPageLoading = true; }
    // The caller must call this when all views have handled an event. Returns whether another page or popup has opened
    // or closed since the last repaint.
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

    // Whether the distance between the current press and `other` is at most this many finger widths.
    bool IsNear(const Press& other, float fingers = 1) const;
    // Whether the player has had time to see the last change of the screen.
    bool IsSeen() const;

    Vec2 position;  // of the current event
    float fingerWidth = 0;  // in pixels
    std::vector<Press> recent;  // a new press near one of these must not spend, delete or replace anything
    Action lastAction;
    bool isSecondPress = false;
    bool isChangePending = false;  // the last press of a button may still change the screen
    bool isPageLoading = false;  // a press opens a page that is still loading; each repaint resets this to false

    std::vector<std::size_t> pageIds, paintedPageIds;  // ids of the pages and popups now, and in the last repaint
    double sinceChange = 1;  // seconds since the screen changed
    std::optional<Action> changedBy;  // the action that changed the screen; none if it changed by itself
};

}  // namespace Platform::Gui
