#include "Pelmora.Bootstrap/TruckFrame.h"
#include "Pelmora.Truck1.Engine/Support/IceCreamStage.h"

namespace {

using namespace Pelmora;

const Bench::Case frame("a frame in the middle of an ice-cream run", [] {
    Truck1::Engine::IceCreamPlayerSave player;
    player.BuyEverything();
    Bootstrap::MeasureTruckFrame(
        "ice-cream-frame", [&] { return std::make_unique<Truck1::Engine::IceCreamStage>(player); });
});

}  // namespace
