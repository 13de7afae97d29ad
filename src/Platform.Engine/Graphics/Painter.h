#pragma once

#include <functional>
#include <span>

#include "Platform.Engine/Graphics/Geometry.h"

struct SDL_Color;
struct SDL_Rect;
struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Vertex;

// Draws rectangles with the GUI's current transform, clip area and tint. Without a renderer, nothing is drawn.
namespace Platform::Painter {

struct Quad {
    Rect Area;
    Rect Source{0, 0, 1, 1};  // the part of the texture, in 0 to 1 from the upper left corner
    Color Tint;
};

void SetRenderer(SDL_Renderer* renderer);
SDL_Renderer* Renderer();

// Draws quads with a texture, or in plain color if `texture` is null.
void Draw(SDL_Texture* texture, std::span<const Quad> quads);
// Draws a filled rectangle with round corners and a smooth edge.
void DrawRounded(const Rect& area, Color color, float radius);

// From now on, draws only inside this area, in screen pixels.
void SetClip(const Rect& area);
// Renders everything drawn so far. Call this before deleting a texture that was drawn.
void Flush();

// Draw each frame of the window between these two calls. `view` is the area of the pages; the rest is border. EndFrame
// renders the frame, or returns false if the window already shows the same one.
void BeginFrame(const SDL_Rect& view, const SDL_Color& border);
bool EndFrame();
// Drops the current frame: the window keeps showing the last one. Returns false if there is no last frame.
bool KeepFrame();
// Makes the next frame repaint everything. Call this if the window has lost its content.
void ForgetFrame();
// Calls `recorder` with each rendered batch, for tests and tools that compare or measure them. Null stops that.
void Record(std::function<void(SDL_Texture*, std::span<const SDL_Vertex>, std::span<const int> indices)> recorder);

}  // namespace Platform::Painter
