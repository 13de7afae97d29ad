/*
 * Measures frames of a burger run through MeasureTruckFrame, with a player who has bought
 * everything.
 */
#include "Pelmora.Truck2.Engine/Support/BurgerStage.h"
#include "TruckFrame.h"

namespace {

using namespace Pelmora::Truck2::Engine;

const Bench::Case frame("a frame in the middle of a burger run", [] {
    BurgerPlayerSave player;
    player.BuyEverything();
    Bench::MeasureTruckFrame<BurgerStage>("burger", player);
});

}  // namespace
