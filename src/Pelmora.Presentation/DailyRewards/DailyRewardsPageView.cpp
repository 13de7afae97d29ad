/*
 * Draws a board with one row per reward task and returns what the player pressed, if anything. It
 * keeps no state between calls: the model decides which tasks appear, what they show and which
 * buttons work. The visible tasks and an optional message share the height of the list, so the
 * number of rows must be known before the first row is placed. Presses are collected in drawing
 * order, where closing replaces a claim and a retry replaces both.
 */
#include "Pelmora.Presentation/DailyRewards/DailyRewardsPageView.h"

#include <string>
#include <vector>

#include "Pelmora.Presentation/Canvas/BackButton.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"

namespace Pelmora::Presentation {

namespace {

using Core::Application::DailyRewardPagePhase;
using Core::Domain::DailyRewardTaskCount;
using Core::Domain::DailyRewardTaskId;
using Core::Domain::DailyRewardTasks;
using Core::Domain::DailyRewardTaskStatus;
using LocalizedTextRendering::Resolve;
using LocalizedTextRendering::ResolveFormatted;

constexpr Color Background = Color::Bytes(137, 114, 110);
constexpr Rect Illustration{74, 348, 3676, 1861}, Title{524, 989, 412, 135}, Subtitle{505, 1094, 470, 106};
constexpr Rect Visible{60, 430, 3700, 1800};  // the part of the board that must be visible on every screen
constexpr Rect List{1258, 630, 1840, 1496};  // the list of tasks, below the awning
// The text ends at 1258 + 1460 = 2718, which leaves 24 units before the claim button at 3098 - 356
// = 2742.
constexpr float TextWidth = 1460, RowHeight = 135;
// RetrySize and RetryZoom belong together: 451.5 / 0.75 = 602 and 105 / 0.75 = 140 give the
// unscaled size, so a change to one needs a change to the other.
constexpr Vec2 ButtonSize{356, RowHeight}, RetrySize{451.5f, 105};
constexpr float RetryZoom = 0.75f;  // shrinks the button's picture to RetrySize

constexpr LabelStyle Body{.Size = 80, .Alignment = Platform::TextAnchor::MiddleLeft, .RichText = true};
constexpr LabelStyle TitleText{.Size = 80, .Color = Color::Bytes(196, 122, 125)};
constexpr LabelStyle SubtitleText{.Size = 90, .Font = LabelFont::SemiBold};
constexpr LabelStyle RetryText{.Size = 64};
constexpr LabelStyle Amount{.Size = 80, .Font = LabelFont::SemiBold};

std::string_view ButtonOf(DailyRewardTaskStatus status) {
    switch (status) {
        case DailyRewardTaskStatus::Claimed: return "Truck0/UI/reward-claimed";
        case DailyRewardTaskStatus::Available: return "Truck0/UI/reward-diamond";
        default: return "Truck0/UI/reward-locked";
    }
}

// The area of a row in the list of tasks, which has `rows` rows.
Rect Row(std::size_t number, std::size_t rows) {
    // Each row is centred in an equal share of the list. With 4 rows a share is 1496 / 4 = 374, so
    // row 0 starts at 630 + (374 - 135) / 2 = 749.5 and row 1 at 1123.5.
    const float step = List.Height / static_cast<float>(rows);
    return {List.X, List.Y + step * static_cast<float>(number) + (step - RowHeight) / 2, List.Width, RowHeight};
}

// Returns the indices of the tasks to show. If the game has no ads, an unfinished task that needs them is hidden.
std::vector<std::size_t> TasksOf(const DailyRewardsPageView::Model& model) {
    std::vector<std::size_t> tasks;
    for (std::size_t index = 0; index < DailyRewardTaskCount; ++index) {
        const bool needsAds = static_cast<DailyRewardTaskId>(index) == DailyRewardTaskId::ClaimThreePostGameBonuses;
        // Any status but Locked counts as done, so a reward that waits to be claimed stays
        // reachable without ads. While the state is unknown, nothing counts as done.
        const bool isDone = model.Today && model.Today->Tasks()[index].Status != DailyRewardTaskStatus::Locked;
        if (!needsAds || isDone || model.HasAds) tasks.push_back(index);
    }
    return tasks;
}

// Draws the row of a task. Returns true when the player claims its gems.
bool DrawTask(const Canvas& page, std::size_t index, const Rect& row, const DailyRewardsPageView::Model& model) {
    const auto* task = model.Today ? &model.Today->Tasks()[index] : nullptr;
    const auto status = task ? task->Status : DailyRewardTaskStatus::Locked;
    // This is the task's index, not its row, so texts and button ids stay with the same task when
    // another one is hidden.
    const auto number = std::to_string(index);
    const Rect button{row.XMax() - ButtonSize.X, row.Y, ButtonSize.X, ButtonSize.Y};
    page.Art(ButtonOf(status), button);
    // Without a state, the progress is a dash and the target comes from the newest definitions, so
    // the row can be drawn before the state is known.
    page.Label("daily.task." + number, {row.X, row.Y - 6, TextWidth, row.Height},
        ResolveFormatted("daily.task." + number,
            {task ? std::to_string(task->Progress) : "—",
                std::to_string(task ? task->Target : DailyRewardTasks::Newest()->Definitions[index].Target)}),
        Body);
    const bool isAvailable = status == DailyRewardTaskStatus::Available;
    // An available status implies that `task` is not null, because a missing task is treated as
    // Locked above.
    if (isAvailable)
        page.Label("daily.reward." + number, {button.X + 136, row.Y - 6, 110, row.Height},
            std::to_string(task->RewardGems), Amount);
    // No tap sound, because claiming gems has a sound of its own.
    return page.Silent().Button(
        "daily.claim." + number, button, isAvailable && model.CanAct && model.Phase == DailyRewardPagePhase::Ready);
}

}  // namespace

std::optional<DailyRewardsPageView::Action> DailyRewardsPageView::Draw(const Canvas& page, const Model& model) {
    std::optional<Action> action;
    page.Fill("daily.background", Background);
    const Canvas board = page.Fitting(Visible);
    board.Art("GlobalPages/DailyRewards/reward-illustration", Illustration);
    board.Label("daily.title", Title, Resolve("daily.title"), TitleText);
    board.Label("daily.subtitle", Subtitle, Resolve("daily.subtitle"), SubtitleText);
    const bool canRetry = model.Phase == DailyRewardPagePhase::ResultUnknown;
    const bool hasMessage = canRetry || model.Phase == DailyRewardPagePhase::Unavailable;
    const auto tasks = TasksOf(model);
    // A message takes a row of its own and moves the tasks closer together: five tasks have 299.2
    // units each, but about 249.3 with a message.
    const auto rows = tasks.size() + (hasMessage ? 1 : 0);
    for (std::size_t number = 0; number < tasks.size(); ++number) {
        const auto index = tasks[number];
        const Rect row = Row(number, rows);
        if (number > 0) {
            // Halfway between the two rows. With 4 rows, the first gap runs from 884.5 to 1123.5,
            // so the line is centred at 1004.
            const float line = (Row(number - 1, rows).YMax() + row.Y) / 2;
            board.Art("GlobalPages/DailyRewards/line", {List.X, line - 8, List.Width, 16});
        }
        if (DrawTask(board, index, row, model))
            action = {.Kind = Action::Claim, .Task = static_cast<DailyRewardTaskId>(index)};
    }

    // Placed on `page` rather than `board`, so the fitting of the board does not move it.
    if (BackButton(page, "daily.back", {38, 22}, model.CanAct && model.CanClose)) action = {.Kind = Action::Close};
    // Only meaningful if `hasMessage` reserved the last row. Otherwise this area lies below the
    // list and nothing is drawn in it.
    const Rect message = Row(tasks.size(), rows);
    if (canRetry) {
        // The offset of 15 centres the button in the row: (135 - 105) / 2.
        const Rect retry{message.XMax() - RetrySize.X, message.Y + 15, RetrySize.X, RetrySize.Y};
        board.Label("daily.retry", {message.X, message.Y, retry.X - 30 - message.X, message.Height},
            Resolve("daily.retry"), Body);
        board.Art("Truck0/UI/btn-grey", retry, RetryZoom);
        board.Label("daily.retry.button", retry, Resolve("travel.retry"), RetryText);
        // The whole row accepts the press, including the text beside the grey button.
        if (board.Button("daily.retry", message, model.CanAct)) action = {.Kind = Action::Retry};
    } else if (hasMessage) {
        board.Label("daily.unavailable", message, Resolve("daily.unavailable"), Body);
    }
    return action;
}

}  // namespace Pelmora::Presentation
