<<<<<<< HEAD
=======
#include "Pelmora.Bootstrap/TruckFrame.h"
>>>>>>> f833e9f (Tests play the ice-cream truck, and each run is drawn anew but for theirs)
#include "Pelmora.Truck0.Engine/Support/RamenStage.h"
#include "TruckFrame.h"

namespace {

using namespace Pelmora::Truck0::Engine;

const Bench::Case frame("a frame in the middle of a ramen run", [] {
<<<<<<< HEAD
    RamenPlayerSave player;
    player.SetLevel(12);
    Bench::MeasureTruckFrame<RamenStage>("ramen", player);
=======
    Truck0::Engine::RamenPlayerSave player;
    player.SetLevel(12);
    Bootstrap::MeasureTruckFrame("ramen-frame", [&] { return std::make_unique<Truck0::Engine::RamenStage>(player); });
>>>>>>> f833e9f (Tests play the ice-cream truck, and each run is drawn anew but for theirs)
});

}  // namespace
