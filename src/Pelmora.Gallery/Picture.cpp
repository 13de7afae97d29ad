/*
 * Takes pictures of the screen and reads, writes, shrinks and compares them. The functions share
 * one layout: four bytes per pixel and rows without gaps, so a part of a pixel is at 4 * (row *
 * Width + column) + part.
 */
#include "Pelmora.Gallery/Picture.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include <SDL.h>
#include <png.h>

#include "Platform.Base/Errors.h"
#include "Platform.Engine/Graphics/Painter.h"
#include "Platform.Engine/Graphics/Texture.h"
#include "Platform.Engine/Phone/Phone.h"

namespace Pelmora::Gallery {

Picture Picture::Take() {
    // Must come before the pixels are read, or painting that is still waiting would be absent from
    // the picture.
    Platform::Painter::Flush();
    const auto size = Platform::Phone::Screen().Size();
    Picture taken{static_cast<int>(size.X), static_cast<int>(size.Y), {}};
    taken.Pixels.resize(4 * static_cast<std::size_t>(taken.Width) * taken.Height);
    SDL_RenderReadPixels(
        Platform::Painter::Renderer(), nullptr, SDL_PIXELFORMAT_RGBA32, taken.Pixels.data(), 4 * taken.Width);
    return taken;
}

Picture Picture::Read(const std::filesystem::path& file) {
    auto pixels = Platform::Texture::Read(file);
    return {pixels.width, pixels.height, std::move(pixels.rows)};
}

void Picture::Write(const std::filesystem::path& file) const {
    png_image image{.version = PNG_IMAGE_VERSION,
        .width = static_cast<png_uint_32>(Width),
        .height = static_cast<png_uint_32>(Height),
        .format = PNG_FORMAT_RGBA};
    // After an error, libpng deletes a file that it has opened itself, even a device such as /dev/full.
    auto* output = std::fopen(file.c_str(), "wb");
    // The row stride 0 lets libpng derive it from the width, which fits rows without gaps.
    const bool isWritten = output && png_image_write_to_stdio(&image, output, 0, Pixels.data(), 0, nullptr);
    // Buffered data may reach the disk as late as here, so a full disk can show up in this result.
    // The file is closed even if writing has failed.
    const bool isClosed = output && std::fclose(output) == 0;
    if (!isWritten || !isClosed) throw Platform::IOException(file.string() + ": It could not be written.");
}

// Averages each block of divisor by divisor pixels. `divisor` must be at least 1. Pixels that do
// not fill a block are left out: a width of 10 with divisor 3 gives 3, and the last column is
// ignored.
Picture Picture::Shrunk(int divisor) const {
    Picture small{Width / divisor, Height / divisor, {}};
    for (int y = 0; y < small.Height; ++y) {
        for (int x = 0; x < small.Width; ++x) {
            for (int part = 0; part < 4; ++part) {
                int sum = 0;
                for (int row = y * divisor; row < (y + 1) * divisor; ++row)
                    for (int column = x * divisor; column < (x + 1) * divisor; ++column)
                        sum += Pixels[4 * (static_cast<std::size_t>(row) * Width + column) + part];
                // Rounds down: for divisor 2, the values 10, 20, 30 and 41 add up to 101 and give
                // 25.
                small.Pixels.push_back(static_cast<std::uint8_t>(sum / (divisor * divisor)));
            }
        }
    }
    return small;
}

int Picture::DifferenceTo(const Picture& other) const {
    // Pictures of different sizes count as completely different.
    if (Width != other.Width || Height != other.Height) return 255;
    int largest = 0;
    // Compares all four parts of each pixel, alpha included.
    for (std::size_t index = 0; index < Pixels.size(); ++index)
        largest = std::max(largest, std::abs(Pixels[index] - other.Pixels[index]));
    return largest;
}

}  // namespace Pelmora::Gallery
