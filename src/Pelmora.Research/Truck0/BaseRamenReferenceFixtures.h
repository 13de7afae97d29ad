#pragma once

#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenRunFixture.h"

// Small runs that each show one thing, for tests and demonstrations. Recorded runs refer to them by id.
namespace Pelmora::Research::BaseRamenReferenceFixtures {

using Truck0::Domain::BaseRamenRunFixture;

// One customer for a basic ramen.
BaseRamenRunFixture CreateDefault();
// Customers come by chance, and faster than anybody can cook.
BaseRamenRunFixture CreateDynamicTestFixture();
// Two customers, each for a ramen and a tea; in the other one with the slower tea cups of old.
BaseRamenRunFixture CreateFullOrderTeaTestFixture();
BaseRamenRunFixture CreateFullOrderTeaTestFixturePreBR100526ForReplay();
// One customer for a ramen with everything, who leaves a tip.
BaseRamenRunFixture CreateRecipeTipSettlementTestFixture();
// The same on a truck that has everything; in the other one with the slower tea cups of old.
BaseRamenRunFixture CreateFullUnlockAcceptanceFixture();
BaseRamenRunFixture CreateFullUnlockAcceptanceFixturePreBR100526ForReplay();

}  // namespace Pelmora::Research::BaseRamenReferenceFixtures
