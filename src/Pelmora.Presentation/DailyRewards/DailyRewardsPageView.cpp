#include "Pelmora.Presentation/DailyRewards/DailyRewardsPageView.h"

#include <string>

#include "Pelmora.Presentation/Canvas/BackButton.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"

namespace Pelmora::Presentation {

namespace {

using Core::Application::DailyRewardPagePhase;
using Core::Domain::DailyRewardPolicy;
using Core::Domain::DailyRewardTaskStatus;
using LocalizedTextRendering::Resolve;
using LocalizedTextRendering::ResolveFormatted;

constexpr Color Background = Color::Bytes(137, 114, 110);
constexpr Rect Illustration{74, 348, 3676, 1861}, Title{524, 989, 412, 135}, Subtitle{505, 1094, 470, 106};
constexpr Rect Visible{90, 450, 3640, 1760};  // on every screen
constexpr Rect Message{1250, 1990, 1840, 135}, Retry{2737, 2013, 361.2f, 84};
constexpr float Rows[] = {661, 920, 1189, 1468, 1737}, Lines[] = {851, 1114, 1389, 1662};
constexpr Vec2 Texts[] = {{1259, 652}, {1261, 914}, {1255, 1184}, {1257, 1463}, {1264, 1727}};

constexpr LabelStyle Body{.Size = 80, .Alignment = Platform::TextAnchor::MiddleLeft, .RichText = true};
constexpr LabelStyle TitleText{.Size = 80, .Color = Color::Bytes(196, 122, 125)};
constexpr LabelStyle SubtitleText{.Size = 90, .Font = LabelFont::SemiBold};
constexpr LabelStyle RetryText{.Size = 56};
constexpr LabelStyle Amount{.Size = 80, .Font = LabelFont::SemiBold};

std::string_view ButtonOf(DailyRewardTaskStatus status) {
    switch (status) {
        case DailyRewardTaskStatus::Claimed: return "Truck0/UI/reward-claimed";
        case DailyRewardTaskStatus::Available: return "Truck0/UI/reward-diamond";
        default: return "Truck0/UI/reward-locked";
    }
}

// True when the player claims the task's gems.
bool DrawTask(const Canvas& page, std::size_t index, const DailyRewardsPageView::Model& model) {
    const auto* task = model.Today ? &model.Today->Tasks()[index] : nullptr;
    const auto status = task ? task->Status : DailyRewardTaskStatus::Locked;
    const auto number = std::to_string(index);
    const Rect button{2742, Rows[index], 356, 135};
    page.Art(ButtonOf(status), button);
    page.Label("daily.task." + number, {Texts[index].X, Texts[index].Y, 1460, 135},
        ResolveFormatted("daily.task." + number,
            {task ? std::to_string(task->Progress) : "—",
                std::to_string(task ? task->Target : DailyRewardPolicy::Definitions[index].Target)}),
        Body);
    if (status != DailyRewardTaskStatus::Available) return false;
    page.Label("daily.reward." + number, {2878, Rows[index] - 6, 110, 135}, std::to_string(task->RewardGems), Amount);
    return page.Silent().Button(
        "daily.claim." + number, button, model.CanAct && model.Phase == DailyRewardPagePhase::Ready);
}

}  // namespace

std::optional<DailyRewardsPageView::Action> DailyRewardsPageView::Draw(const Canvas& page, const Model& model) {
    std::optional<Action> action;
    page.Fill("daily.background", Background);
    const Canvas board = page.Fitting(Visible);
    board.Art("GlobalPages/DailyRewards/reward-illustration", Illustration);
    board.Label("daily.title", Title, Resolve("daily.title"), TitleText);
    board.Label("daily.subtitle", Subtitle, Resolve("daily.subtitle"), SubtitleText);
    for (const float line : Lines) board.Art("GlobalPages/DailyRewards/line", {1250, line, 1840, 16});
    for (std::size_t index = 0; index < std::size(Rows); ++index)
        if (DrawTask(board, index, model))
            action = {.Kind = Action::Claim, .Task = DailyRewardPolicy::Definitions[index].TaskId};

    if (BackButton(page, "daily.back", {38, 22}, model.CanAct && model.CanClose)) action = {.Kind = Action::Close};
    if (model.Phase == DailyRewardPagePhase::ResultUnknown) {
        board.Label("daily.retry.text", {Message.X, Message.Y, 1460, Message.Height}, Resolve("daily.retry"), Body);
        board.Art("Truck0/UI/btn-grey", Retry, 0.6f);
        board.Label("daily.retry.button", Retry, Resolve("travel.retry"), RetryText);
        if (board.Button("daily.retry", Message, model.CanAct)) action = {.Kind = Action::Retry};
    } else if (model.Phase == DailyRewardPagePhase::Unavailable) {
        board.Label("daily.unavailable", Message, Resolve("daily.unavailable"), Body);
    }
    return action;
}

void DailyRewardsPageView::DrawNews(const Canvas& page, const Rect& button) {
    page.Art("GlobalPages/DailyRewards/red-dot", button);
}

}  // namespace Pelmora::Presentation
