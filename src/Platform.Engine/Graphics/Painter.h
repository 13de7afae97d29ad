#pragma once

#include <functional>
#include <span>

#include "Platform.Engine/Graphics/Geometry.h"

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Vertex;

// Puts quads on the screen in batches. Positions are those of the GUI call that draws: its transform, clip and tint are
// applied here. Without a renderer (tests, tools) nothing is drawn.
namespace Platform::Painter {

struct Quad {
    Rect Area;
    Rect Source{0, 0, 1, 1};  // the part of the texture, from its upper left corner, in 0 to 1
    Color Tint;
};

void SetRenderer(SDL_Renderer* renderer);
SDL_Renderer* Renderer();

// Quads of one texture; of none they are plain colour.
void Draw(SDL_Texture* texture, std::span<const Quad> quads);
// A filled rectangle with round corners and a smooth edge.
void DrawRounded(const Rect& area, Color color, float radius);

// Forgets the clip that the renderer had.
void BeginFrame();
// Cuts everything outside an area of the screen, in screen pixels.
void SetClip(const Rect& area);
// Hands what was collected to the renderer.
void Flush();
// Shows every batch to somebody who measures or compares them; none ends it.
void Record(std::function<void(SDL_Texture*, std::span<const SDL_Vertex>, std::span<const int> indices)> recorder);

}  // namespace Platform::Painter
