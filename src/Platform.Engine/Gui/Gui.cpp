/*
 * Hands one event at a time to a component's callback and offers it the functions for drawing and
 * pressing. RunPass fills `state` for the callback, and the scope objects change parts of it and
 * put them back. Buttons ask `presses` whether a press counts and keep the pressed control in
 * `hotControl`. That variable outlives a pass, because press and release arrive as separate
 * events. EndPasses clears it after a release, a loss of focus or a change of the open pages.
 */
#include "Platform.Engine/Gui/Gui.h"

#include <algorithm>
#include <cmath>

#include "Platform.Base/Errors.h"
#include "Platform.Base/Log.h"
#include "Platform.Engine/Graphics/Painter.h"
#include "Platform.Engine/Gui/Presses.h"

namespace Platform::Gui {

namespace {

struct State {
    Event* event = nullptr;
    bool enabled = true;
    Color tint;
    Matrix transform;
    Rect clip;  // in screen pixels
    int depth = 0;
};

State state;
ControlId hotControl = NoControl;

Presses presses;

Event& RequireEvent() {
    if (!state.event) throw InvalidOperationException("The GUI can only be used while it is drawn.");
    return *state.event;
}

// A matrix may rotate the area, so all four corners are mapped and the upright rectangle around
// them is returned.
Rect Bounds(const Matrix& matrix, const Rect& area) {
    const Vec2 corners[] = {matrix.Apply(area.Position()), matrix.Apply({area.XMax(), area.Y}),
        matrix.Apply({area.X, area.YMax()}), matrix.Apply({area.XMax(), area.YMax()})};
    Vec2 low = corners[0], high = corners[0];
    for (const Vec2 corner : corners) {
        low = {std::min(low.X, corner.X), std::min(low.Y, corner.Y)};
        high = {std::max(high.X, corner.X), std::max(high.Y, corner.Y)};
    }
    return {low.X, low.Y, high.X - low.X, high.Y - low.Y};
}

// Hit tests use `state.clip` and drawing uses the painter's clip. Both must change together, or
// hidden parts of a button could take presses.
void SetClip(const Rect& area) {
    state.clip = area;
    Painter::SetClip(area);
}

bool Button(std::string_view id, const Rect& area, ButtonKind kind, const std::function<bool(Vec2)>& inside = {}) {
    const Event event = Current();
    const auto isOver = [&] {
        // The clip area is in screen pixels, but the button's area is in the coordinates of the view.
        return area.Contains(event.Pointer) && state.clip.Contains(state.event->Pointer) &&
            (!inside || inside(event.Pointer));
    };
    if (event.Type == EventType::MouseDown) {
        // A refused press is not marked as used, so a control called later in the pass may still
        // take it.
        if (state.enabled && hotControl == NoControl && isOver() && presses.Accepts(kind)) {
            hotControl = IdOf(id);
            Use();
        }
    } else if (event.Type == EventType::MouseUp && hotControl == IdOf(id)) {
        // The release is used up even if the pointer has left the button: sliding off cancels the
        // press, and no other control sees it.
        hotControl = NoControl;
        Use();
        if (!state.enabled || !isOver()) return false;
        // Presses compares this area with pointer positions in screen pixels, so it must not stay
        // in the view's coordinates.
        presses.RecordAction(Bounds(state.transform, area), kind == ButtonKind::Back);
        return true;
    }
    return false;
}

void DrawQuad(const Rect& area, const Texture& texture, const Rect& source = {0, 0, 1, 1}) {
    if (!IsRepaint()) return;
    const Painter::Quad quad{area, source, {}};
    // The scale is the number of screen pixels per texture pixel. If half of a texture 400 pixels
    // wide fills 100 units and A is 2 and B is 0, the width is 200 and the scale 200 / (0.5 * 400)
    // = 1.
    const float width = area.Width * std::hypot(state.transform.A, state.transform.B);
    const float scale = width / (source.Width * static_cast<float>(texture.Width()));
    if (auto* handle = texture.Handle(scale)) Painter::Draw(handle, {&quad, 1});
}

}  // namespace

Event Current() {
    Event event = RequireEvent();
    // Only the copy is converted. The shared event keeps screen pixels, so that each nested scope
    // converts from the same starting point.
    event.Pointer = state.transform.Inverse().Apply(event.Pointer);
    return event;
}

bool IsRepaint() {
    return RequireEvent().Type == EventType::Repaint;
}

void Use() {
    RequireEvent().Type = EventType::Used;
}

bool IsEnabled() {
    return state.enabled;
}

Color Tint() {
    return state.tint;
}

Matrix Transform() {
    return state.transform;
}

Rect Clip() {
    return Bounds(state.transform.Inverse(), state.clip);
}

int Depth() {
    return state.depth;
}

EnabledScope::EnabledScope(bool enabled) : saved(state.enabled) {
    state.enabled = saved && enabled;
}

// Restores the value from before the scope, so scopes must end in reverse order, as local
// variables do.
EnabledScope::~EnabledScope() {
    state.enabled = saved;
}

TintScope::TintScope(Color tint) : saved(state.tint) {
    state.tint = saved * tint;
}

TintScope::~TintScope() {
    state.tint = saved;
}

TransformScope::TransformScope(const Matrix& matrix) : saved(state.transform) {
    state.transform = saved * matrix;
}

TransformScope::~TransformScope() {
    state.transform = saved;
}

ClipScope::ClipScope(const Rect& area, Vec2 scrolled) : savedTransform(state.transform), savedClip(state.clip) {
    // This must come before the transform changes, because `area` is in the outer coordinates. The
    // intersection keeps a nested scope from showing more than the outer one.
    SetClip(savedClip.Intersection(Bounds(state.transform, area)));
    // With the area at (10, 20) and `scrolled` at (0, 50), the content moves by (10, -30), so its
    // point (0, 50) lands at (10, 20).
    state.transform = savedTransform * Matrix::Translation(area.Position() - scrolled);
}

ClipScope::~ClipScope() {
    state.transform = savedTransform;
    SetClip(savedClip);
}

void Draw(const Rect& area, const Texture& texture) {
    DrawQuad(area, texture);
}

void DrawRegion(const Rect& area, const Texture& texture, const Rect& window) {
    // The renderer cannot repeat a texture, so each repetition is drawn separately.
    const float end = window.X + window.Width;
    // The copies of the texture meet at whole pixels, because some renderers would otherwise leave a gap between them.
    const auto edge = [&](float at) {
        const float x = area.X + (at - window.X) / window.Width * area.Width;
        const bool isOuterEdge = at == window.X || at == end;
        return isOuterEdge ? x : std::round(x);
    };
    // A window from 0.5 to 2 on an area 300 wide at X 0 gives two pieces: the texture's right half
    // from 0 to 100, then a whole copy from 100 to 300.
    for (float left = window.X; left < end;) {
        const float copyStart = std::floor(left), right = std::min(end, copyStart + 1);
        const Rect piece{edge(left), area.Y, edge(right) - edge(left), area.Height};
        // `window` counts from the texture's lower edge, DrawQuad from the upper one.
        DrawQuad(piece, texture, {left - copyStart, 1 - window.Y - window.Height, right - left, window.Height});
        left = right;
    }
}

void DrawSolid(const Rect& area, Color color, float cornerRadius) {
    if (IsRepaint()) Painter::DrawRounded(area, color, cornerRadius);
}

bool Button(std::string_view id, const Rect& area) {
    return Button(id, area, ButtonKind::Plain);
}

bool Button(std::string_view id, const Rect& area, const std::function<bool(Vec2)>& inside) {
    return Button(id, area, ButtonKind::Plain, inside);
}

bool BackButton(std::string_view id, const Rect& area) {
    if (RequireEvent().Type != EventType::Back) return Button(id, area, ButtonKind::Back);
    // Here Escape counts as a plain button, so that it can close a popup 0.5 seconds after Escape has opened it. As a
    // back button, Escape could do so only after 0.85 seconds.
    if (!state.enabled || !presses.Accepts(ButtonKind::Plain)) return false;
    // Back buttons called later now see a used event, so one Escape leads back only one step.
    Use();
    constexpr bool LeadsBack = true;
    presses.RecordAction(EscapeKey, !LeadsBack);
    return true;
}

bool CostlyButton(std::string_view id, const Rect& area) {
    return Button(id, area, ButtonKind::Costly);
}

void Cover(std::string_view id) {
    // A rehearsal is never shown, so its pages must not count as being on the screen.
    if (!RequireEvent().IsRehearsal) presses.Cover(IdOf(id));
}

void Await() {
    presses.Await();
}

bool IsSecondPress() {
    return presses.IsSecondPress();
}

ControlId IdOf(std::string_view id) {
    return std::hash<std::string_view>{}(id) | 1;  // never NoControl
}

ControlId HotControl() {
    return hotControl;
}

void SetHotControl(ControlId control) {
    hotControl = control;
}

void RunPass(
    Event& event, const Rect& screen, std::string_view source, const std::function<void()>& callback, int depth) {
    // Members not named here get their defaults, so no setting carries over from the previous
    // component.
    state = {.event = &event, .clip = screen, .depth = depth};
    presses.BeginPass(event, screen);
    Painter::SetClip(screen);
    try {
        callback();
    } catch (...) {
        LogFailureOnce(source, std::current_exception());
    }
    state = {};
}

void EndPasses(const Event& event) {
    // The call to `presses` stands first because it must run for every event: `||` would skip it
    // after a release. RawType is needed because a used release no longer has its type in Type.
    if (presses.EndPasses(event) || event.RawType == EventType::MouseUp || event.RawType == EventType::Ignore)
        hotControl = NoControl;
}

void Advance(double seconds) {
    presses.Advance(seconds);
}

}  // namespace Platform::Gui
