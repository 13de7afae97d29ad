/*
 * Compares a full GUI pass with drawing the same triangles directly through SDL, both on a
 * software renderer. The page is painted once to fill the caches and once more to record the
 * batches that the painter sends. Then 100 passes are timed against 100 replays of these batches.
 */
#include <memory>
#include <string>
#include <vector>

#include <SDL.h>

#include "Bench.h"
#include "Platform.Engine/Graphics/Painter.h"
#include "Platform.Engine/Gui/Gui.h"
#include "Platform.Engine/Text/Text.h"

namespace {

using namespace Platform;

constexpr Rect Screen{0, 0, 1280, 853};

// A busy page of labels, buttons and pictures. Each picture is drawn ten times in a row, so that the painter can
// combine these calls.
class Page {
public:
    Page() {
        for (int i = 0; i < 30; ++i)
            pictures.push_back(Texture::FromPixels("picture", 8, 8, std::vector<std::uint8_t>(256, 200)));
        for (int i = 0; i < 60; ++i) labels.push_back("Customer " + std::to_string(i));
        for (int i = 0; i < 40; ++i) buttons.push_back("button." + std::to_string(i));
        style.FontSize = 20;
    }
    void Draw() const {
        // The 300 calls use picture 0 for i = 0 to 9, picture 1 for i = 10 to 19 and so on up to
        // picture 29. The last one is at (1196, 792), still inside the screen.
        for (int i = 0; i < 300; ++i) Gui::Draw({i * 4.f, i % 100 * 8.f, 4, 4}, *pictures[i / 10]);
        for (int i = 0; i < 60; ++i) Text::Draw({10.f * i, 10.f * i, 200, 30}, labels[i], style);
        for (int i = 0; i < 40; ++i) Gui::Button(buttons[i], {20.f * i, 0, 20, 20});
    }
    const std::vector<std::shared_ptr<Texture>>& Pictures() const { return pictures; }

private:
    std::vector<std::shared_ptr<Texture>> pictures;
    std::vector<std::string> labels, buttons;
    TextStyle style;
};

// Triangles with the same texture that the page has drawn. Drawing them again without the GUI shows what the GUI costs.
struct Batch {
    SDL_Texture* texture;
    std::vector<SDL_Vertex> vertices;
    std::vector<int> indices;
};

const Bench::Case pass("a busy pass", [] {
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, 1280, 853, 32, SDL_PIXELFORMAT_RGBA32);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(surface);
    Painter::SetRenderer(renderer);
    {
        // The page lives in an inner block, so it releases its pictures while the renderer still
        // exists.
        const Page page;
        const auto paint = [&] {
            Event event;
            Gui::RunPass(event, Screen, "bench", [&] { page.Draw(); });
            // Without this, triangles that the painter still holds back would be missing from the
            // recording and the timing.
            Painter::Flush();
        };
        paint();  // loads pictures and glyphs

        std::vector<Batch> batches;
        Painter::Record([&](SDL_Texture* texture, std::span<const SDL_Vertex> vertices, std::span<const int> indices) {
            // The spans do not own their data, so the batch copies it to keep it beyond this call.
            batches.push_back({texture, {vertices.begin(), vertices.end()}, {indices.begin(), indices.end()}});
        });
        paint();
        // Ends the recording, or the timed passes would also pay for copying each batch.
        Painter::Record(nullptr);

        const double ours = Bench::Seconds([&] {
            for (int i = 0; i < 100; ++i) paint();
        });
        const double bare = Bench::Seconds([&] {
            for (int i = 0; i < 100; ++i)
                for (const auto& [texture, vertices, indices] : batches)
                    SDL_RenderGeometry(renderer, texture, vertices.data(), static_cast<int>(vertices.size()),
                        indices.data(), static_cast<int>(indices.size()));
        });
        Bench::Report("gui-pass-against-bare-triangles", ours / bare, "x", 2);
    }
    Text::ResetCaches();
    Painter::SetRenderer(nullptr);
    // The renderer draws into the surface, so it must go first.
    SDL_DestroyRenderer(renderer);
    SDL_FreeSurface(surface);
});

}  // namespace
