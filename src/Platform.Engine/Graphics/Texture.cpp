#include "Platform.Engine/Graphics/Texture.h"

#include <cstdlib>
#include <set>

#include <SDL.h>
#include <png.h>
#include <sys/mman.h>

#include "Platform.Base/Log.h"
#include "Platform.Engine/Graphics/Painter.h"

namespace Platform {

namespace {

float drawnScale = 1;
std::set<const Texture*> uploaded;  // pictures in the renderer's memory

// Allocates memory for SDL. Pictures get large memory pages, because copying a picture into those is many times faster.
void* Allocate(std::size_t size) {
    constexpr std::size_t Page = 2 << 20;
    if (size < 2 * Page) return std::malloc(size);
    void* const memory = std::aligned_alloc(Page, (size + Page - 1) / Page * Page);
    if (memory) madvise(memory, size, MADV_HUGEPAGE);
    return memory;
}

const int usesLargePages = SDL_SetMemoryFunctions(Allocate, std::calloc, std::realloc, std::free);

}  // namespace

Texture::Texture(std::string path, std::filesystem::path file, int width, int height)
    : path(std::move(path)), file(std::move(file)), width(width), height(height) {}

std::shared_ptr<Texture> Texture::FromPixels(
    std::string name, int width, int height, std::vector<std::uint8_t> rowsFromBottom) {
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

int Texture::WantedDivisor() const {
    // For a moment, an opening popup is up to 1.1 times its final size. Its pictures are not loaded in a higher
    // resolution for that.
    constexpr float Swing = 1.1f;
    const float scale = std::max(drawnScale, largestScale / Swing);
    return scale <= 0.25f ? 4 : scale <= 0.5f ? 2 : 1;
}

Task<> Texture::Prepare(WorkerTurn turn) const {
    const int wanted = WantedDivisor();
    if (!Painter::Renderer() || divisor == wanted || file.empty()) co_return;
    loadingDivisor = wanted;  // keeps this value after a failure, so that the file is not read again in each frame
    const Pixels pixels = co_await RunOnWorker([file = file, wanted] { return Read(file, wanted); }, turn);
    loadingDivisor = 0;
    if (Painter::Renderer() && divisor != WantedDivisor()) Upload(pixels);
}

SDL_Texture* Texture::Handle(float scale) const {
    if (!Painter::Renderer()) return nullptr;
    largestScale = std::max(largestScale, scale);
    const int wanted = WantedDivisor();
    if (file.empty()) {
        if (!handle) Upload({width, height, 1, ownPixels});
    } else if (!handle) {
        try {
            Upload(Read(file, wanted));
        } catch (...) {
            LogFailure("texture " + path, std::current_exception());
            Upload({1, 1, wanted, {248, 244, 233, 255}});  // shows a plain area instead of the picture
        }
    } else if (divisor != wanted && loadingDivisor != wanted) {
        Forget(Prepare(), "texture " + path);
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
    SDL_Texture* const made = SDL_CreateTexture(
        Painter::Renderer(), SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, pixels.width, pixels.height);
    if (!made) throw InvalidOperationException(std::string("No memory for a picture: ") + SDL_GetError());
    SDL_UpdateTexture(made, nullptr, pixels.rows.data(), 4 * pixels.width);
    SDL_SetTextureBlendMode(made, SDL_BLENDMODE_BLEND);
    SDL_SetTextureScaleMode(made, SDL_ScaleModeLinear);
    Release();
    handle = made;
    divisor = pixels.divisor;
    uploaded.insert(this);
}

void Texture::Release() const {
    if (!handle) return;
    Painter::Flush();  // triangles that are not rendered yet may use the picture
    if (Painter::Renderer()) SDL_DestroyTexture(handle);  // otherwise SDL has already destroyed it
    handle = nullptr;
    divisor = 0;
    uploaded.erase(this);
}

void Texture::SetDrawnScale(float scale) {
    drawnScale = scale;
    for (const auto* texture : uploaded) texture->largestScale = 0;
}

void Texture::ReleaseAll() {
    while (!uploaded.empty()) (*uploaded.begin())->Release();
}

}  // namespace Platform
