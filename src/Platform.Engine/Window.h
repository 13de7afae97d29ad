#pragma once

#include <filesystem>

#include <SDL.h>

#include "Platform.Engine/Graphics/Geometry.h"

namespace Platform {

struct EngineOptions;
class World;

// The window of the game and the renderer that paints it. It comes back as the player left it.
class Window {
public:
    explicit Window(const EngineOptions& options);
    ~Window();
    Window(const Window&) = delete;

    // Takes over the window's present size.
    void Fit();
    void ToggleFullScreen();
    // Because the player has asked for it: also from behind other windows, and when it is minimised.
    void ComeForward();
    void Hide() { SDL_HideWindow(window); }
    // Where the pages see a point of the window.
    Vec2 Pointer(int x, int y) const { return {x * pixelsPerPoint - view.x, y * pixelsPerPoint - view.y}; }

    // Gives the game its repaint pass, also where nobody sees what comes of it. True when this took until the screen
    // wants the next frame.
    bool Show(World& world);

    // What the renderer holds goes with it, or was lost: whatever is drawn from now on is handed over anew.
    static void ReleasePictures();

private:
    void Open(const EngineOptions& options);
    void Remember() const;

    const std::filesystem::path memory;
    SDL_Window* window = nullptr;
    SDL_Renderer* renderer = nullptr;
    SDL_Point size{};  // while it is neither maximised nor full screen
    SDL_Rect view{};  // where the pages lie
    float pixelsPerPoint = 1;
    bool waitsForScreen = false;
};

}  // namespace Platform
