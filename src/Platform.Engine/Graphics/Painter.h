#pragma once

#include <functional>
#include <span>

#include "Platform.Engine/Graphics/Geometry.h"

struct SDL_Color;
struct SDL_Rect;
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

// Cuts everything outside an area of the screen, in screen pixels.
void SetClip(const Rect& area);
// Hands what was collected to the renderer.
void Flush();

// A picture for the window: everything between these two calls, on a view with a border around it. One that equals the
// last is neither rendered nor shown; the answer tells.
void BeginFrame(const SDL_Rect& view, const SDL_Color& border);
bool EndFrame();
// Lets the window go on showing its last frame instead of this one; false when there was none yet.
bool KeepFrame();
// What the window shows is lost, or was made with textures that are gone: the next frame counts as new.
void ForgetFrame();
// Shows every batch to somebody who measures or compares them; none ends it.
void Record(std::function<void(SDL_Texture*, std::span<const SDL_Vertex>, std::span<const int> indices)> recorder);

}  // namespace Platform::Painter
