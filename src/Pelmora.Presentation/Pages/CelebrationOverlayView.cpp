/*
 * Draws one moment of the celebration from a snapshot and keeps no state of its own. The poppers
 * stand in the lower corners of the viewport, and each piece of confetti is placed by its offset
 * from the mouth of its popper. PopperRect is the base for both, so pictures and confetti stay
 * together.
 */
#include "Pelmora.Presentation/Pages/CelebrationOverlayView.h"

#include <string>

namespace Pelmora::Presentation {

namespace {

constexpr Vec2 PopperSize{600, 800};
constexpr Vec2 Mouth{266, 180};  // where the confetti leaves the right popper
constexpr Vec2 ConfettiSizes[] = {
    {94, 112}, {112, 117}, {82, 83}, {118, 124}, {101, 109}, {115, 110}, {99, 92}, {101, 105}};

}  // namespace

void CelebrationOverlayView::Draw(const Canvas& screen, const Core::Application::CelebrationSnapshot& celebration) {
    if (!celebration.IsActive || !Gui::IsRepaint()) return;
    if (celebration.PopperVisible) {
        const std::string popper =
            "GlobalPages/Celebration/party-popper/popper" + std::to_string(celebration.PopperFrameIndex);
        const Rect left = PopperRect(screen, true), right = PopperRect(screen, false);
        {
            // Maps x to 2c - x, where c is the popper's centre in pixels: with c = 300, 100
            // becomes 500. The popper therefore flips in place.
            const Gui::TransformScope mirrored(Platform::Matrix{.A = -1, .X = 2 * screen.Map(left).Center().X});
            screen.Art("celebration.popper.left", popper, left);
        }
        screen.Art("celebration.popper.right", popper, right);
    }
    // Does not depend on PopperVisible, so confetti can fly on after the poppers are gone.
    for (const auto& particle : celebration.Confetti) {
        // The index picks both the size and the picture, and must be from 0 to 7.
        const Vec2 size = ConfettiSizes[particle.ArtworkIndex];
        const Vec2 at = EmitterPoint(screen, particle.IsLeft) +
            Vec2{static_cast<float>(particle.OffsetX), static_cast<float>(particle.OffsetY)};
        const Rect area{at.X - size.X / 2, at.Y - size.Y / 2, size.X, size.Y};
        // Each piece turns around its own centre, and the scope ends before the next piece.
        const Gui::TransformScope spun(
            Platform::Matrix::Rotation(static_cast<float>(particle.RotationDegrees), screen.Map(area).Center()));
        screen.Art("celebration.confetti." + std::to_string(particle.ParticleIndex),
            "GlobalPages/Celebration/confetti/c" + std::to_string(particle.ArtworkIndex), area);
    }
}

Rect CelebrationOverlayView::PopperRect(const Canvas& screen, bool left) {
    const Rect view = screen.Unmap(screen.Viewport());
    return {left ? view.X : view.XMax() - PopperSize.X, view.YMax() - PopperSize.Y, PopperSize.X, PopperSize.Y};
}

Vec2 CelebrationOverlayView::EmitterPoint(const Canvas& screen, bool left) {
    const Rect popper = PopperRect(screen, left);
    // The left picture is mirrored, so its mouth is 600 - 266 = 334 units from its left edge.
    return popper.Position() + Vec2{left ? PopperSize.X - Mouth.X : Mouth.X, Mouth.Y};
}

}  // namespace Pelmora::Presentation
