#include "Pelmora.Truck0.Engine/Gameplay/Truck0SteamView.h"

#include "Pelmora.Truck0.Engine/Gameplay/Truck0KitchenLayout.h"

namespace Pelmora::Truck0::Engine {

namespace {

constexpr std::int64_t CycleMilliseconds = 1200;
constexpr float Rise = 120;

struct Picture {
    std::string_view Art;
    float Width, Height;
};
constexpr Picture Pictures[] = {{"Truck0/gameplay/main0/gas0", 107, 99}, {"Truck0/gameplay/main0/gas1", 110, 101},
    {"Truck0/gameplay/main0/gas2", 122, 135}, {"Truck0/gameplay/main0/gas3", 68, 68},
    {"Truck0/gameplay/main0/gas4", 32, 29}, {"Truck0/gameplay/main0/gas6", 51, 48},
    {"Truck0/gameplay/main0/gas7", 64, 55}};

// One number for each puff of each turn; it wraps on purpose.
std::uint32_t Mix(int station, int puff, std::int64_t cycle, std::uint32_t a, std::uint32_t b, std::uint32_t c) {
    return (station + 1u) * a ^ (puff + 1u) * b ^ (static_cast<std::uint32_t>(cycle) + 1u) * c;
}

}  // namespace

Truck0SteamView::Puff Truck0SteamView::At(int station, int puff, std::int64_t cookingMilliseconds) {
    const auto time = cookingMilliseconds + puff * CycleMilliseconds / 2;
    const auto cycle = time / CycleMilliseconds;
    const float progress = static_cast<float>(time % CycleMilliseconds) / CycleMilliseconds;
    const auto& picture = Pictures[Mix(station, puff, cycle, 0x9E3779B1, 0xC2B2AE3D, 0x85EBCA77) % std::size(Pictures)];
    const auto drift = static_cast<int>(Mix(station, puff, cycle, 0x2C9277B5, 0x46C3C437, 0xAC564B05) % 81) - 40;
    const Rect& pot = Truck0KitchenLayout::NoodleStations[station];
    return {picture.Art,
        {pot.Center().X - picture.Width / 2 + drift, pot.Y + 92 - Rise * progress, picture.Width, picture.Height},
        1 - progress};
}

void Truck0SteamView::Draw(const Presentation::Canvas& screen, int station, std::int64_t cookingMilliseconds) {
    for (int puff = 0; puff < 2; ++puff) {
        const auto [art, area, opacity] = At(station, puff, cookingMilliseconds);
        const Presentation::Gui::TintScope fading(Presentation::PlayerColors::Opacity(opacity));
        screen.Art(art, area);
    }
}

}  // namespace Pelmora::Truck0::Engine
