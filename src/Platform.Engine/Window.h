#pragma once

#include <filesystem>

#include <SDL.h>

#include "Platform.Engine/Graphics/Geometry.h"

namespace Platform {

struct EngineOptions;
class World;

// The game's window and its renderer. The window opens with its last size.
class Window {
public:
    explicit Window(const EngineOptions& options);
    ~Window();
    Window(const Window&) = delete;

    // Adapts pages and pictures to the window's current size.
    void Fit();
    void ToggleFullScreen();
    // Brings the window to the front, even if it is minimized. Call this only if the player has asked for it.
    void ComeForward();
    void Hide() { SDL_HideWindow(window); }
    // Converts a point of the window to the coordinates of the pages.
    Vec2 Pointer(int x, int y) const { return {x * pixelsPerPoint - view.x, y * pixelsPerPoint - view.y}; }

    // Paints a frame. Returns true if this has waited for the display. If not, the caller must limit the frame rate.
    bool Show(World& world);

    // Removes all pictures and letters from the renderer's memory. Call this if the renderer has lost them or before it
    // is destroyed. They are uploaded again when they are drawn.
    static void ReleasePictures();

private:
    void Open(const EngineOptions& options);
    void Remember() const;

    const std::filesystem::path sizeFile;  // empty if the size is not remembered
    SDL_Window* window = nullptr;
    SDL_Renderer* renderer = nullptr;
    SDL_Point size{};  // size of the window while it is neither maximized nor full screen
    SDL_Rect view{};  // the area of the pages; the rest of the window is border
    float pixelsPerPoint = 1;
    bool waitsForScreen = false;
};

}  // namespace Platform
