/*
 * Starts simulated runs for a truck and finds trucks by id. Play gets its run from Begin, which
 * asks either the game's own truck or BeginStudy for it, depending on the chosen balance.
 */
#include "Pelmora.Research/Trucks.h"

#include "Pelmora.Research/Runs/Players.h"

namespace Pelmora::Research {

std::unique_ptr<Core::Domain::TruckRun> TruckResearch::Begin(const RunChoice& choice) const {
    if (choice.IsOfTheGame())
        return Truck.CreateRun(choice.Progress(), "sim-" + std::to_string(choice.Seed),
            static_cast<std::uint64_t>(choice.Seed), choice.PurchasedItemIds);
    try {
        // A null run means that the truck does not know this balance, so control goes on to the
        // exception at the end.
        if (auto run = BeginStudy(choice)) return run;
    } catch (const Platform::ArgumentOutOfRangeException&) {  // the balance's name contains a number out of range
        // With a document, the number out of range is not in a balance's name, so the caller gets
        // the original error.
        if (choice.HasDocument()) throw;
    }
    throw Platform::ArgumentException("The " + std::string(Name) + " has no balance " + choice.Balance +
        " here: tools/runs --help tells which there are, and how far they go.");
}

SimulatedRun TruckResearch::Play(const RunChoice& choice, const ObserveRun& observe) const {
    return Players::Play(*this, choice.PlayerId, Begin(choice), observe);
}

std::span<const TruckResearch* const> Trucks::All() {
    static const TruckResearch* const trucks[] = {
        &Truck0Research(), &Truck1Research(), &Truck2Research(), &Truck3Research()};
    return trucks;
}

const TruckResearch& Trucks::Require(const std::optional<std::string>& truckId) {
    std::string names;
    for (const auto* truck : All()) {
        if (truck->Id() == truckId) return *truck;
        // Collected during the search, because both messages below list the ids. An empty
        // `truckId` equals no id, so the list is complete by then.
        names += (names.empty() ? "" : ", ") + truck->Id();
    }
    if (!truckId) throw Platform::ArgumentException("Which truck? --truck takes " + names + ".");
    throw Platform::ArgumentException("--truck takes " + names + ", not " + *truckId + ".");
}

}  // namespace Pelmora::Research
