#include "Platform.Engine/Graphics/Painter.h"

#include <cmath>
#include <numbers>
#include <tuple>
#include <utility>
#include <vector>

#include <SDL.h>

#include "Platform.Engine/Graphics/PaintedFrame.h"
#include "Platform.Engine/Graphics/ScaledPictures.h"
#include "Platform.Engine/Gui/Gui.h"

namespace Platform::Painter {

namespace {

SDL_Renderer* renderer = nullptr;
bool isSoftwareRenderer = false;  // only this renderer can repaint single areas of the last frame
constexpr SDL_Rect Everything{0, 0, 1 << 16, 1 << 16};
SDL_Rect clip = Everything, view{};
SDL_Color border{}, lastBorder{};
PaintedFrame painted;         // everything drawn that is not rendered yet
PaintedFrame lastFrame;       // the last rendered frame
bool showsLastFrame = false;  // whether the window still shows all of `lastFrame`
ScaledPictures pictures;

// Whether a frame is being drawn, and whether Flush has already rendered a part of it.
enum class Progress { BetweenFrames, Collecting, PartlyRendered };
Progress progress = Progress::BetweenFrames;
bool isDropped = false;  // KeepFrame was called: the window keeps showing the last frame
std::function<void(SDL_Texture*, std::span<const SDL_Vertex>, std::span<const int>)> recorder;

SDL_Color Bytes(Color color) {
    const auto byte = [](float part) { return static_cast<Uint8>(std::lround(std::clamp(part, 0.f, 1.f) * 255)); };
    return {byte(color.R), byte(color.G), byte(color.B), byte(color.A)};
}

// If `area` covers the whole page, like the dark layer behind a popup, also colors the window's border around the page.
void ColorBorderIfPageIsCovered(const Rect& area, Color color) {
    const Vec2 from = Gui::Transform().Apply(area.Position()), to = Gui::Transform().Apply({area.XMax(), area.YMax()});
    constexpr float Near = 1;
    if (from.X > Near || from.Y > Near || to.X < view.w - Near || to.Y < view.h - Near) return;
    const auto dim = [&](Uint8& part, float over) {
        part = static_cast<Uint8>(std::lround(part * (1 - color.A) + 255 * over * color.A));
    };
    dim(border.r, color.R);
    dim(border.g, color.G);
    dim(border.b, color.B);
}

// Renders the collected triangles, or only the part of them inside `area`.
void Render(const SDL_Rect& area = Everything) {
    for (const auto& batch : painted.Batches) {
        const std::span vertices(painted.Vertices.data() + batch.FirstVertex, batch.VertexCount);
        const std::span indices(painted.Indices.data() + batch.FirstIndex, batch.IndexCount);
        if (recorder) recorder(batch.Texture, vertices, indices);
        SDL_Rect visible;
        const bool isVisible = SDL_IntersectRect(&area, &batch.Clip, &visible);
        SDL_RenderSetClipRect(renderer, &visible);
        // Also called for pictures outside the area: otherwise `pictures` would delete their scaled copies.
        if (isSoftwareRenderer && batch.Texture) pictures.Render(renderer, batch.Texture, vertices, visible);
        else if (isVisible)
            SDL_RenderGeometry(renderer, batch.Texture, vertices.data(), static_cast<int>(vertices.size()),
                indices.data(), static_cast<int>(indices.size()));
    }
}

void Clean() {
    SDL_RenderSetViewport(renderer, nullptr);
    SDL_RenderSetClipRect(renderer, nullptr);
    SDL_SetRenderDrawColor(renderer, border.r, border.g, border.b, border.a);
    SDL_RenderClear(renderer);
    SDL_RenderSetViewport(renderer, &view);
}

void PresentChanges() {
    auto& areas = painted.DifferenceTo(lastFrame);
    if (areas.empty()) return;
    for (SDL_Rect& area : areas) {
        SDL_RenderSetClipRect(renderer, nullptr);
        SDL_SetRenderDrawColor(renderer, border.r, border.g, border.b, border.a);
        SDL_RenderFillRect(renderer, &area);
        Render(area);
        area.x += view.x;  // SDL_UpdateWindowSurfaceRects needs positions in the window
        area.y += view.y;
    }
    SDL_RenderFlush(renderer);
    SDL_UpdateWindowSurfaceRects(SDL_RenderGetWindow(renderer), areas.data(), static_cast<int>(areas.size()));
    pictures.EndFrame();
}

}  // namespace

void SetRenderer(SDL_Renderer* value) {
    painted.Clear();
    clip = Everything;
    ForgetFrame();
    renderer = value;
    SDL_RendererInfo info{};
    if (renderer) SDL_GetRendererInfo(renderer, &info);
    isSoftwareRenderer = info.flags & SDL_RENDERER_SOFTWARE;
    if (renderer) SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_BLEND);  // for quads without a texture
}

SDL_Renderer* Renderer() {
    return renderer;
}

