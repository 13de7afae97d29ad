#include "Pelmora.Presentation/Gameplay/GameplayModalView.h"

#include <algorithm>

#include "Pelmora.Presentation/Gameplay/GameplayFooterView.h"

namespace Pelmora::Presentation {

namespace {

constexpr Vec2 ResumeSize{629, 158};

constexpr float ZoomWithoutBanner = 1.5f;  // zoom of the resume button if the pause dialog shows no ad banner
constexpr float ResumeWidth = 0.75f;  // width of the resume button, relative to the ad banner's width
constexpr float ResumeGap = 0.08f;    // distance between banner and resume button, relative to the banner's height

constexpr PopupFrame ReturnFrame{.Id = "return", .Panel = {1082, 696, 1675, 1167}, .Group = {1082, 696, 1675, 1167}};
constexpr Rect ReturnBody{1317, 1140, 1206, 350}, ReturnAction{1619, 1548, 602, 140};
constexpr LabelStyle ReturnMessage{.Size = 80, .WordWrap = true};
constexpr LabelStyle ReturnLabel{.Size = 68, .Font = LabelFont::SemiBold};

}  // namespace

bool GameplayModalView::DrawPause(
    const Canvas& screen, const PopupOpeningAnimation& opening, std::string_view resumeText, IPauseMrecSlot* slot) {
    // The banner and the button must not cover the bar at the bottom, which the player can still use.
    Rect room = screen.SafeArea();
    const float bar = screen.Viewport().YMax() - GameplayFooterView::Height * screen.Scale();
    room.Height = std::min(room.YMax(), bar) - room.Y;
    const bool hasBanner = slot && slot->HasBanner();
    const Rect bannerPixels = PauseMrecRect(room), banner = screen.Unmap(bannerPixels);

    const Vec2 middle = screen.Unmap(screen.SafeArea()).Center();
    const float zoom = hasBanner ? ResumeWidth * banner.Width / ResumeSize.X : ZoomWithoutBanner;
    const Vec2 size = ResumeSize * zoom;
    const Rect resume{middle.X - size.X / 2,
        hasBanner ? banner.YMax() + ResumeGap * banner.Height : middle.Y - size.Y / 2, size.X, size.Y};
    const Rect panel = hasBanner ? Rect{banner.X, banner.Y, banner.Width, resume.YMax() - banner.Y} : resume;

    // A popup with an ad banner has no group, so that it is not moved: the ad appears exactly at `bannerPixels`.
    const Rect group = hasBanner ? Rect{} : resume;
    PopupScope popup(screen, {.Id = "pause", .Panel = panel, .Group = group}, opening);
    if (hasBanner && Gui::IsRepaint() && opening.Progress() >= 1) slot->ReportVisible(bannerPixels);
    popup.Art("Truck0/UI/btn-resume", resume, zoom);
    popup.Label("pause.resume.text", {resume.X + 0.3f * resume.Width, resume.Y, 0.65f * resume.Width, resume.Height},
        resumeText, {.Size = 60 * zoom, .Font = LabelFont::SemiBold});
    return popup.Button("pause.resume", resume);
}

GameplayReturnChoice GameplayModalView::DrawReturn(
    const Canvas& screen, const PopupOpeningAnimation& opening, std::string_view message, std::string_view leaveText) {
    PopupScope popup(screen, ReturnFrame, opening);
    popup.Art("Truck0/UI/popup-small", ReturnFrame.Panel);
    popup.Label("return.body", ReturnBody, message, ReturnMessage);
    popup.Art("Truck0/UI/btn-grey", ReturnAction);
    popup.Label("return.confirm.text", ReturnAction, leaveText, ReturnLabel);
    if (popup.CloseButton("return.close", {1500, 105})) return GameplayReturnChoice::Stay;
    // The player loses the run by leaving, so this button ignores the second press of a double click.
    if (popup.CostlyButton("return.confirm", ReturnAction)) return GameplayReturnChoice::Leave;
    return GameplayReturnChoice::None;
}

Rect GameplayModalView::PauseMrecRect(const Rect& area) {
    const float margin = 0.04f * area.Height;
    // An "MREC" banner has 300 × 250 points. With the resume button, it needs a height of 360 points.
    const float pixelsPerPoint = std::min(area.Height / 360, (area.Width - 2 * margin) / 300);
    const float width = 300 * pixelsPerPoint, height = 250 * pixelsPerPoint;
    const float buttonHeight = ResumeWidth * width * ResumeSize.Y / ResumeSize.X;
    const float below = ResumeGap * height + buttonHeight;
    const float centred = area.Center().Y - height / 2, lowest = area.YMax() - margin - below - height;
    return {area.Center().X - width / 2, std::min(centred, lowest), width, height};
}

}  // namespace Pelmora::Presentation
