#pragma once

#include <cstdint>

#include "Pelmora.Core.Domain/Gameplay/RunEvent.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0TutorialConstants.h"

namespace Pelmora::Truck0::Domain {

enum class Truck0TutorialStep : std::int32_t {
    Disabled,
    StartNoodles,
    PlaceBowl,
    AddBroth,
    WaitForNoodles,
    CollectNoodles,
    ServePlate,
    PourTea,
    Completed,
    WaitForCustomer,
};

// Leads a new player through their first ramen. It only watches: what has been done once, in whatever order, is not
// asked for again.
class Truck0Tutorial {
public:
    static constexpr std::int64_t HandFrameMilliseconds = 200;

    explicit Truck0Tutorial(bool isEnabled) : enabled(isEnabled) {}

    bool Enabled() const { return enabled; }
    bool IsCompleted() const { return enabled && completed == All; }
    void Observe(const Core::Domain::RunEvent& event);
    Truck0TutorialStep CurrentStep(const Truck0BaseRamenRules& rules) const;
    // Which of its two pictures the pointing hand shows.
    static std::int32_t HandFrameAt(std::int64_t sessionMilliseconds);

private:
    enum Completion : std::uint32_t {
        NoodlesStarted = 1,
        BowlPlaced = 2,
        BrothAdded = 4,
        NoodlesCollected = 8,
        PlateServed = 16,
        TeaStarted = 32,
        All = 63,
    };
    bool Has(Completion action) const { return (completed & action) != 0; }

    bool enabled;
    std::uint32_t completed = 0;
};

}  // namespace Pelmora::Truck0::Domain
