#pragma once

#include <cstddef>
#include <optional>
#include <vector>

#include "Platform.Engine/Gui/Event.h"

namespace Platform::Gui {

enum class ButtonKind { Plain, Back, Costly };

constexpr Rect EscapeKey{-1e6f, -1e6f, 1, 1};  // a place of its own, far from every other

// What a press may reach, and when. Whoever presses twice in one place means it once, and nobody means what they have not
// seen yet:
//
// - Presses that follow each other in one place are one click, heard or not. What costs something hears only the first.
// - What a press has brought hears no other in its place for half a second, and no slow double click where one of the two
//   leads back. Elsewhere it hears at once, and what costs something after 0.3 seconds.
// - What has come, or been uncovered, by itself hears none for half a second, nor does what costs something after a wait.
// - What Escape has only uncovered was seen before, and hears at once.
class Presses {
public:
    // Before each pass of an event.
    void BeginPass(const Event& event, const Rect& screen);
    // Whether a button that lies here hears this press.
    bool Reach(ButtonKind kind) const;
    // Whether this press began on the control, or the key, that acted last, less than half a second after it did.
    bool IsSecondPress() const { return isSecondPress; }
    // This press has made a control act.
    void Act(const Rect& control, bool leadsBack);
    // What covers the screen is named in each pass.
    void Cover(std::size_t id) { covers.push_back(id); }
    // What the last deed brings has not come yet.
    void Await() { isAwaited = true; }
    // After all passes of an event; whether something has come or gone.
    bool EndPasses(const Event& event);
    void Advance(double seconds);

private:
    struct Press {
        Vec2 Place;
        double Age = 0;
    };
    struct Deed : Press {
        Rect Control;
        bool LedBack = false;
    };

    bool IsNear(const Press& other, float fingers = 1) const;
    // Whether there was time to see what came last, and to aim at it.
    bool IsSeen() const;

    Vec2 place;  // of this event
    float finger = 0;  // how wide it is
    std::vector<Press> recent;
    Deed last;
    bool isSecondPress = false;
    bool isOutcomeUnseen = false;  // what the last deed brings
    bool isAwaited = false;

    std::vector<std::size_t> covers, coversSeen;  // of this event, and of the last painting
    double sinceNews = 1;  // since these have changed
    std::optional<Deed> newsBroughtBy;
};

}  // namespace Platform::Gui
