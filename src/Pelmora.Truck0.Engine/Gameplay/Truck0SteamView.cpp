#include "Pelmora.Truck0.Engine/Gameplay/Truck0SteamView.h"

namespace Pelmora::Truck0::Engine {

namespace {

constexpr std::int64_t CycleMilliseconds = 1200;
constexpr float Rise = 120;

constexpr std::string_view Pictures[] = {
    "main0/gas0", "main0/gas1", "main0/gas2", "main0/gas3", "main0/gas4", "main0/gas6", "main0/gas7"};

// Returns a number that looks random, but is always the same for this puff of steam. The overflow is intended.
std::uint32_t Mix(int station, int puff, std::int64_t cycle, std::uint32_t a, std::uint32_t b, std::uint32_t c) {
    return (station + 1u) * a ^ (puff + 1u) * b ^ (static_cast<std::uint32_t>(cycle) + 1u) * c;
}

}  // namespace

Truck0SteamView::Puff Truck0SteamView::At(const Presentation::TruckArtwork& art, const Pot& pot, int puff) {
    const auto time = pot.CookingMilliseconds + puff * CycleMilliseconds / 2;
    const auto cycle = time / CycleMilliseconds;
    const float progress = static_cast<float>(time % CycleMilliseconds) / CycleMilliseconds;
    const auto mix = [&](std::uint32_t a, std::uint32_t b, std::uint32_t c) {
        return Mix(pot.Station, puff, cycle, a, b, c);
    };
    // The large numbers are arbitrary: they only make the puffs of steam look different.
    const auto picture = Pictures[mix(0x9E3779B1, 0xC2B2AE3D, 0x85EBCA77) % std::size(Pictures)];
    const auto drift = static_cast<int>(mix(0x2C9277B5, 0x46C3C437, 0xAC564B05) % 81) - 40;  // from -40 to 40 pixels
    const float left = pot.Area.Center().X - art.Area(picture).Width / 2 + drift;
    return {picture, art.Area(picture, {left, pot.Area.Y + 92 - Rise * progress}), 1 - progress};
}

void Truck0SteamView::Draw(const Presentation::Canvas& screen, const Presentation::TruckArtwork& art, const Pot& pot) {
    for (int puff = 0; puff < 2; ++puff) {
        const auto [picture, area, opacity] = At(art, pot, puff);
        const Presentation::Gui::TintScope fading(Presentation::PlayerColors::Opacity(opacity));
        art.Draw(screen, picture, area.Position());
    }
}

}  // namespace Pelmora::Truck0::Engine
