#pragma once

#include <map>
#include <memory>
#include <span>
#include <tuple>

#include <SDL.h>

namespace Platform {

// Paints pictures without a graphics card. SDL would scale a picture again for each repaint, which is slow and inexact.
// This class keeps a scaled copy instead.
class ScaledPictures {
public:
    // Paints the picture, or parts of it, into rectangles. `corners` has four corners for each rectangle, clockwise
    // from the upper left. Rectangles outside `area` are not painted.
    void Render(
        SDL_Renderer* renderer, SDL_Texture* picture, std::span<const SDL_Vertex> corners, const SDL_Rect& area);
    // Deletes scaled copies that were not drawn for a second. Copies that were drawn only briefly, such as those of a
    // growing picture, are deleted earlier.
    void EndFrame();
    void Clear() { sizes.clear(); }

private:
    struct Size {
        int FirstFrame, LastFrame;
        std::unique_ptr<SDL_Texture, decltype(&SDL_DestroyTexture)> Copy{nullptr, SDL_DestroyTexture};
    };

    // The key is the picture, its drawn part (x, y, width, height), and the width and height on the screen.
    std::map<std::tuple<SDL_Texture*, int, int, int, int, int, int>, Size> sizes;
    int frame = 0;
};

}  // namespace Platform
