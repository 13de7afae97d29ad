#pragma once

#include <string_view>

#include "Pelmora.Core.Application/Navigation/ToastQueue.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// The dark panel with a short message that slides in from below.
namespace GlobalToastView {

// `below` stays free at the lower edge, in design units.
void Draw(const Canvas& screen, const Core::Application::ToastQueue& toast, float below = 0);
// The same look for a message that stays. `slide` goes from 0, below the screen, to 1.
void DrawPanel(const Canvas& screen, std::string_view id, std::string_view text, float slide = 1, float opacity = 1);
// What messages are drawn on, and where on it.
Canvas Place(const Canvas& screen);
Rect PanelRect(const Canvas& screen, float textHeight, float slide = 1);

}  // namespace GlobalToastView

}  // namespace Pelmora::Presentation
