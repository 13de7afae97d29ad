#include "Pelmora.Presentation/Gameplay/GameplayModalView.h"

#include <algorithm>

namespace Pelmora::Presentation {

namespace {

constexpr Vec2 ResumeSize{629, 158};
constexpr LabelStyle ResumeLabel{.Size = 60, .Font = LabelFont::SemiBold};

constexpr PopupFrame ReturnFrame{.Id = "return", .Panel = {1082, 696, 1675, 1167}, .Group = {1082, 696, 1675, 1167}};
constexpr Rect ReturnBody{1317, 1140, 1206, 350}, ReturnAction{1619, 1548, 602, 140};
constexpr LabelStyle ReturnMessage{.Size = 80, .WordWrap = true};
constexpr LabelStyle ReturnLabel{.Size = 68, .Font = LabelFont::SemiBold};

}  // namespace

bool GameplayModalView::DrawPause(
    const Canvas& screen, const PopupOpeningAnimation& opening, std::string_view resumeText, IPauseMrecSlot* slot) {
    const Rect safe = screen.Unmap(screen.SafeArea());
    const Rect banner = slot ? slot->ResolveSlot(screen.SafeArea()) : Rect{};
    const Rect place = screen.Unmap(banner);
    const float top = slot ? place.YMax() + 0.08f * place.Height : safe.Center().Y - ResumeSize.Y / 2;
    const Rect resume{safe.Center().X - ResumeSize.X / 2, top, ResumeSize.X, ResumeSize.Y};

    PopupScope popup(screen, {.Id = "pause", .Panel = resume, .Group = resume}, opening);
    if (slot && Gui::IsRepaint() && opening.Progress() >= 1) slot->ReportVisible(banner);
    popup.Art("Truck0/UI/btn-resume", resume);
    popup.Label("pause.resume.text", {resume.X + 0.3f * resume.Width, resume.Y, 0.65f * resume.Width, resume.Height},
        resumeText, ResumeLabel);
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
    if (popup.Button("return.confirm", ReturnAction)) return GameplayReturnChoice::Leave;
    return GameplayReturnChoice::None;
}

Rect GameplayModalView::PauseMrecRect(const Rect& area) {
    const float side = std::min(area.Height * 420 / 900, area.Width * 0.38f);
    return {area.Center().X - side / 2, area.Y + 0.23f * area.Height, side, side / 1.2f};
}

}  // namespace Pelmora::Presentation
