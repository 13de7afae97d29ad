#pragma once

#include <string_view>

#include "Pelmora.Core.Application/Navigation/ToastQueue.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// Where a toast appears on the screen. It must not hide controls that the player may press now.
enum class ToastPlace { Bottom, AboveBar, Top };

// A toast: a dark panel with a short message, which slides in from the nearer edge of the screen.
namespace GlobalToastView {

void Draw(const Canvas& screen, const Core::Application::ToastQueue& toast, ToastPlace place);
// Draws a message that looks like a toast but stays. `slide` goes from 0 (outside the screen) to 1 (in position).
void DrawPanel(const Canvas& screen, std::string_view id, std::string_view text, ToastPlace place = ToastPlace::Bottom,
    float slide = 1, float opacity = 1);
// The canvas on which toasts are drawn: in small windows they are enlarged.
Canvas Place(const Canvas& screen);
// How far down toasts at the top of the screen can reach, in pixels.
float BottomAtTop(const Canvas& page);
// The area of a toast's panel on the canvas that Place() returned.
Rect PanelRect(const Canvas& screen, float textHeight, ToastPlace place = ToastPlace::Bottom, float slide = 1);

}  // namespace GlobalToastView

}  // namespace Pelmora::Presentation
