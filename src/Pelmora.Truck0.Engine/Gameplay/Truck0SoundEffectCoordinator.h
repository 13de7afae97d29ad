#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "Pelmora.Presentation/Audio/IPelmoraSfxPlayer.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Equipment.h"

namespace Pelmora::Truck0::Engine {

// Plays the sounds of the ramen kitchen, in addition to those of all trucks.
class Truck0SoundEffectCoordinator {
public:
    static constexpr Presentation::PelmoraSfxCue Boil{"Truck0/Audio/boil"}, Noodle{"Truck0/Audio/noodle"},
        Soup{"Truck0/Audio/soup"}, Tea{"Truck0/Audio/tea"};

    explicit Truck0SoundEffectCoordinator(Presentation::IPelmoraSfxPlayer& player) : player(player) {}

    // Plays the sound of an accepted command. `pouringMilliseconds`: how long the tea takes if the command starts it.
    void OnCommand(std::string_view kind, std::int64_t pouringMilliseconds);
    void OnRunEvent(std::string_view kind);

    static std::int64_t TeaBatchMilliseconds(
        std::span<const Domain::TeaCupState> cups, std::int64_t perCupMilliseconds);

private:
    Presentation::IPelmoraSfxPlayer& player;
};

}  // namespace Pelmora::Truck0::Engine
