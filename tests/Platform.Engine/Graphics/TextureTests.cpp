/*
 * Checks which copy of a picture is shown at which scale, and what happens with damaged files and
 * a new renderer. The copies differ in width, so the width of the SDL texture tells which file was
 * loaded. Another size arrives through the main queue, which the tests pump until the width
 * changes.
 */
#include <filesystem>
#include <fstream>

#include <SDL.h>
#include <gtest/gtest.h>
#include <png.h>

#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Base/TemporaryPath.h"
#include "Platform.Engine/Graphics/Painter.h"
#include "Platform.Engine/Graphics/Texture.h"

namespace Platform {
namespace {

// A picture of 8 x 8 pixels with its smaller copies.
class TextureTest : public testing::Test {
protected:
    TextureTest() {
        std::filesystem::create_directories(folder);
        for (const auto& [name, size] : {std::pair("dish.png", 8u), {"dish@2.png", 4u}, {"dish@4.png", 2u}}) {
            png_image image{.version = PNG_IMAGE_VERSION, .width = size, .height = size, .format = PNG_FORMAT_RGBA};
            // The content does not matter, so all bytes are the same.
            const std::vector<char> pixels(PNG_IMAGE_SIZE(image), 100);
            png_image_write_to_file(&image, (folder / name).c_str(), 0, pixels.data(), 0, nullptr);
        }
        Painter::SetRenderer(renderer);
    }
    // The order matters: textures belong to the renderer and go before it, and the surface goes
    // last, because the renderer draws into it. The drawn scale is shared by all textures and
    // would otherwise reach the next test.
    ~TextureTest() override {
        Texture::ReleaseAll();
        Texture::SetDrawnScale(1);
        Painter::SetRenderer(nullptr);
        SDL_DestroyRenderer(renderer);
        SDL_FreeSurface(surface);
    }

    // Gives 8, 4 or 2 for the three files, and 1 for a picture that can't be loaded. Without an
    // argument the result follows SetDrawnScale.
    int DrawnWidth(float scale = 0) const {
        int width = 0;
        SDL_QueryTexture(dish->Handle(scale), nullptr, nullptr, &width, nullptr);
        return width;
    }

    // Members are created in this order: the picture needs the path of the folder, and the
    // renderer needs the surface.
    const TemporaryPath folder;
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, 10, 10, 32, SDL_PIXELFORMAT_RGBA32);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(surface);
    const std::shared_ptr<Texture> dish = std::make_shared<Texture>("dish", folder / "dish.png", 8, 8);
};

TEST_F(TextureTest, AResizedWindowShowsTheOldPictureUntilTheNewSizeIsLoaded) {
    // At 0.3 the picture covers 8 * 0.3 = 2.4 pixels, so the copy of 4 is the smallest that is
    // sharp. Below, 0.9 needs 7.2 pixels and thus 8, and 0.2 needs 1.6 and thus 2.
    Texture::SetDrawnScale(0.3f);
    EXPECT_EQ(DrawnWidth(), 4);
    for (const auto& [scale, before, after] : {std::tuple(0.9f, 4, 8), {0.2f, 8, 2}}) {
        Texture::SetDrawnScale(scale);
        EXPECT_EQ(DrawnWidth(), before);
        EXPECT_TRUE(MainQueue::PumpUntil([&] { return DrawnWidth() == after; }));
    }
}

TEST_F(TextureTest, APictureDrawnLargerThanOthersGetsASharperCopy) {
    Texture::SetDrawnScale(0.2f);
    EXPECT_EQ(DrawnWidth(0.2f), 2);
    // 8 * 0.33 = 2.64 pixels are more than the loaded copy of 2 has.
    EXPECT_TRUE(MainQueue::PumpUntil([&] { return DrawnWidth(0.33f) == 4; }));
    EXPECT_EQ(DrawnWidth(0.2f), 4) << "drawn in both sizes, it needs one copy";
}

TEST_F(TextureTest, APreparedPictureNeedsNoFileWhenItIsDrawn) {
    MainQueue::Await(dish->Prepare());
    std::filesystem::remove(folder / "dish.png");
    EXPECT_EQ(DrawnWidth(), 8);
}

TEST_F(TextureTest, ADamagedPictureIsLoggedOnceAndDrawnAsAPlainArea) {
    // Keeps the signature and the header of the PNG, which take 33 bytes, but not the pixels.
    std::filesystem::resize_file(folder / "dish.png", 40);
    int lines = 0;
    SetLogSink([&](LogLevel, std::string_view, std::string_view) { ++lines; });
    // A failed picture must be remembered: trying again in each frame would log three lines.
    for (int frame = 0; frame < 3; ++frame) EXPECT_EQ(DrawnWidth(), 1);
    SetLogSink({});
    EXPECT_EQ(lines, 1);
}

TEST_F(TextureTest, ANewRendererGetsThePictureAgain) {
    EXPECT_EQ(DrawnWidth(), 8);
    Texture::ReleaseAll();
    SDL_DestroyRenderer(renderer);
    // Replaces the member, so that the destructor of the fixture destroys the new renderer and not
    // the old one again.
    renderer = SDL_CreateSoftwareRenderer(surface);
    Painter::SetRenderer(renderer);
    EXPECT_EQ(DrawnWidth(), 8);
}

}  // namespace
}  // namespace Platform
