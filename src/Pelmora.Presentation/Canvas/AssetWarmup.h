#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "Pelmora.Presentation/Observation/GameplayDrawObservation.h"
#include "Pelmora.Presentation/Truck/TruckDescription.h"
#include "Platform.Base/Tasks/Worker.h"

// Loads pictures and sounds before they are needed, in parallel on the worker threads.
namespace Pelmora::Presentation::AssetWarmup {

// Calls `draw` without painting on the screen, and returns the paths of all pictures that it would have drawn.
std::vector<std::string> Rehearse(const std::function<void(DrawObserver)>& draw);

// Loads pictures. The task ends when all are ready to be drawn. Missing pictures are skipped and named in the log.
Platform::Task<> PrepareTextures(
    std::vector<std::string> paths, Platform::WorkerTurn turn = Platform::WorkerTurn::Next);
// Starts to load pictures that may be needed soon. Pictures that are needed now are loaded first.
void PrepareTexturesAhead(std::vector<std::string> paths);

// Loads large pictures that are needed only for a short time. They stay in memory until the last copy of the returned
// pointer is destroyed.
Platform::Task<std::shared_ptr<void>> BorrowTextures(std::vector<std::string> paths);

// Starts to load the pictures and sounds that the player's first presses need: popups, buttons, the page after a run,
// sound effects.
void PrepareInteractions(std::span<const TruckDescription> trucks);

}  // namespace Pelmora::Presentation::AssetWarmup
