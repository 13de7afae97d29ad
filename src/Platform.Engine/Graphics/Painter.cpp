#include "Platform.Engine/Graphics/Painter.h"

#include <cmath>
#include <numbers>
#include <vector>

#include <SDL.h>

#include "Platform.Engine/Gui/Gui.h"

namespace Platform::Painter {

namespace {

SDL_Renderer* renderer = nullptr;
SDL_Texture* batchTexture = nullptr;
SDL_Rect clip{};
std::vector<SDL_Vertex> vertices;
std::vector<int> indices;
std::function<void(SDL_Texture*, std::span<const SDL_Vertex>, std::span<const int>)> recorder;

SDL_Color Bytes(Color color) {
    const auto byte = [](float part) { return static_cast<Uint8>(std::lround(std::clamp(part, 0.f, 1.f) * 255)); };
    return {byte(color.R), byte(color.G), byte(color.B), byte(color.A)};
}

// Starts another batch when the texture changes or the batch has grown large.
void Use(SDL_Texture* texture) {
    if (texture == batchTexture && vertices.size() < 16384) return;
    Flush();
    batchTexture = texture;
}

}  // namespace

void SetRenderer(SDL_Renderer* value) {
    vertices.clear();
    indices.clear();
    batchTexture = nullptr;
    renderer = value;
    if (renderer) SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_BLEND);  // for quads without a texture
}

SDL_Renderer* Renderer() {
    return renderer;
}

void Draw(SDL_Texture* texture, std::span<const Quad> quads) {
    if (!renderer || quads.empty()) return;
    Use(texture);
    const Matrix transform = Gui::Transform();
    const Color tint = Gui::Tint();
    for (const auto& [area, source, color] : quads) {
        const SDL_Color shade = Bytes(color * tint);
        const int first = static_cast<int>(vertices.size());
        for (int corner = 0; corner < 4; ++corner) {
            const float right = corner == 1 || corner == 2, below = corner >= 2;
            const Vec2 at = transform.Apply({area.X + right * area.Width, area.Y + below * area.Height});
            vertices.push_back(
                {{at.X, at.Y}, shade, {source.X + right * source.Width, source.Y + below * source.Height}});
        }
        for (int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(first + corner);
    }
}

void DrawRounded(const Rect& area, Color color, float radius) {
    if (!renderer) return;
    radius = std::min({radius, area.Width / 2, area.Height / 2});
    if (radius < 0.5f) {
        const Quad quad{area, {}, color};
        return Draw(nullptr, {&quad, 1});
    }
    Use(nullptr);
    const Matrix transform = Gui::Transform();
    const SDL_Color inside = Bytes(color * Gui::Tint()), outside{inside.r, inside.g, inside.b, 0};
    const int first = static_cast<int>(vertices.size());
    const auto add = [&](Vec2 point, SDL_Color shade) {
        const Vec2 at = transform.Apply(point);
        vertices.push_back({{at.X, at.Y}, shade, {0, 0}});
    };

    // A fan around the centre, and around that a ring one pixel wide that fades out.
    add(area.Center(), inside);
    const int steps = std::clamp(static_cast<int>(radius / 2), 4, 24);
    const int around = 4 * (steps + 1);
    for (int corner = 0; corner < 4; ++corner) {
        const Vec2 center{corner == 0 || corner == 3 ? area.XMax() - radius : area.X + radius,
            corner < 2 ? area.YMax() - radius : area.Y + radius};
        for (int step = 0; step <= steps; ++step) {
            const float angle = (corner + static_cast<float>(step) / steps) * std::numbers::pi_v<float> / 2;
            const Vec2 direction{std::cos(angle), std::sin(angle)};
            add(center + direction * (radius - 0.5f), inside);
            add(center + direction * (radius + 0.5f), outside);
        }
    }
    for (int point = 0; point < around; ++point) {
        const int here = first + 1 + 2 * point, next = first + 1 + 2 * ((point + 1) % around);
        for (int index : {first, here, next, here, here + 1, next + 1, here, next + 1, next}) indices.push_back(index);
    }
}

void BeginFrame() {
    clip = {};
}

void SetClip(const Rect& area) {
    if (!renderer) return;
    const int left = static_cast<int>(std::floor(area.X + 0.5f)), top = static_cast<int>(std::floor(area.Y + 0.5f));
    const SDL_Rect wanted{left, top, static_cast<int>(std::floor(area.XMax() + 0.5f)) - left,
        static_cast<int>(std::floor(area.YMax() + 0.5f)) - top};
    if (SDL_RectEquals(&wanted, &clip)) return;
    Flush();
    clip = wanted;
    SDL_RenderSetClipRect(renderer, &clip);
}

void Flush() {
    if (vertices.empty()) return;
    if (recorder) recorder(batchTexture, vertices, indices);
    SDL_RenderGeometry(renderer, batchTexture, vertices.data(), static_cast<int>(vertices.size()), indices.data(),
        static_cast<int>(indices.size()));
    vertices.clear();
    indices.clear();
}

void Record(std::function<void(SDL_Texture*, std::span<const SDL_Vertex>, std::span<const int>)> value) {
    recorder = std::move(value);
}

}  // namespace Platform::Painter
