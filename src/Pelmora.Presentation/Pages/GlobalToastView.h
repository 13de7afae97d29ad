#pragma once

#include <string_view>

#include "Pelmora.Core.Application/Navigation/ToastQueue.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// Where a toast appears. The caller chooses a position where it hides no buttons.
enum class ToastPlace { Bottom, AboveBar, Top };

// A toast: a dark panel with a short message, which slides in from the edge of the screen.
namespace GlobalToastView {

void Draw(const Canvas& screen, const Core::Application::ToastQueue& toast, ToastPlace place);
// Draws a message that looks like a toast but stays. `slide` goes from 0 (outside the screen) to 1 (in position).
void DrawPanel(const Canvas& screen, std::string_view id, std::string_view text, ToastPlace place = ToastPlace::Bottom,
    float slide = 1, float opacity = 1);
// Returns the canvas for toasts, which is enlarged in small windows.
Canvas Place(const Canvas& screen);
// Toasts at the top of the screen end above this Y position, in pixels.
float BottomAtTop(const Canvas& page);
// The area of a toast's panel. `screen` must be the canvas that Place() returns.
Rect PanelRect(const Canvas& screen, float textHeight, ToastPlace place = ToastPlace::Bottom, float slide = 1);

}  // namespace GlobalToastView

}  // namespace Pelmora::Presentation
