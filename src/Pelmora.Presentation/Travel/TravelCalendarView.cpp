#include "Pelmora.Presentation/Travel/TravelCalendarView.h"

#include <algorithm>

#include "Pelmora.Presentation/Canvas/BackButton.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"
#include "Pelmora.Presentation/Travel/TravelPageArtwork.h"

namespace Pelmora::Presentation {

namespace {

using Core::Domain::TravelCalendarElementKind;
using Core::Domain::TravelLocationDefinition;
using LocalizedTextRendering::Resolve;
using Platform::TextAnchor;
using TravelPageArtwork::Common;

constexpr Rect Everything{244, 452, 3395, 1635}, Board{1379, 492, 2180, 1555};
constexpr Rect Preview{324, 624, 967, 732}, Title{324, 1390, 1020, 200}, Description{324, 1600, 990, 450};

constexpr Color DayColor = Color::Bytes(147, 101, 93);
constexpr LabelStyle TitleStyle{
    .Size = 108, .Alignment = TextAnchor::MiddleLeft, .Font = LabelFont::SemiBold, .Color = Color::Bytes(125, 56, 44)};
constexpr LabelStyle DescriptionStyle{
    .Size = 68, .Alignment = TextAnchor::UpperLeft, .WordWrap = true, .Color = DayColor};
constexpr LabelStyle DayStyle{.Size = 80, .Color = DayColor};

// The area of a day in the calendar. Each row has seven cells; the first row begins with an empty cell, so that day 7
// is in the second row. Some days are painted a little beside the grid.
Rect Cell(std::int32_t day) {
    constexpr struct {
        std::int32_t Day;
        Vec2 Corner;
    } ByHand[] = {{1, {1785, 634}}, {4, {2599, 634}}, {7, {1521, 892}}, {10, {2328, 882}}, {13, {3149, 871}},
        {15, {1788, 1132}}, {17, {2333, 1130}}, {18, {2596, 1131}}, {21, {1523, 1381}}, {26, {2874, 1379}},
        {29, {1793, 1626}}};
    const int column = day % 7, row = day / 7;
    const Vec2 onGrid{1523.f + 270 * static_cast<float>(column), 634.f + 248 * static_cast<float>(row)};
    const auto* const exception = std::ranges::find(ByHand, day, [](const auto& cell) { return cell.Day; });
    const Vec2 corner = exception != std::end(ByHand) ? exception->Corner : onGrid;
    return {corner.X, corner.Y, 271, 246};
}

}  // namespace

bool TravelCalendarView::Draw(const Canvas& page, const Model& model) {
    const auto index = model.Location.LocationIndex;
    page.Fill("travel.calendar.background", PlayerColors::Page);
    // Tells the GUI that the travel page is still open below the calendar. So the page's buttons accept presses as soon
    // as Escape has closed the calendar.
    Gui::Cover("travel.background");

    const Canvas board = page.Fitting(Everything);
    board.Art(TravelPageArtwork::LocationPreview(index), Preview);
    board.Label("travel.calendar.title", Title,
        Resolve(model.Location.DisplayNameKey, model.Location.FallbackDisplayName), TitleStyle);
    board.Label("travel.calendar.description", Description,
        Resolve("travel." + model.Location.StableId + ".description"), DescriptionStyle);

    board.Art(Common("calendar"), Board);
    for (std::int32_t day = 1; day <= TravelLocationDefinition::CalendarCycleDays; ++day) {
        const auto event = std::ranges::find(
            model.Events, day, [](const auto& projection) { return projection.Definition.CalendarDay; });
        const bool hasEvent = event != model.Events.end();
        if (hasEvent)
            board.Art(
                TravelPageArtwork::CalendarIcon(index, event->Definition.Kind == TravelCalendarElementKind::Customer,
                    event->Definition.ElementIndex, event->IsUnlocked),
                Cell(day));
        if (day == model.CurrentDay) board.Art(Common(hasEvent ? "mark-today1" : "mark-today0"), Cell(day));
        if (!hasEvent)
            board.Label("travel.calendar.day." + std::to_string(day), Cell(day), std::to_string(day), DayStyle);
    }
    return BackButton(page, "travel.calendar.back");
}

}  // namespace Pelmora::Presentation
