#pragma once

#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenRunFixture.h"

// Small runs that each show one feature, for tests and demonstrations. Recorded runs refer to them by id.
namespace Pelmora::Research::BaseRamenReferenceFixtures {

using Truck0::Domain::BaseRamenRunFixture;

// One customer, who orders a basic ramen.
BaseRamenRunFixture CreateDefault();
// Customers come at random times, faster than any player can cook.
BaseRamenRunFixture CreateDynamicTestFixture();
// Two customers, who each order a ramen and a tea.
BaseRamenRunFixture CreateFullOrderTeaTestFixture();
// CreateFullOrderTeaTestFixture with the older tea cups, which can be refilled only 1 s after serving, not 0.5 s.
BaseRamenRunFixture CreateFullOrderTeaTestFixturePreBR100526ForReplay();
// One customer, who orders a large ramen with a side and two add-ons, and leaves a tip.
BaseRamenRunFixture CreateRecipeTipSettlementTestFixture();
// One customer at a truck with all equipment and ingredients.
BaseRamenRunFixture CreateFullUnlockAcceptanceFixture();
// CreateFullUnlockAcceptanceFixture with the older tea cups, which can be refilled only 1 s after serving, not 0.5 s.
BaseRamenRunFixture CreateFullUnlockAcceptanceFixturePreBR100526ForReplay();

}  // namespace Pelmora::Research::BaseRamenReferenceFixtures
