/*
 * Turns pointer and wheel events into an offset that stays within the content. A press is only
 * remembered at first; once it becomes a drag, the scroller takes the hot control and uses the
 * events. Update() must see a press before the content's buttons do, because it ignores presses
 * while another control is hot.
 */
#include "Pelmora.Presentation/Canvas/Scroller.h"

#include <algorithm>
#include <cmath>

namespace Pelmora::Presentation {

using Platform::EventType;

void Scroller::Update(const Rect& area, float contentLength, bool enabled) {
    // Content shorter than the area gives 0, so it cannot scroll.
    const float mostOffset = std::max(0.f, contentLength - Along(area.Size()));
    offset = std::clamp(offset, 0.f, mostOffset);
    const auto event = Gui::Current();
    const auto endDrag = [&] {
        if (dragging && Gui::HotControl() == Gui::IdOf(id)) Gui::SetHotControl(Gui::NoControl);
        pressed = dragging = false;
    };
    const bool isCancelled = event.RawType == EventType::Ignore;
    if (!enabled || !Gui::IsEnabled() || isCancelled) return endDrag();

    // A release anywhere on the screen ends the drag, even if another control has used the event.
    if (event.RawType == EventType::MouseUp) {
        // The release of a mere tap stays unused, for the button under it.
        if (dragging) Gui::Use();
        return endDrag();
    }
    const bool isInside = area.Contains(event.Pointer) && Gui::Clip().Contains(event.Pointer);
    if (event.Type == EventType::MouseDown && isInside && Gui::HotControl() == Gui::NoControl) {
        pressed = true;
        pressedAt = Along(event.Pointer);
        offsetAtPress = offset;
    } else if (event.Type == EventType::MouseDrag && pressed) {
        const float moved = Along(event.Pointer) - pressedAt;
        if (!dragging && std::abs(moved) <= TapPixels) return;
        dragging = true;
        Gui::SetHotControl(Gui::IdOf(id));
        // Counts from the press, not the last event: offset 100, pressed at 500 and dragged to
        // 450, gives 150.
        offset = std::clamp(offsetAtPress - moved, 0.f, mostOffset);
        Gui::Use();
    } else if (event.Type == EventType::ScrollWheel && !pressed) {  // works wherever the pointer is
        // The stronger wheel axis counts, so a vertical wheel also scrolls a row.
        const float turned = std::abs(event.Wheel.X) > std::abs(event.Wheel.Y) ? event.Wheel.X : event.Wheel.Y;
        offset = std::clamp(offset + turned * WheelPixels, 0.f, mostOffset);
        Gui::Use();
    }
}

}  // namespace Pelmora::Presentation
