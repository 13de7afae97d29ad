#include "Pelmora.Presentation/Gameplay/GameplayFooterView.h"

#include <algorithm>
#include <array>

#include "Platform.Base/Errors.h"
#include "Platform.Engine/Resources/Resources.h"

namespace Pelmora::Presentation {

namespace {

// The controls from left to right: back, pause, money, time, level, satisfaction, trash.
struct Group {
    float X, Width;
};
constexpr Group Groups[] = {{227, 200}, {450, 200}, {697, 379}, {1115, 379}, {1533, 379}, {2028, 1089.5f}, {3165, 422}};
constexpr float FirstX = 227, RowWidth = 3360, LeastWidth = 3048.5f;

constexpr Rect Back{227, 24, 200, 200}, Pause{450, 24, 200, 200}, Bar{2028, 87, 1030, 73}, Trash{3165, 47, 422, 153};
constexpr LabelStyle Value{.Size = 70};
constexpr LabelStyle TrashLabel{.Size = 64, .Font = LabelFont::SemiBold};

// A short path in two parts; it is made anew in every pass, without memory of its own.
class Path {
public:
    Path(std::string_view folder, std::string_view name) : length(folder.size() + name.size()) {
        if (length > text.size()) throw Platform::ArgumentOutOfRangeException("folder");
        std::ranges::copy(name, std::ranges::copy(folder, text.begin()).out);
    }
    operator std::string_view() const { return {text.data(), length}; }

private:
    std::array<char, 64> text;
    std::size_t length;
};

void DrawBackground(const Canvas& screen, std::string_view truck) {
    const Path path(truck, "/gameplay/bottombar-bg");
    const Rect& view = screen.Viewport();
    const float height = GameplayFooterView::Height * screen.Scale();
    const Rect band{view.X, view.YMax() - height, view.Width, height};
    if (const auto tile = Platform::Resources::LoadTexture(path)) {
        const float tileWidth = tile->Width() * screen.Scale();
        Gui::DrawRegion(band, *tile, {(view.X - screen.Map({}).X) / tileWidth, 0, view.Width / tileWidth, 1});
    } else {
        Gui::DrawSolid(band, PlayerColors::Text);
    }
    GameplayDrawObservation::Emit(screen.Observer(), "texture-region", path, band);
}

void DrawValue(const Canvas& screen, std::string_view name, const Rect& box, float textX, std::string_view value) {
    const Canvas canvas = GameplayFooterView::ControlCanvas(screen, box.X);
    canvas.Art(Path("Truck0/UI/", name), box);
    canvas.Label(Path("hud.", name), {box.X + textX, box.Y - 1, 200, box.Height}, value, Value);
}

void DrawSatisfaction(const Canvas& screen, const GameplayFooterState& state) {
    const Canvas canvas = GameplayFooterView::ControlCanvas(screen, Bar.X);
    canvas.Art("Truck0/UI/progressbar-bg", Bar);
    if (const float part = std::clamp(state.Satisfaction / 100.f, 0.f, 1.f); part > 0) {
        const Rect filled{Bar.X, Bar.Y, Bar.Width * part, Bar.Height};
        const Gui::ClipScope cut(canvas.Map(filled));
        canvas.Placed({}, canvas.Scale()).Art("Truck0/UI/progressbar-mid", {0, 0, Bar.Width, Bar.Height});
    }
    canvas.Art("Truck0/UI/progressbar-cover", Bar);
    for (int star = 0; star < 3; ++star) {
        const Rect place{2483.5f + 257.5f * star, 63, 119, 118};
        const bool earned = star < state.Stars;
        const float size = earned ? state.StarScales[star] : 1;
        if (size > 0) canvas.Art(earned ? "Truck0/UI/star-yellow" : "Truck0/UI/star-grey", place.Scaled(size), size);
    }
}

}  // namespace

GameplayFooterButton GameplayFooterView::Draw(
    const Canvas& screen, std::string_view truck, const GameplayFooterState& state) {
    auto pressed = GameplayFooterButton::None;
    DrawBackground(screen, truck);

    const Canvas back = ControlCanvas(screen, Back.X), pause = ControlCanvas(screen, Pause.X);
    back.Art("Truck0/UI/btn-back", Back);
    if (back.Button("hud.back", Back)) pressed = GameplayFooterButton::Back;
    pause.Art("Truck0/UI/btn-pause", Pause);
    if (pause.BackButton("hud.pause", Pause)) pressed = GameplayFooterButton::Pause;

    DrawValue(screen, "data-money", {697, 51, 379, 142}, 137, state.Money);
    DrawValue(screen, "data-time", {1115, 51, 379, 142}, 139, RemainingTime(state.RemainingMilliseconds));
    DrawValue(screen, "data-level", {1533, 50, 379, 142}, 130, state.Level);
    DrawSatisfaction(screen, state);

    const Canvas trash = ControlCanvas(screen, Trash.X);
    trash.Art(Path(truck, state.TrashOpen ? "/gameplay/trash-open" : "/gameplay/trash-close"), Trash);
    if (!state.TrashOpen)
        trash.Label("hud.trash.text", {Trash.X + Trash.Width * 0.25f, Trash.Y, Trash.Width * 0.72f, Trash.Height},
            state.TrashText, TrashLabel);
    if (trash.Silent().Button("hud.trash", Trash)) pressed = GameplayFooterButton::Trash;
    return pressed;
}

Canvas GameplayFooterView::ControlCanvas(const Canvas& screen, float x) {
    const Rect &view = screen.Viewport(), &safe = screen.SafeArea();
    // Where even the controls side by side are too wide they shrink.
    const float scale = std::min(screen.Scale(), safe.Width / LeastWidth);
    const float top = view.YMax() - Height * (screen.Scale() + scale) / 2;
    const float room = safe.Width / scale;
    if (room >= RowWidth) {
        const float left = screen.Map({}).X + FirstX * scale;
        const float inside = std::max(safe.X, std::min(left, safe.XMax() - RowWidth * scale));
        return screen.Placed({inside - FirstX * scale, top}, scale);
    }
    // The gaps shrink alike until the controls fit.
    const float gaps = (room - LeastWidth) / (RowWidth - LeastWidth);
    float left = 0;
    std::size_t group = 0;
    for (; group + 1 < std::size(Groups) && x >= Groups[group + 1].X; ++group)
        left += Groups[group].Width + gaps * (Groups[group + 1].X - Groups[group].X - Groups[group].Width);
    return screen.Placed({safe.X + (left - Groups[group].X) * scale, top}, scale);
}

std::string GameplayFooterView::RemainingTime(std::int64_t milliseconds) {
    const auto seconds = std::max<std::int64_t>(0, (milliseconds + 999) / 1000);
    const auto rest = std::to_string(seconds % 60);
    return std::to_string(seconds / 60) + (rest.size() < 2 ? ":0" : ":") + rest;
}

}  // namespace Pelmora::Presentation
