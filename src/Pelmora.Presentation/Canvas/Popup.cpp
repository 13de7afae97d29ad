#include "Pelmora.Presentation/Canvas/Popup.h"

#include <algorithm>

#include "Pelmora.Presentation/Canvas/Curves.h"

namespace Pelmora::Presentation {

namespace {

// The smallest move that brings the group inside the safe area; where that is too small, the popup shrinks as well.
Canvas InsideSafeArea(const Canvas& page, const Rect& group) {
    const Rect safe = page.SafeArea();
    const float fit = std::min({1.f, safe.Width / page.Map(group).Width, safe.Height / page.Map(group).Height});
    const Canvas canvas = fit == 1
        ? page
        : page.Placed(page.Map(group).Center() - group.Center() * (page.Scale() * fit), page.Scale() * fit);
    const Rect area = canvas.Map(group);
    return canvas.Moved({std::clamp(area.X, safe.X, std::max(safe.X, safe.XMax() - area.Width)) - area.X,
        std::clamp(area.Y, safe.Y, std::max(safe.Y, safe.YMax() - area.Height)) - area.Y});
}

}  // namespace

void PopupOpeningAnimation::SetIdentity(std::string_view next) {
    if (next == identity) return;
    identity = next;
    openedAt = clock.Now().Milliseconds;
}

float PopupOpeningAnimation::Progress() const {
    if (identity.empty()) return 1;
    const auto elapsed = std::max<std::int64_t>(0, clock.Now().Milliseconds - openedAt);
    return std::min(1.f, static_cast<float>(elapsed) / DurationMilliseconds);
}

Platform::Matrix PopupOpeningAnimation::Matrix(const Rect& panel) const {
    return Platform::Matrix::Scaling(PopupScale(Progress()), panel.Center());
}

PopupScope::PopupScope(const Canvas& page, const PopupFrame& frame, const PopupOpeningAnimation& opening)
    : Canvas(InsideSafeArea(page, frame.Group)), panelCorner(frame.Panel.Position()) {
    page.Fill(std::string(frame.Id) + ".dimmer", frame.Dimmer);
    swing.emplace(opening.Matrix(Map(frame.Panel)));
}

PopupScope::~PopupScope() {
    if (Gui::Current().IsInput()) Gui::Use();
}

bool PopupScope::CloseButton(std::string_view id, Vec2 offset, bool enabled) const {
    const Rect area{panelCorner.X + offset.X, panelCorner.Y + offset.Y, 150, 150};
    Art("Truck0/UI/btn-close", area);
    return BackButton(id, area, enabled);
}

}  // namespace Pelmora::Presentation
