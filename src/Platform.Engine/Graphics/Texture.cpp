#include "Platform.Engine/Graphics/Texture.h"

#include <SDL.h>
#include <png.h>

#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/Worker.h"
#include "Platform.Engine/Graphics/Painter.h"

namespace Platform {

struct Texture::Pixels {
    int width = 0, height = 0, divisor = 0;
    std::vector<std::uint8_t> rows;
};

namespace {

int wantedDivisor = 1;
std::size_t memoryInUse = 0;

}  // namespace

Texture::Texture(std::string path, std::filesystem::path file, int width, int height)
    : path(std::move(path)), file(std::move(file)), width(width), height(height) {}

std::shared_ptr<Texture> Texture::FromPixels(std::string name, int width, int height,
    std::vector<std::uint8_t> rowsFromBottom) {
    auto texture = std::make_shared<Texture>(std::move(name), std::filesystem::path(), width, height);
    const std::size_t row = 4 * static_cast<std::size_t>(width);
    if (rowsFromBottom.size() != row * height) throw ArgumentException("A pixel is four bytes.", "rowsFromBottom");
    texture->ownPixels.resize(rowsFromBottom.size());
    for (int y = 0; y < height; ++y)
        std::copy_n(&rowsFromBottom[(height - 1 - y) * row], row, &texture->ownPixels[y * row]);
    return texture;
}

Texture::~Texture() {
    Release();
}

Task<> Texture::Prepare(std::shared_ptr<Texture> texture) {
    const int divisor = wantedDivisor;
    if (!Painter::Renderer() || texture->divisor == divisor || texture->file.empty()) co_return;
    const Pixels pixels = co_await RunOnWorker([file = texture->file, divisor] { return Read(file, divisor); });
    if (texture->divisor != divisor) texture->Upload(pixels);
}

SDL_Texture* Texture::Handle() const {
    if (!Painter::Renderer()) return nullptr;
    if (!file.empty() && divisor != wantedDivisor) {
        try {
            Upload(Read(file, wantedDivisor));
        } catch (...) {
            LogFailure("texture " + path, std::current_exception());
            divisor = wantedDivisor;
        }
    } else if (!ownPixels.empty() && !handle) {
        Upload({width, height, 1, ownPixels});
    }
    return handle;
}

Texture::Pixels Texture::Read(const std::filesystem::path& file, int divisor) {
    auto copy = file;
    if (divisor > 1) copy.replace_filename(file.stem().string() + "@" + std::to_string(divisor) + ".png");
    png_image image{.version = PNG_IMAGE_VERSION};
    Pixels pixels;
    if (png_image_begin_read_from_file(&image, copy.c_str())) {
        image.format = PNG_FORMAT_RGBA;
        pixels = {static_cast<int>(image.width), static_cast<int>(image.height), divisor,
            std::vector<std::uint8_t>(PNG_IMAGE_SIZE(image))};
        png_image_finish_read(&image, nullptr, pixels.rows.data(), 0, nullptr);
    }
    if (PNG_IMAGE_FAILED(image)) throw InvalidDataException(copy.string() + ": " + image.message);
    return pixels;
}

void Texture::Upload(const Pixels& pixels) const {
    Release();
    divisor = pixels.divisor;
    handle = SDL_CreateTexture(Painter::Renderer(), SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, pixels.width,
        pixels.height);
    if (!handle) throw InvalidOperationException(std::string("No memory for a picture: ") + SDL_GetError());
    SDL_UpdateTexture(handle, nullptr, pixels.rows.data(), 4 * pixels.width);
    SDL_SetTextureBlendMode(handle, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(handle, SDL_ScaleModeLinear);
    bytes = pixels.rows.size();
    memoryInUse += bytes;
}

void Texture::Release() const {
    if (!handle) return;
    Painter::Flush();  // what was collected may still show it
    if (Painter::Renderer()) SDL_DestroyTexture(handle);  // else it went with its renderer
    handle = nullptr;
    memoryInUse -= std::exchange(bytes, 0);
}

void Texture::SetDrawnScale(float scale) {
    wantedDivisor = scale <= 0.25f ? 4 : scale <= 0.5f ? 2 : 1;
}

std::size_t Texture::MemoryInUse() {
    return memoryInUse;
}

}  // namespace Platform
