/*
 * Works out the tutorial step afresh from the run's events, with no progress stored between calls.
 * Each event is translated into a completed step, the steps are collected as bits, and the first
 * missing one decides what to show. The live rules are asked only where the answer depends on the
 * present state: whether the noodles are ready and whether the plate can be served.
 */
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Tutorial.h"

#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Truck0::Domain::Truck0Tutorial {

namespace {

// Each value is a separate bit, so that steps can be combined in one number. A new step needs the
// next power of two.
enum CompletedSteps : std::uint32_t {
    NoodlesStarted = 1,
    BowlPlaced = 2,
    BrothAdded = 4,
    NoodlesCollected = 8,
    PlateServed = 16,
    TeaStarted = 32,
};

// Returns the step of the tutorial that this event completes, or 0.
std::uint32_t StepCompletedBy(const Core::Domain::RunEvent& event) {
    // Both kind and subject must match, so cooking at station-1 or placing bowl1 does not complete
    // a step.
    struct Completion {
        std::string_view Kind;
        std::string_view SubjectId;
        CompletedSteps Step;
    };
    static constexpr Completion completions[] = {
        {"noodle.cooking", "station-0", NoodlesStarted},
        {"plate.bowl-placed", "bowl0", BowlPlaced},
        {"plate.broth-added", Truck0TargetIds::Plate, BrothAdded},
        {"plate.noodles-added", Truck0TargetIds::Plate, NoodlesCollected},
        {"tea.batch-started", Truck0TargetIds::TeaMachine, TeaStarted},
    };
    for (const auto& [kind, subjectId, step] : completions)
        if (event.Kind == kind && event.SubjectId == subjectId) return step;
    // A delivery is recognised by the item in its data, not by its subject. Other delivered items
    // do not count as the ramen.
    const bool isRamen = event.Kind == "demand.delivered" &&
        Core::Domain::EventData::Find(event.Data, "item") == Truck0ItemIds::BaseRamen;
    return isRamen ? PlateServed : 0;
}

}  // namespace

Truck0TutorialStep CurrentStep(const Truck0BaseRamenRules& rules, const Core::Domain::RunEventList& events) {
    using enum Truck0TutorialStep;
    std::uint32_t done = 0;
    // Repeated events set the same bit again, so they change nothing.
    for (const auto& event : events) done |= StepCompletedBy(event);
    if (!(done & NoodlesStarted)) return StartNoodles;
    if (!(done & BowlPlaced)) return PlaceBowl;
    if (!(done & BrothAdded)) return AddBroth;
    // The guide follows the first station only, so the list of stations must not be empty.
    if (!(done & NoodlesCollected))
        return rules.NoodleStations().front() == NoodleStationState::Ready ? CollectNoodles : WaitForNoodles;
    // Tea that was started early still counts. Example: the first five steps give 31, which leads
    // to PourTea; with the tea, 63 leads to Completed.
    if (done & PlateServed) return done & TeaStarted ? Completed : PourTea;
    return rules.CanServePlate() ? ServePlate : WaitForCustomer;
}

std::int32_t HandFrameAt(std::int64_t sessionMilliseconds) {
    Platform::RequireAtLeast(sessionMilliseconds, 0, "sessionMilliseconds");
    // The picture changes every 200 ms: at 450 ms, 450 / 200 = 2 gives picture 0, and at 650 ms, 3
    // gives picture 1.
    return static_cast<std::int32_t>(sessionMilliseconds / HandFrameMilliseconds % 2);
}

}  // namespace Pelmora::Truck0::Domain::Truck0Tutorial
