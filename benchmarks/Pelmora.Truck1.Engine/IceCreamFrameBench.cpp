/*
 * Measures frames of an ice-cream run through MeasureTruckFrame, with a player who has bought
 * everything.
 */
#include "Pelmora.Truck1.Engine/Support/IceCreamStage.h"
#include "TruckFrame.h"

namespace {

using namespace Pelmora::Truck1::Engine;

const Bench::Case frame("a frame in the middle of an ice-cream run", [] {
    IceCreamPlayerSave player;
    player.BuyEverything();
    Bench::MeasureTruckFrame<IceCreamStage>("ice-cream", player);
});

}  // namespace
