#include "Pelmora.Presentation/Canvas/Popup.h"

#include <algorithm>

#include "Pelmora.Presentation/Canvas/Curves.h"

namespace Pelmora::Presentation {

namespace {

Canvas Place(const Canvas& page, const PopupFrame& frame) {
    if (frame.Group == Rect{}) return page;
    // The area that must stay on the screen is made equally wide on both sides of the panel. Otherwise Readable() could
    // move the panel away from the centre.
    const float middle = frame.Panel.Center().X;
    const float side = std::max(middle - frame.Group.X, frame.Group.XMax() - middle);
    return page.Readable({middle - side, frame.Group.Y, 2 * side, frame.Group.Height});
}

}  // namespace

void PopupOpeningAnimation::SetIdentity(std::string_view next) {
    if (next == identity) return;
    identity = next;
    openedAt = paintedAt = clock.Now().Milliseconds;
}

float PopupOpeningAnimation::Progress() const {
    if (identity.empty()) return 1;
    // If the computer is slow, time passes between a repaint and the next press. The popup must not grow meanwhile, or
    // the press would miss the button that the player sees. It also stands still while a button is pressed.
    if (Gui::IsRepaint() && Gui::HotControl() == Gui::NoControl) paintedAt = clock.Now().Milliseconds;
    const auto elapsed = std::max<std::int64_t>(0, paintedAt - openedAt);
    return std::min(1.f, static_cast<float>(elapsed) / DurationMilliseconds);
}

Platform::Matrix PopupOpeningAnimation::Matrix(const Rect& panel) const {
    return Platform::Matrix::Scaling(PopupScale(Progress()), panel.Center());
}

PopupScope::PopupScope(const Canvas& page, const PopupFrame& frame, const PopupOpeningAnimation& opening)
    : Canvas(Place(page, frame)), panelCorner(frame.Panel.Position()), blocker(frame.Blocker) {
    page.Fill(std::string(frame.Id) + ".dimmer", frame.Dimmer);
    // While the popup is new, its buttons ignore presses that were meant for the page below.
    Gui::Cover(opening.Identity());
    swing.emplace(opening.Matrix(Map(frame.Panel)));
}

PopupScope::~PopupScope() {
    // A tap beside the popup's buttons must not reach the page. A disabled popup leaves the tap to the popup above it.
    if (!Gui::IsEnabled()) return;
    if (Gui::Current().IsInput()) Gui::Use();
    swing.reset();  // the opening animation must not scale the area in the record
    if (!blocker.empty()) GameplayDrawObservation::Emit(Observer(), "hit", blocker, Viewport());
}

bool PopupScope::CloseButton(std::string_view id, Vec2 offset, bool enabled) const {
    const Rect area{panelCorner.X + offset.X, panelCorner.Y + offset.Y, 150, 150};
    Art("Truck0/UI/btn-close", area);
    return BackButton(id, area, enabled);
}

}  // namespace Pelmora::Presentation
