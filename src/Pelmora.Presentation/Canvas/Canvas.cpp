/*
 * Maps a fixed design page onto a viewport and draws pictures, texts, areas and buttons on it in
 * design units. The mapping is an origin and a scale: Map() turns design units into pixels and
 * Unmap() reverses it. Readable(), Fitting() and Silent() return changed copies, so the canvas
 * they are called on stays as it is; the copies share its observer and tap callback. Drawing
 * methods map their area, paint it and send a record to the observer. The button variants meet in
 * Press().
 */
#include "Pelmora.Presentation/Canvas/Canvas.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Text.h"
#include "Platform.Engine/Phone/Phone.h"
#include "Platform.Engine/Resources/Resources.h"
#include "Platform.Engine/Text/Text.h"

namespace Pelmora::Presentation {

namespace {

// Returns true only for the first call with this fault, so that the log does not repeat the fault in every frame.
bool IsNewFault(std::string_view fault) {
    static std::set<std::string, std::less<>> known;
    if (known.contains(fault)) return false;
    known.emplace(fault);
    return true;
}

void ReportResized(std::string_view path, const Platform::Texture& texture, const Rect& area) {
    if (!IsNewFault(path)) return;
    using Platform::ToText;
    Platform::Log(Platform::LogLevel::Error, "canvas",
        std::string(path) + " must keep its native " + ToText(texture.Width()) + "x" + ToText(texture.Height()) +
            " pixel canvas at the page content scale. Actual rect: " + ToText(area.Width) + "x" + ToText(area.Height) +
            ".");
}

void ReportTooLong(std::string_view id, std::string_view text) {
    // The text is the key, not the ID, so the same text in two labels is logged once.
    if (IsNewFault(text))
        Platform::Log(Platform::LogLevel::Error, "canvas", std::string(id) + " has no room for: " + std::string(text));
}

}  // namespace

// Takes the larger ratio, so that the design page covers the whole viewport and may overhang it on
// one axis; `origin` then centers it. With ratios of 0.5 and 0.6, the scale is 0.6.
Canvas::Canvas(const Rect& viewport, const Rect& safeArea, DrawObserver observe, std::function<void()> tapped)
    : viewport(viewport), safeArea(safeArea.Intersection(viewport)),
      scale(std::max(viewport.Width / DesignSize.X, viewport.Height / DesignSize.Y)) {
    origin = viewport.Center() - DesignSize * (scale / 2);
    // If the safe area does not overlap the viewport, no room would be left for content, so the
    // viewport takes its place.
    if (this->safeArea.Width <= 0 || this->safeArea.Height <= 0) this->safeArea = viewport;
    if (observe || tapped) hooks = std::make_shared<Hooks>(Hooks{std::move(observe), std::move(tapped)});
}

Canvas Canvas::OfScreen(DrawObserver observe, std::function<void()> tapped) {
    return {Platform::Phone::Screen(), Platform::Phone::SafeArea(), std::move(observe), std::move(tapped)};
}

Canvas Canvas::Placed(Vec2 newOrigin, float newScale) const {
    Canvas result = *this;
    result.origin = newOrigin;
    result.scale = newScale;
    return result;
}

Rect Canvas::Map(const Rect& design) const {
    return {origin.X + design.X * scale, origin.Y + design.Y * scale, design.Width * scale, design.Height * scale};
}

Rect Canvas::Unmap(const Rect& pixels) const {
    return {(pixels.X - origin.X) / scale, (pixels.Y - origin.Y) / scale, pixels.Width / scale, pixels.Height / scale};
}

Canvas Canvas::Readable() const {
    constexpr float LeastScale = 1280 / DesignSize.X;  // texts never get smaller than in a window 1280 pixels wide
    // At half of `LeastScale` the growth is 2; at or above it, 1. The origin moves away from the
    // viewport's middle by the same factor, so whatever is in the middle stays there.
    const float growth = std::max(1.f, LeastScale / scale);
    const Vec2 middle = viewport.Center();
    return Placed(middle + (origin - middle) * growth, scale * growth);
}

Canvas Canvas::Fitting(const Rect& area, const Rect& room) const {
    const Rect before = Map(area);
    // An area 400 pixels wide in a room of 300 gives 0.75. The limit of 1 keeps this method from
    // enlarging anything.
    const float shrink = std::min({1.f, room.Width / before.Width, room.Height / before.Height});
    const float newScale = scale * shrink;
    // If the area is not shrunk, keeps the exact origin: computing it again would round it.
    const Canvas canvas = shrink == 1 ? *this : Placed(before.Center() - area.Center() * newScale, newScale);
    const Rect placed = canvas.Map(area);
    // Moves the area into the room by the shortest way. Rounding can make a shrunk area slightly
    // larger than the room; the inner max() then keeps the upper bound from falling below the
    // lower one, which std::clamp() does not allow.
    const float x = std::clamp(placed.X, room.X, std::max(room.X, room.XMax() - placed.Width));
    const float y = std::clamp(placed.Y, room.Y, std::max(room.Y, room.YMax() - placed.Height));
    return canvas.Moved({x - placed.X, y - placed.Y});
}

Platform::Matrix Canvas::Squeeze() const {
    // Below 4:3 the width is squeezed, above 13:6 the height. For 1000x1000, x is 0.75 and the
    // offset is 500 * 0.25 = 125, so the middle stays at 500 * 0.75 + 125 = 500.
    const float shape = viewport.Width / viewport.Height;
    const float x = std::min(1.f, shape * 3 / 4), y = std::min(1.f, 13 / 6.f / shape);
    return {.A = x, .D = y, .X = viewport.Center().X * (1 - x), .Y = viewport.Center().Y * (1 - y)};
}

void Canvas::Art(std::string_view path, const Rect& area, float zoom) const {
    Art(path, path, area, zoom);
}

void Canvas::Art(std::string_view id, std::string_view path, const Rect& area, float zoom) const {
    if (!Gui::IsRepaint()) return;
    const Rect screen = Map(area);
    const auto texture = Platform::Resources::LoadTexture(path);
    // The placeholder returns before Emit(), so a missing picture leaves no record.
    if (!texture) {
        Gui::DrawSolid(screen, PlayerColors::Panel, std::min(screen.Width, screen.Height) / 4);
        return;
    }
    // A texture 200 pixels wide at zoom 0.5 needs an area 100 units wide; differences up to 0.02
    // units are tolerated. A mismatch is logged, but the picture is still drawn into the area.
    const bool isResized = std::abs(area.Width - texture->Width() * zoom) > 0.02f ||
        std::abs(area.Height - texture->Height() * zoom) > 0.02f;
    if (isResized) ReportResized(path, *texture, area);
    Gui::Draw(screen, *texture);
    // The record of a picture has no text style and no value.
    GameplayDrawObservation::Emit(
        Observer(), "art", id, screen, id == path ? "" : path, nullptr, 0, {texture->Width(), texture->Height()});
}

void Canvas::Label(std::string_view id, const Rect& area, std::string_view text, const LabelStyle& style,
    std::string_view recordKind) const {
    if (!Gui::IsRepaint()) return;
    const Rect screen = Map(area);
    const Platform::TextStyle designed = style.At(scale);
    constexpr bool IncludeEnglish = true;  // English texts may shrink, too
    const auto fitted = LocalizedTextRendering::FitStyleToRect(text, designed, screen, IncludeEnglish);
    const bool isShrunk = fitted.FontSize < designed.FontSize;
    // Shrinking alone is no fault. It is logged only if the text does not fit even at the reduced
    // size.
    if (isShrunk && !Platform::Text::Fits(text, fitted, screen.Size())) ReportTooLong(id, text);
    // This function also draws the text.
    GameplayDrawObservation::Label(Observer(), id, screen, text, fitted, recordKind);
}

float Canvas::TextWidth(std::string_view text, const LabelStyle& style) const {
    return LocalizedTextRendering::CalcSize(text, style.At(scale)).X / scale;
}

float Canvas::TextHeight(std::string_view text, const LabelStyle& style, float width) const {
    // The width is converted to pixels for measuring, and the height is converted back to design
    // units.
    return LocalizedTextRendering::CalcHeight(text, style.At(scale), width * scale) / scale;
}

void Canvas::Solid(std::string_view id, const Rect& area, Color color, float cornerRadius, float value) const {
    const Rect screen = Map(area);
    Gui::DrawSolid(screen, color, cornerRadius * scale);
    GameplayDrawObservation::EmitSolid(Observer(), id, screen, color, value);
}

void Canvas::Fill(std::string_view id, Color color) const {
    Gui::Cover(id);
    // `viewport` is already in pixels; with origin zero and scale 1, Map() leaves it unchanged.
    Placed({}, 1).Solid(id, viewport, color);
}

Canvas Canvas::Silent() const {
    Canvas result = *this;
    // The hooks stay in place, so the observer still receives records; only Tap() checks this
    // flag.
    result.isSilent = true;
    return result;
}

bool Canvas::Button(std::string_view id, const Rect& area, bool enabled) const {
    return Button(id, area, enabled, nullptr);
}

bool Canvas::Button(
    std::string_view id, const Rect& area, bool enabled, const std::function<bool(Vec2)>& inside) const {
    return Press(id, area, enabled, [&](const Rect& screen) { return Gui::Button(id, screen, inside); });
}

bool Canvas::BackButton(std::string_view id, const Rect& area, bool enabled) const {
    return Press(id, area, enabled, [&](const Rect& screen) { return Gui::BackButton(id, screen); });
}

bool Canvas::CostlyButton(std::string_view id, const Rect& area, bool enabled) const {
    return Press(id, area, enabled, [&](const Rect& screen) { return Gui::CostlyButton(id, screen); });
}

bool Canvas::Press(std::string_view id, const Rect& area, bool enabled,
    const std::function<bool(const Rect& screen)>& isPressed) const {
    // The scope lasts until Press() returns, so it covers the call of `isPressed`. The hit record
    // is sent for disabled buttons, too.
    const Gui::EnabledScope scope(enabled);
    const Rect screen = Map(area);
    GameplayDrawObservation::Emit(Observer(), "hit", id, screen);
    if (!isPressed(screen)) return false;
    Tap();
    return true;
}

void Canvas::State(std::string_view id, const Rect& area, std::string_view state, float value) const {
    GameplayDrawObservation::Emit(Observer(), "state", id, Map(area), state, nullptr, value);
}

const DrawObserver& Canvas::Observer() const {
    // The method returns a reference, so it needs an object that outlives the call even when there
    // are no hooks.
    static const DrawObserver none;
    return hooks ? hooks->Observe : none;
}

void Canvas::Tap() const {
    // Hooks also exist when just an observer was given. `Tapped` is then empty, and calling an
    // empty std::function throws.
    if (!isSilent && hooks && hooks->Tapped) hooks->Tapped();
}

}  // namespace Pelmora::Presentation
