/*
 * Places a page's back button at its upper left corner and reports when it is pressed. The picture
 * and the hit area share one rectangle from BackButtonArea(), while AreaBelowBackButton() assumes
 * the default inset.
 */
#include "Pelmora.Presentation/Canvas/BackButton.h"

namespace Pelmora::Presentation {

Rect BackButtonArea(const Canvas& page, Vec2 inset) {
    // Phones have round corners, which would cut off the button.
    if (page.IsPhone()) inset.X += 60;
    const Vec2 corner = page.Unmap(page.CornerArea()).Position();
    return {corner.X + inset.X, corner.Y + inset.Y, 200, 200};
}

bool BackButton(const Canvas& page, std::string_view id, Vec2 inset, bool enabled) {
    const Rect area = BackButtonArea(page, inset);
    page.Art("Truck0/UI/btn-back", area);
    return page.BackButton(id, area, enabled);
}

Rect AreaBelowBackButton(const Canvas& page, float margin) {
    const Rect& screen = page.Viewport();
    const float top = page.Map(BackButtonArea(page)).YMax();
    // At a scale of 0.5, a margin of 40 design units leaves 20 pixels free.
    return {screen.X, top, screen.Width, page.SafeArea().YMax() - margin * page.Scale() - top};
}

}  // namespace Pelmora::Presentation
