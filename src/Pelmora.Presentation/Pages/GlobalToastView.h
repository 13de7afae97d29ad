#pragma once

#include <string_view>

#include "Pelmora.Core.Application/Navigation/ToastQueue.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// Where a message lies, so that it hides nothing that may be pressed now.
enum class ToastPlace { Bottom, AboveBar, Top };

// The dark panel with a short message that slides in from the nearer edge.
namespace GlobalToastView {

void Draw(const Canvas& screen, const Core::Application::ToastQueue& toast, ToastPlace place);
// The same look for a message that stays. `slide` goes from 0, outside the screen, to 1.
void DrawPanel(const Canvas& screen, std::string_view id, std::string_view text, ToastPlace place = ToastPlace::Bottom,
    float slide = 1, float opacity = 1);
// What messages are drawn on, and where on it.
Canvas Place(const Canvas& screen);
// How far down the screen the longest message at the top reaches, in pixels.
float BottomAtTop(const Canvas& page);
Rect PanelRect(const Canvas& screen, float textHeight, ToastPlace place = ToastPlace::Bottom, float slide = 1);

}  // namespace GlobalToastView

}  // namespace Pelmora::Presentation
