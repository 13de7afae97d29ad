/*
 * Paints textured rectangles from copies that already have their size on the screen. Render turns
 * each four corners into a size, an angle and a mirroring, and looks up or makes the copy for that
 * size. EndFrame must follow the Render calls of a frame, because it ages the copies and deletes
 * those unused for too long. The keys contain plain texture pointers, so call Clear before a
 * picture is destroyed: a new one could get the same address.
 */
#include "Platform.Engine/Graphics/ScaledPictures.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "Platform.Engine/Graphics/PaintedFrame.h"

namespace Platform {

namespace {

constexpr int LongestStay = 60;  // frames

// Halves go up on both sides of zero: 2.5 becomes 3 and -0.5 becomes 0.
int Round(float value) {
    constexpr float Inaccuracy = 0.01f;  // so that 0.4999 is rounded up like 0.5
    return static_cast<int>(std::floor(value + 0.5f + Inaccuracy));
}

SDL_Texture* Scale(SDL_Renderer* renderer, SDL_Texture* picture, const SDL_Rect& part, int width, int height) {
    SDL_Texture* const copy =
        SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, width, height);
    if (!copy) return nullptr;
    SDL_SetTextureBlendMode(copy, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(copy, SDL_ScaleModeLinear);  // for rotated pictures
    // Copies the pixels with their alpha unchanged instead of blending them into the new texture.
    // The tint of an earlier draw must not get into the copy either, as Render tints the copy
    // itself.
    SDL_SetTextureBlendMode(picture, SDL_BLENDMODE_NONE);
    SDL_SetTextureColorMod(picture, 255, 255, 255);
    SDL_SetTextureAlphaMod(picture, 255);
    SDL_SetRenderTarget(renderer, copy);
    SDL_RenderCopy(renderer, picture, &part, nullptr);
    SDL_SetRenderTarget(renderer, nullptr);
    SDL_SetTextureBlendMode(picture, SDL_BLENDMODE_BLEND);
    return copy;
}

}  // namespace

void ScaledPictures::Render(
    SDL_Renderer* renderer, SDL_Texture* picture, std::span<const SDL_Vertex> corners, const SDL_Rect& area) {
    int pictureWidth, pictureHeight;
    SDL_QueryTexture(picture, nullptr, nullptr, &pictureWidth, &pictureHeight);
    for (; !corners.empty(); corners = corners.subspan(4)) {
        const SDL_FPoint upperLeft = corners[0].position, upperRight = corners[1].position;
        const SDL_FPoint lowerRight = corners[2].position;
        const SDL_FPoint across{upperRight.x - upperLeft.x, upperRight.y - upperLeft.y};
        const SDL_FPoint down{lowerRight.x - upperRight.x, lowerRight.y - upperRight.y};
        const SDL_FPoint begin = corners[0].tex_coord, end = corners[2].tex_coord;
        const SDL_Color tint = corners[0].color;
        // Measures the edges, not the surroundings, so a picture keeps its size and its copy while
        // it rotates. An edge of (30, 40) is 50 long.
        const int width = Round(std::hypot(across.x, across.y)), height = Round(std::hypot(down.x, down.y));
        SDL_Rect part{Round(begin.x * pictureWidth), Round(begin.y * pictureHeight)};
        part.w = Round(end.x * pictureWidth) - part.x;
        part.h = Round(end.y * pictureHeight) - part.y;
        if (width == 0 || height == 0 || part.w == 0 || part.h == 0) continue;

        const SDL_Rect surroundings = Surroundings(corners.first(4));
        const bool isVisible = SDL_HasIntersection(&surroundings, &area);
        SDL_Texture* source = picture;
        if (part.w != width || part.h != height) {
            // Notes the size also for a picture outside `area`, so that EndFrame keeps its scaled copy.
            Size& size =
                sizes.try_emplace({picture, part.x, part.y, part.w, part.h, width, height}, frame).first->second;
            size.LastFrame = frame;
            if (isVisible && !size.Copy) size.Copy.reset(Scale(renderer, picture, part, width, height));
            source = size.Copy.get();
            part = {0, 0, width, height};
        }
        if (!isVisible) continue;

        // The middle between opposite corners is the center at any angle. SDL rotates the upright
        // rectangle around it.
        const SDL_Rect place{Round((upperLeft.x + lowerRight.x - width) / 2),
            Round((upperLeft.y + lowerRight.y - height) / 2), width, height};
        const double degrees = std::atan2(double{across.y}, double{across.x}) * 180 / std::numbers::pi;
        // The cross product of the two edges is negative if the corners run counterclockwise. A
        // picture mirrored left to right has an angle of 180 degrees, which together with the
        // vertical flip gives the right image.
        const bool isMirrored = across.x * down.y < across.y * down.x;
        SDL_SetTextureColorMod(source, tint.r, tint.g, tint.b);
        SDL_SetTextureAlphaMod(source, tint.a);
        SDL_RenderCopyEx(
            renderer, source, &part, &place, degrees, nullptr, isMirrored ? SDL_FLIP_VERTICAL : SDL_FLIP_NONE);
    }
}

void ScaledPictures::EndFrame() {
    std::erase_if(sizes, [this](const auto& entry) {
        const Size& size = entry.second;
        // A copy used from frame 10 to 13 has 3 used frames and is deleted at the end of frame 17,
        // when 4 is more than 3. After long use, it goes at the 61st unused frame.
        const int unusedFrames = frame - size.LastFrame, usedFrames = size.LastFrame - size.FirstFrame;
        return unusedFrames > std::min(usedFrames, LongestStay);
    });
    ++frame;
}

}  // namespace Platform
