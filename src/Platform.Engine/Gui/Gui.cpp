#include "Platform.Engine/Gui/Gui.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>
#include <vector>

#include "Platform.Base/Errors.h"
#include "Platform.Base/Log.h"
#include "Platform.Engine/Graphics/Painter.h"

namespace Platform::Gui {

namespace {

struct State {
    Event* event = nullptr;
    bool enabled = true;
    Color tint;
    Matrix transform;
    Rect clip;  // on the screen
    float finger = 0;  // how wide it is
    int depth = 0;
};

State state;
ControlId hotControl = NoControl;

constexpr double SecondsToSee = 0.5;  // most double clicks are quicker
constexpr double SecondsToBeSure = 1;  // and every one than this
constexpr float FingersPerScreen = 16;  // from top to bottom
constexpr float LeastFinger = 40;  // pixels
constexpr Vec2 EscapeKey{-1e6f, -1e6f};  // a place of its own, far from every other

std::vector<ControlId> covers, coversSeen;  // of this event, and of the last painting
double sinceNews = SecondsToBeSure;  // since these have changed
std::optional<Vec2> newsBroughtAt;  // where the press was that changed them, if one did
double newsWait = SecondsToSee;  // until these hear another press there

Vec2 lastPress = EscapeKey;
Rect lastControl;  // on the screen, the one that it reached
double sincePress = SecondsToBeSure;
bool hasActed = false;  // a control, and what that brings has not been painted yet
bool ledBack = false;  // that control
bool isAwaited = false;
bool isSecondPress = false;

Event& RequireEvent() {
    if (!state.event) throw InvalidOperationException("The GUI can only be used while it is drawn.");
    return *state.event;
}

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

void SetClip(const Rect& area) {
    state.clip = area;
    Painter::SetClip(area);
}

Vec2 PlaceOf(const Event& press) {
    return press.Type == EventType::Back ? EscapeKey : press.Pointer;
}

bool IsNear(const Event& press, Vec2 other) {
    const Vec2 away = PlaceOf(press) - other;
    return std::hypot(away.X, away.Y) <= state.finger;
}

bool FollowsLast(const Event& press, double seconds) {
    return sincePress < seconds && IsNear(press, lastPress);
}

// What a press has brought hears the next one near it only after so many seconds.
bool Hears(const Event& press, double seconds = SecondsToSee) {
    if (!state.enabled) return false;
    if (!newsBroughtAt) return sinceNews >= SecondsToSee;
    return sinceNews >= std::max(seconds, newsWait) || !IsNear(press, *newsBroughtAt);
}

bool Act(const Event& press, const Rect& control = {}) {
    lastPress = PlaceOf(press);
    lastControl = control;
    hasActed = true;
    ledBack = false;
    sincePress = 0;
    return true;
}

bool Button(std::string_view id, const Rect& area, bool hears, const std::function<bool(Vec2)>& inside = {}) {
    const Event event = Current();
    const auto isOver = [&] {
        return area.Contains(event.Pointer) && state.clip.Contains(state.event->Pointer) &&
            (!inside || inside(event.Pointer));
    };
    if (event.Type == EventType::MouseDown) {
        if (hears && hotControl == NoControl && isOver()) {
            hotControl = IdOf(id);
            Use();
        }
    } else if (event.Type == EventType::MouseUp && hotControl == IdOf(id)) {
        hotControl = NoControl;
        Use();
        return state.enabled && isOver() && Act(*state.event, Bounds(state.transform, area));
    }
    return false;
}

void DrawQuad(const Rect& area, const Texture& texture, const Rect& source = {0, 0, 1, 1}) {
    if (!IsRepaint()) return;
    const Painter::Quad quad{area, source, {}};
    const float width = area.Width * std::hypot(state.transform.A, state.transform.B);
    const float scale = width / (source.Width * static_cast<float>(texture.Width()));
    if (auto* handle = texture.Handle(scale)) Painter::Draw(handle, {&quad, 1});
}

}  // namespace

Event Current() {
    Event event = RequireEvent();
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
    SetClip(savedClip.Intersection(Bounds(state.transform, area)));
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
    // The renderer cannot repeat a texture: draw it copy by copy.
    const float end = window.X + window.Width;
    // Copies meet on whole pixels: some renderers leave a gap elsewhere.
    const auto edge = [&](float at) {
        const float x = area.X + (at - window.X) / window.Width * area.Width;
        return at == window.X || at == end ? x : std::round(x);
    };
    for (float left = window.X; left < end;) {
        const float copy = std::floor(left), right = std::min(end, copy + 1);
        const Rect piece{edge(left), area.Y, edge(right) - edge(left), area.Height};
        DrawQuad(piece, texture, {left - copy, 1 - window.Y - window.Height, right - left, window.Height});
        left = right;
    }
}

void DrawSolid(const Rect& area, Color color, float cornerRadius) {
    if (IsRepaint()) Painter::DrawRounded(area, color, cornerRadius);
}

bool Button(std::string_view id, const Rect& area) {
    return Button(id, area, Hears(RequireEvent()));
}

bool Button(std::string_view id, const Rect& area, const std::function<bool(Vec2)>& inside) {
    return Button(id, area, Hears(RequireEvent()), inside);
}

bool BackButton(std::string_view id, const Rect& area) {
    const Event event = RequireEvent();
    if (event.Type == EventType::Back) {
        if (!Hears(event)) return false;
        Use();
        return Act(event);
    }
    if (!Button(id, area, Hears(event, SecondsToBeSure))) return false;
    return ledBack = true;
}

bool CostlyButton(std::string_view id, const Rect& area) {
    const Event event = RequireEvent();
    return Button(id, area, Hears(event, SecondsToBeSure) && !FollowsLast(event, SecondsToBeSure));
}

void Cover(std::string_view id) {
    if (!RequireEvent().IsRehearsal) covers.push_back(IdOf(id));
}

void Await() {
    isAwaited = true;
}

bool IsSecondPress() {
    return isSecondPress;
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
    state = {.event = &event, .clip = screen, .finger = std::max(screen.Height / FingersPerScreen, LeastFinger)};
    state.depth = depth;
    if (event.Type == EventType::MouseDown)
        isSecondPress = sincePress < SecondsToSee && lastControl.Contains(event.Pointer);
    Painter::SetClip(screen);
    try {
        callback();
    } catch (...) {
        LogFailureOnce(source, std::current_exception());
    }
    state = {};
}

void EndPasses(const Event& event) {
    const auto type = event.RawType;
    const bool hasChanged = !std::ranges::is_permutation(covers, coversSeen);  // input passes go the other way round
    if (hasChanged || type == EventType::MouseUp || type == EventType::Ignore) hotControl = NoControl;
    if (type == EventType::Repaint) {
        if (hasChanged) {
            sinceNews = 0;
            newsBroughtAt = hasActed ? std::optional(lastPress) : std::nullopt;
            newsWait = ledBack ? SecondsToBeSure : SecondsToSee;
        }
        if (!std::exchange(isAwaited, false)) hasActed = false;
        coversSeen = covers;
    }
    covers.clear();
}

void Advance(double seconds) {
    sinceNews += seconds;
    sincePress += seconds;
}

}  // namespace Platform::Gui
