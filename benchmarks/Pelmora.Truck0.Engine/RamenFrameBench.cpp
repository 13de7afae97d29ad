/*
 * Measures frames of a ramen run through MeasureTruckFrame, with a player at level 12.
 */
#include "Pelmora.Truck0.Engine/Support/RamenStage.h"
#include "TruckFrame.h"

namespace {

using namespace Pelmora::Truck0::Engine;

const Bench::Case frame("a frame in the middle of a ramen run", [] {
    RamenPlayerSave player;
    player.SetLevel(12);
    Bench::MeasureTruckFrame<RamenStage>("ramen", player);
});

}  // namespace
