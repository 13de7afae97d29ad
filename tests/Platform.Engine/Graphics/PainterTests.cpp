/*
 * Draws quads through Painter into a surface in memory, with SDL's software renderer, and compares
 * pixels. The first test checks random changes against a full repaint, the second checks a frame
 * that is kept. Painter holds the renderer as shared state, so each test sets it before drawing
 * and takes it away before destroying it.
 */
#include <algorithm>
#include <memory>
#include <random>
#include <ranges>
#include <vector>

#include <SDL.h>
#include <gtest/gtest.h>

#include "Platform.Engine/Graphics/Painter.h"
#include "Platform.Engine/Gui/Gui.h"

namespace Platform {
namespace {

// Without a graphics card, the game repaints only areas that have changed.
TEST(PainterTest, PartialAndFullRepaintsLookTheSame) {
    constexpr int width = 320, height = 200;
    // The renderer draws into this surface without owning it, so the surface must live longer. It
    // is freed at the end of the test, after SDL_DestroyRenderer.
    const std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> screen(
        SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888), SDL_FreeSurface);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(screen.get());
    // The first entry stays null and stands for a plain area without a picture.
    SDL_Texture* textures[] = {nullptr, nullptr, nullptr};
    // The fixed seed makes each run the same, so the frame number of a failure can be reproduced.
    std::mt19937 random(7);
    for (SDL_Texture*& texture : textures | std::views::drop(1)) {
        std::vector<Uint32> pixels(128 * 128);
        // The opacity of each pixel is random too, so things drawn in a wrong order or twice
        // change the result.
        std::ranges::generate(pixels, [&] { return static_cast<Uint32>(random()); });
        texture = SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, 128, 128);
        SDL_UpdateTexture(texture, nullptr, pixels.data(), 4 * 128);
        SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
        SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    }
    Painter::SetRenderer(renderer);

    struct Thing {
        Painter::Quad Quad;
        int Texture;
        float Degrees;
    };
    std::vector<Thing> things;
    const auto paint = [&] {
        Painter::BeginFrame({0, 0, width, height}, {10, 20, 30, 255});
        for (const auto& [quad, texture, degrees] : things) {
            const Gui::TransformScope turned(Matrix::Rotation(degrees, quad.Area.Center()));
            Painter::Draw(textures[texture], {&quad, 1});
        }
        Painter::EndFrame();
        const auto* pixels = static_cast<const Uint32*>(screen->pixels);
        return std::vector(pixels, pixels + width * height);
    };
    const auto below = [&](int end) { return static_cast<int>(random() % static_cast<unsigned>(end)); };
    for (int frame = 0; frame < 100; ++frame) {
        // Adds, removes and replaces up to three things.
        for (int changes = below(4); changes > 0 || things.empty(); --changes) {
            // One of size + 1 places. The last lies behind all things, where a thing can only be
            // inserted.
            const auto place = things.begin() + below(static_cast<int>(things.size()) + 1);
            // Gives thirds of a pixel, so that edges also fall between pixels: pixels(90) ranges
            // from 0 to 89 2/3, and 0 makes an empty area.
            const auto pixels = [&](int end) { return static_cast<float>(below(3 * end)) / 3; };
            // Starting at -40 lets things stick out of the screen on each side. The opacity is 0,
            // 0.5 or 1, and about one thing in three is rotated.
            const Thing thing{{.Area = {pixels(width) - 40, pixels(height) - 40, pixels(90), pixels(90)},
                                  .Tint = {1, 1, 1, static_cast<float>(below(3)) / 2}},
                below(3), below(3) ? 0 : pixels(360)};
            if (place == things.end() || below(5) == 0) things.insert(place, thing);
            else if (below(6) == 0 && things.size() > 1) things.erase(place);
            else *place = thing;
        }
        // This paint may build on the frame before it. After ForgetFrame the same things are
        // painted from nothing, and each pixel must be equal.
        const auto changed = paint();
        Painter::ForgetFrame();
        ASSERT_EQ(changed, paint()) << frame;
    }
    Painter::SetRenderer(nullptr);
    SDL_DestroyRenderer(renderer);
}

TEST(PainterTest, KeepFrameShowsTheLastFrameAgain) {
    const std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)> screen(
        SDL_CreateRGBSurfaceWithFormat(0, 4, 4, 32, SDL_PIXELFORMAT_ARGB8888), SDL_FreeSurface);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(screen.get());
    Painter::SetRenderer(renderer);
    // Returns the first pixel without its opacity. It covers the whole screen with one color, so
    // this pixel stands for all.
    const auto paint = [&](Color color, bool keeps) {
        Painter::BeginFrame({0, 0, 4, 4}, {});
        const Painter::Quad quad{.Area = {0, 0, 4, 4}, .Tint = color};
        Painter::Draw(nullptr, {&quad, 1});
        if (keeps) EXPECT_TRUE(Painter::KeepFrame());
        Painter::EndFrame();
        return *static_cast<const Uint32*>(screen->pixels) & 0xffffff;
    };
    EXPECT_EQ(paint({1, 0, 0}, false), 0xff0000);
    EXPECT_EQ(paint({0, 1, 0}, true), 0xff0000);
    // The same green quad was already drawn in the kept frame, but the screen still shows red. A
    // painter that compared it with the last drawn frame, and not with the one on the screen,
    // would skip it here.
    EXPECT_EQ(paint({0, 1, 0}, false), 0x00ff00);
    Painter::SetRenderer(nullptr);
    SDL_DestroyRenderer(renderer);
}

}  // namespace
}  // namespace Platform
