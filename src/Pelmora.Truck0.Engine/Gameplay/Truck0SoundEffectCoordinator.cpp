/*
 * Chooses the sounds for the ramen truck's commands and run events. Taking noodles and adding
 * broth have their own sound; other commands give a tap, to which starting noodles or tea adds a
 * sound timed to the process.
 */
#include "Pelmora.Truck0.Engine/Gameplay/Truck0SoundEffectCoordinator.h"

#include <algorithm>

#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenRunFixture.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"

namespace Pelmora::Truck0::Engine {

using Cue = Presentation::PelmoraSfxCue;
namespace Kinds = Domain::Truck0CommandKinds;

void Truck0SoundEffectCoordinator::OnCommand(std::string_view kind, std::int64_t pouringMilliseconds) {
    constexpr float NoodleSeconds = Domain::BaseRamenRunFixture::NoodleCookMilliseconds / 1000.f;
    // Returns at once, so that the tap below is not heard as well.
    if (kind == Kinds::TakeNoodles) return player.Play(Noodle);
    if (kind == Kinds::AddBroth) return player.Play(Soup);
    player.Play(Cue::TapGame);
    if (kind == Kinds::StartNoodles) player.PlayTimed(Boil, NoodleSeconds);
    if (kind == Kinds::StartTeaBatch) player.PlayTimed(Tea, pouringMilliseconds / 1000.f);
}

void Truck0SoundEffectCoordinator::OnRunEvent(std::string_view kind) {
    if (kind == "noodle.ready") player.Play(Cue::Ding);
}

std::int64_t Truck0SoundEffectCoordinator::TeaBatchMilliseconds(
    std::span<const Domain::TeaCupState> cups, std::int64_t perCupMilliseconds) {
    // Counts empty cups only: 2 empty cups at 800 ms each give 1600.
    return std::ranges::count(cups, Domain::TeaCupState::Empty) * perCupMilliseconds;
}

}  // namespace Pelmora::Truck0::Engine