void Draw(SDL_Texture* texture, std::span<const Quad> quads) {
    if (!renderer || quads.empty()) return;
    auto& batch = painted.Continue(texture, clip);
    const Matrix transform = Gui::Transform();
    const Color tint = Gui::Tint();
    for (const auto& [area, source, color] : quads) {
        const SDL_Color shade = Bytes(color * tint);
        const int first = static_cast<int>(batch.VertexCount);
        for (int corner = 0; corner < 4; ++corner) {
            // 1 or 0, as factors of the width and height. The corners go clockwise from the upper left.
            const float right = corner == 1 || corner == 2, below = corner >= 2;
            const Vec2 at = transform.Apply({area.X + right * area.Width, area.Y + below * area.Height});
            painted.Vertices.push_back(
                {{at.X, at.Y}, shade, {source.X + right * source.Width, source.Y + below * source.Height}});
        }
        for (int corner : {0, 1, 2, 0, 2, 3}) painted.Indices.push_back(first + corner);
        batch.VertexCount += 4;
        batch.IndexCount += 6;
    }
}

void DrawRounded(const Rect& area, Color color, float radius) {
    if (!renderer) return;
    radius = std::min({radius, area.Width / 2, area.Height / 2});
    if (radius < 0.5f) {
        ColorBorderIfPageIsCovered(area, color * Gui::Tint());
        const Quad quad{area, {}, color};
        return Draw(nullptr, {&quad, 1});
    }
    auto& batch = painted.Continue(nullptr, clip);
    const Matrix transform = Gui::Transform();
    const SDL_Color inside = Bytes(color * Gui::Tint()), outside{inside.r, inside.g, inside.b, 0};
    const int first = static_cast<int>(batch.VertexCount);
    const auto add = [&](Vec2 point, SDL_Color shade) {
        const Vec2 at = transform.Apply(point);
        painted.Vertices.push_back({{at.X, at.Y}, shade, {0, 0}});
        ++batch.VertexCount;
    };

    add(area.Center(), inside);
    const int steps = std::clamp(static_cast<int>(radius / 2), 4, 24);
    const int around = 4 * (steps + 1);
    for (int corner = 0; corner < 4; ++corner) {
        const Vec2 center{corner == 0 || corner == 3 ? area.XMax() - radius : area.X + radius,
            corner < 2 ? area.YMax() - radius : area.Y + radius};
        for (int step = 0; step <= steps; ++step) {
            const float angle = (corner + static_cast<float>(step) / steps) * std::numbers::pi_v<float> / 2;
            const Vec2 direction{std::cos(angle), std::sin(angle)};
            // For a smooth edge, the color fades out within one pixel.
            add(center + direction * (radius - 0.5f), inside);
            add(center + direction * (radius + 0.5f), outside);
        }
    }
    for (int point = 0; point < around; ++point) {
        const int here = first + 1 + 2 * point, next = first + 1 + 2 * ((point + 1) % around);
        const int hereOutside = here + 1, nextOutside = next + 1;
        for (int index : {first, here, next, here, hereOutside, nextOutside, here, nextOutside, next}) {
            painted.Indices.push_back(index);
            ++batch.IndexCount;
        }
    }
}

void SetClip(const Rect& area) {
    const int left = static_cast<int>(std::floor(area.X + 0.5f)), top = static_cast<int>(std::floor(area.Y + 0.5f));
    clip = {left, top, static_cast<int>(std::floor(area.XMax() + 0.5f)) - left,
        static_cast<int>(std::floor(area.YMax() + 0.5f)) - top};
}

void Flush() {
    if (!painted.Batches.empty()) {
        // Each Flush() renders a part of the frame. Before the first part, clears the last frame from the window.
        if (progress == Progress::Collecting) Clean();
        if (progress != Progress::BetweenFrames) progress = Progress::PartlyRendered;
        Render();
        painted.Clear();
    }
    ForgetFrame();
}

void BeginFrame(const SDL_Rect& newView, const SDL_Color& newBorder) {
    view = newView;
    border = newBorder;
    painted.Clear();
    progress = Progress::Collecting;
}

bool EndFrame() {
    // If Flush has already rendered a part of the frame, `painted` contains only the rest.
    const bool isWhole = std::exchange(progress, Progress::BetweenFrames) == Progress::Collecting;
    const bool wasDropped = std::exchange(isDropped, false);
    if (wasDropped) return false;
    const bool hasSameBorder =
        std::tie(border.r, border.g, border.b) == std::tie(lastBorder.r, lastBorder.g, lastBorder.b);
    const bool isComparable = isWhole && showsLastFrame && hasSameBorder;
    if (isComparable && painted == lastFrame) return false;
    if (isComparable && isSoftwareRenderer) {
        PresentChanges();
    } else {
        if (isWhole) Clean();
        Render();
        SDL_RenderPresent(renderer);
        pictures.EndFrame();
    }
    std::swap(painted, lastFrame);
    showsLastFrame = isWhole;
    lastBorder = border;
    return true;
}

bool KeepFrame() {
    isDropped = !lastFrame.Batches.empty();
    return isDropped;
}

void ForgetFrame() {
    showsLastFrame = false;
    pictures.Clear();
}

void Record(std::function<void(SDL_Texture*, std::span<const SDL_Vertex>, std::span<const int>)> value) {
    recorder = std::move(value);
}

}  // namespace Platform::Painter
