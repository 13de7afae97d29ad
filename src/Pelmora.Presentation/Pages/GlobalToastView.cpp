/*
 * Draws a message panel that slides in from the top or bottom edge. Draw takes text, slide and
 * opacity from the queue, and DrawPanel does the drawing for it and for messages that stay. Place
 * chooses the canvas, the text is measured on it, and PanelRect turns that height into an area.
 * BottomAtTop takes the same path with the largest text height, so other content can keep clear of
 * a toast at the top.
 */
#include "Pelmora.Presentation/Pages/GlobalToastView.h"

#include <algorithm>
#include <string>

#include "Pelmora.Presentation/Gameplay/GameplayFooterView.h"

namespace Pelmora::Presentation {

namespace {

constexpr float Width = 2004, LeastHeight = 221, TextInset = 93, EdgeInset = 31;
constexpr float LargestTextHeight = 270;  // of a message with three lines, the longest that the game shows
constexpr float WidthBetweenCorners = 2300;  // keeps a toast at the top away from the back button
constexpr float Round = 55, Frame = 14;
constexpr Color Wood = Color::Bytes(219, 163, 122), Slate = Color::Bytes(92, 50, 42);
constexpr LabelStyle Message{.Size = 70, .WordWrap = true, .Color = PlayerColors::White};

}  // namespace

void GlobalToastView::Draw(const Canvas& screen, const Core::Application::ToastQueue& toast, ToastPlace place) {
    if (!toast.IsVisible()) return;
    DrawPanel(screen, "global.toast", toast.Content(), place, static_cast<float>(toast.SlideProgress()),
        static_cast<float>(toast.Opacity()));
}

void GlobalToastView::DrawPanel(
    const Canvas& page, std::string_view id, std::string_view text, ToastPlace place, float slide, float opacity) {
    // 0 for the other places, which makes the translation below have no effect.
    const float bar = place == ToastPlace::AboveBar ? GameplayFooterView::Height : 0;
    // PanelRect ignores the bar at the bottom of a kitchen. So this moves the toast up by the bar's height while the
    // toast slides in.
    const Gui::TransformScope raised(Platform::Matrix::Translation({0, -slide * bar * page.Scale()}));
    const Canvas screen = Place(page);
    const float column = Width - 2 * TextInset;
    // The text is measured with the same style and column width, 2004 - 2 * 93 = 1818, as the
    // label below. Otherwise it could wrap into more lines than the panel has room for.
    const Rect panel = PanelRect(screen, screen.TextHeight(text, Message, column), place, slide);
    const Gui::TintScope faded(PlayerColors::Opacity(opacity));
    // The frame is a full panel under a smaller one. The inner radius is 55 - 14 = 41, which keeps
    // the border even around the corners.
    screen.Solid(std::string(id) + ".frame", panel, Wood, Round);
    screen.Solid(std::string(id) + ".panel",
        {panel.X + Frame, panel.Y + Frame, panel.Width - 2 * Frame, panel.Height - 2 * Frame}, Slate, Round - Frame,
        opacity);
    screen.Label(std::string(id) + ".text", {panel.X + TextInset, panel.Y - 8, column, panel.Height}, text, Message);
}

Canvas GlobalToastView::Place(const Canvas& screen) {
    const float left = (Canvas::DesignSize.X - WidthBetweenCorners) / 2;
    const Rect widestLine{left, Canvas::DesignSize.Y / 2, WidthBetweenCorners, 1};
    return screen.Readable(widestLine);
}

float GlobalToastView::BottomAtTop(const Canvas& page) {
    const Canvas screen = Place(page);
    // Uses the default slide of 1, the final position, and a panel 270 + 120 = 390 units high.
    return screen.Map(PanelRect(screen, LargestTextHeight, ToastPlace::Top)).YMax();
}

Rect GlobalToastView::PanelRect(const Canvas& screen, float textHeight, ToastPlace place, float slide) {
    const bool isAtTop = place == ToastPlace::Top;
    // Text up to 101 units high gets the least height of 221.
    const float height = std::max(LeastHeight, textHeight + 120);
    const Rect view = screen.Unmap(screen.Viewport()), free = screen.Unmap(screen.CornerArea());
    // The hidden position lies just outside the viewport, the shown one 31 units inside the corner
    // area. If both areas end at 2160 and the height is 221, a bottom toast moves from 2160 to
    // 1908 and is at 2034 when slide is 0.5.
    const float hidden = isAtTop ? view.Y - height : view.YMax();
    const float shown = isAtTop ? free.Y + EdgeInset : free.YMax() - EdgeInset - height;
    return {view.Center().X - Width / 2, hidden + slide * (shown - hidden), Width, height};
}

}  // namespace Pelmora::Presentation
