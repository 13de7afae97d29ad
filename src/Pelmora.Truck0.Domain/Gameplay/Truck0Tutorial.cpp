#include "Pelmora.Truck0.Domain/Gameplay/Truck0Tutorial.h"

#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Truck0::Domain {

void Truck0Tutorial::Observe(const Core::Domain::RunEvent& event) {
    if (!enabled) return;
    struct Action {
        std::string_view Kind;
        std::string_view SubjectId;
        Completion Done;
    };
    static constexpr Action actions[] = {
        {"noodle.cooking", "station-0", NoodlesStarted},
        {"plate.bowl-placed", "bowl0", BowlPlaced},
        {"plate.broth-added", Truck0TargetIds::Plate, BrothAdded},
        {"plate.noodles-added", Truck0TargetIds::Plate, NoodlesCollected},
        {"tea.batch-started", Truck0TargetIds::TeaMachine, TeaStarted},
    };
    for (const auto& action : actions)
        if (event.Kind == action.Kind && event.SubjectId == action.SubjectId) completed |= action.Done;
    if (event.Kind == "demand.delivered" &&
        Core::Domain::EventData::Find(event.Data, "item") == Truck0ItemIds::BaseRamen)
        completed |= PlateServed;
}

Truck0TutorialStep Truck0Tutorial::CurrentStep(const Truck0BaseRamenRules& rules) const {
    using enum Truck0TutorialStep;
    if (!enabled) return Disabled;
    if (!Has(NoodlesStarted)) return StartNoodles;
    if (!Has(BowlPlaced)) return PlaceBowl;
    if (!Has(BrothAdded)) return AddBroth;
    if (!Has(NoodlesCollected))
        return rules.NoodleStations().front() == NoodleStationState::Ready ? CollectNoodles : WaitForNoodles;
    if (Has(PlateServed)) return Has(TeaStarted) ? Completed : PourTea;
    return rules.CanServePlate() ? ServePlate : WaitForCustomer;
}

std::int32_t Truck0Tutorial::HandFrameAt(std::int64_t sessionMilliseconds) {
    Platform::RequireAtLeast(sessionMilliseconds, 0, "sessionMilliseconds");
    return static_cast<std::int32_t>(sessionMilliseconds / HandFrameMilliseconds % 2);
}

}  // namespace Pelmora::Truck0::Domain
