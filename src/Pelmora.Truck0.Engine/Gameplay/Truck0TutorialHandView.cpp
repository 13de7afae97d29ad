#include "Pelmora.Truck0.Engine/Gameplay/Truck0TutorialHandView.h"

#include "Pelmora.Truck0.Engine/Gameplay/Truck0KitchenLayout.h"

namespace Pelmora::Truck0::Engine {

using Domain::Truck0TutorialStep;
using Platform::Vec2;

std::optional<Vec2> Truck0TutorialHandView::Target(Truck0TutorialStep step) {
    using namespace Truck0KitchenLayout;
    switch (step) {
        case Truck0TutorialStep::StartNoodles: return NoodleStations[0].Center() + Vec2{0, 100};
        case Truck0TutorialStep::CollectNoodles: return NoodleStations[0].Center();
        case Truck0TutorialStep::PlaceBowl: return Bowls[0].Center();
        case Truck0TutorialStep::AddBroth: return Broth.Center();
        case Truck0TutorialStep::ServePlate: return AssemblyPlate.Center();
        case Truck0TutorialStep::PourTea: return TeaPot.Center();
        default: return std::nullopt;
    }
}

void Truck0TutorialHandView::Draw(
    const Presentation::Canvas& screen, Truck0TutorialStep step, std::int64_t nowMilliseconds) {
    constexpr Vec2 Fingertip{31, 25};  // in the picture
    const auto target = Target(step);
    if (!target) return;
    const bool isPressing = Domain::Truck0Tutorial::HandFrameAt(nowMilliseconds) == 1;
    const Vec2 corner = *target - Fingertip;
    screen.Art(isPressing ? "Shared/UI/hand1" : "Shared/UI/hand0", {corner.X, corner.Y, 280, 238});
}

}  // namespace Pelmora::Truck0::Engine
