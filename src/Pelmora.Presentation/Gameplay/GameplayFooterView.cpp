/*
 * Draws the bar at the bottom of a truck screen and reports which of its buttons was pressed. Draw
 * first paints the background across the whole viewport, then places the controls on the canvas
 * from RowCanvas, which fits them into the width of the safe area. The functions keep no state of
 * their own: values, stars and the trash can follow the GameplayFooterState of each call.
 */
#include "Pelmora.Presentation/Gameplay/GameplayFooterView.h"

#include <algorithm>
#include <array>

#include "Platform.Base/Errors.h"
#include "Platform.Engine/Resources/Resources.h"

namespace Pelmora::Presentation {

namespace {

// Leaves 23 units outside the outermost controls: Back starts at 227, and Trash ends at 3165 + 422
// = 3587, where the row ends at 3610.
constexpr Rect Row{204, 0, 3406, GameplayFooterView::Height};  // area of all controls

constexpr Rect Back{227, 24, 200, 200}, Pause{450, 24, 200, 200}, Bar{2028, 87, 1030, 73}, Trash{3165, 47, 422, 153};
constexpr LabelStyle Value{.Size = 70};
constexpr LabelStyle TrashLabel{.Size = 64, .Font = LabelFont::SemiBold};

// Joins two parts of a path without allocating memory, since this happens in every GUI pass.
class Path {
public:
    Path(std::string_view folder, std::string_view name) : length(folder.size() + name.size()) {
        // The length must be checked before copying, because the buffer has a fixed 64 characters.
        if (length > text.size()) throw Platform::ArgumentOutOfRangeException("folder");
        std::ranges::copy(name, std::ranges::copy(folder, text.begin()).out);
    }
    // The view points into this object and has no terminating null. A temporary Path lives until
    // the end of the full expression, which is long enough for a call that takes it as an
    // argument.
    operator std::string_view() const { return {text.data(), length}; }

private:
    std::array<char, 64> text;
    std::size_t length;
};

// Draws a part of a picture. In `region`, 1 is the whole width or height of the picture.
void DrawRegion(const Canvas& canvas, std::string_view path, const Platform::Texture& picture, const Rect& area,
    const Rect& region) {
    Gui::DrawRegion(area, picture, region);
    // The record of a picture has no text, no text style and no value.
    GameplayDrawObservation::Emit(
        canvas.Observer(), "texture-region", path, area, {}, nullptr, 0, {picture.Width(), picture.Height()}, region);
}

void DrawBackground(const Canvas& screen, std::string_view truck) {
    const Path path(truck, "/gameplay/bottombar-bg");
    const Rect& view = screen.Viewport();
    const float height = GameplayFooterView::Height * screen.Scale();
    const Rect band{view.X, view.YMax() - height, view.Width, height};
    const auto tile = Platform::Resources::LoadTexture(path);
    if (!tile) return Gui::DrawSolid(band, PlayerColors::Text);
    const float tileWidth = tile->Width() * screen.Scale();
    // The region counts in widths of the picture, starting from the canvas origin, so the pattern
    // keeps its place relative to the design. If the picture is 100 pixels wide on screen and a
    // 1000 pixel view starts 250 pixels left of the origin, the region starts at -2.5 and is 10
    // wide.
    DrawRegion(screen, path, *tile, band, {(view.X - screen.Map({}).X) / tileWidth, 0, view.Width / tileWidth, 1});
}

void DrawValue(const Canvas& row, std::string_view name, const Rect& box, float textX, std::string_view value) {
    // `name` serves twice: "UI/data-money" becomes the picture "Truck0/UI/data-money" and the
    // label "UI/data-money.value".
    row.Art(Path("Truck0/", name), box);
    row.Label(Path(name, ".value"), {box.X + textX, box.Y - 1, 200, box.Height}, value, Value);
}

void DrawSatisfaction(const Canvas& row, const GameplayFooterState& state) {
    row.Art("Truck0/UI/progressbar-bg", Bar);
    constexpr std::string_view Filling = "Truck0/UI/progressbar-mid";
    const float part = std::clamp(state.Satisfaction / 100.f, 0.f, 1.f);
    // Area and region shrink together, so the filling is cut off and not squeezed: 40 percent
    // shows the left 40 percent of the picture on 412 of 1030 units.
    if (const auto filling = Platform::Resources::LoadTexture(Filling); filling && part > 0)
        DrawRegion(row, Filling, *filling, row.Map({Bar.X, Bar.Y, Bar.Width * part, Bar.Height}), {0, 0, part, 1});
    row.Art("Truck0/UI/progressbar-cover", Bar);
    for (int star = 0; star < 3; ++star) {
        // The stars are centred at 2543, 2800.5 and 3058, which is at half, three quarters and the
        // end of the bar.
        const Rect place{2483.5f + 257.5f * star, 63, 119, 118};
        const bool earned = star < state.Stars;
        // The scales apply only to earned stars; grey ones keep their full size. An earned star
        // with scale 0 is not drawn at all, not even in grey.
        const float zoom = earned ? state.StarScales[star] : 1;
        if (zoom > 0) row.Art(earned ? "Truck0/UI/star-yellow" : "Truck0/UI/star-grey", place.Scaled(zoom), zoom);
    }
}

}  // namespace

GameplayFooterButton GameplayFooterView::Draw(
    const Canvas& screen, std::string_view truck, const GameplayFooterState& state) {
    // No press returns early, so the whole bar is drawn in each pass. If several buttons reported
    // a press, the last one checked would win.
    auto pressed = GameplayFooterButton::None;
    DrawBackground(screen, truck);

    const Canvas row = RowCanvas(screen);
    row.Art("Truck0/UI/btn-back", Back);
    if (row.Button("hud.back", Back)) pressed = GameplayFooterButton::Back;
    row.Art("Truck0/UI/btn-pause", Pause);
    // A BackButton, because the Escape key pauses the run.
    if (row.BackButton("hud.pause", Pause)) pressed = GameplayFooterButton::Pause;

    constexpr float MoneyTextX = 137, TimeTextX = 139, LevelTextX = 130;
    DrawValue(row, "UI/data-money", {697, 51, 379, 142}, MoneyTextX, state.Money);
    DrawValue(row, "UI/data-time", {1115, 51, 379, 142}, TimeTextX, RemainingTime(state.RemainingMilliseconds));
    DrawValue(row, "UI/data-level", {1533, 50, 379, 142}, LevelTextX, state.Level);
    DrawSatisfaction(row, state);

    row.Art(Path(truck, state.TrashOpen ? "/gameplay/trash-open" : "/gameplay/trash-close"), Trash);
    // The text belongs to the closed can only, while the button below works in both states.
    if (!state.TrashOpen)
        row.Label("hud.trash.text", {Trash.X + Trash.Width * 0.25f, Trash.Y, Trash.Width * 0.72f, Trash.Height},
            state.TrashText, TrashLabel);
    if (row.Silent().CostlyButton("hud.trash", Trash)) pressed = GameplayFooterButton::Trash;
    return pressed;
}

Canvas GameplayFooterView::RowCanvas(const Canvas& screen) {
    const Rect& safe = screen.SafeArea();
    // The upper edge comes from the viewport and not from the safe area, so that the controls line
    // up with the background band.
    const float height = Height * screen.Scale(), top = screen.Viewport().YMax() - height;
    return screen.Placed({screen.Map({}).X, top}, screen.Scale()).Fitting(Row, {safe.X, top, safe.Width, height});
}

std::string GameplayFooterView::RemainingTime(std::int64_t milliseconds) {
    // Adding 999 rounds up: 64001 ms gives 65 seconds, and 1 ms still shows "0:01". Negative times
    // show "0:00".
    const auto seconds = std::max<std::int64_t>(0, (milliseconds + 999) / 1000);
    const auto rest = std::to_string(seconds % 60);
    // Minutes have no upper limit, so an hour shows as "60:00".
    return std::to_string(seconds / 60) + (rest.size() < 2 ? ":0" : ":") + rest;
}

}  // namespace Pelmora::Presentation
