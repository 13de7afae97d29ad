#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "Pelmora.Presentation/Observation/GameplayDrawObservation.h"
#include "Pelmora.Presentation/Truck/TruckDescription.h"
#include "Platform.Base/Tasks/Worker.h"

// Reads pictures and sounds before they are needed, side by side on the worker threads.
namespace Pelmora::Presentation::AssetWarmup {

// The pictures that a view wants for its next painting, learned by letting it draw for nobody but the observer.
std::vector<std::string> Rehearse(const std::function<void(DrawObserver)>& draw);

// Completes when all are ready to be drawn. A missing picture keeps nobody waiting: the log names it.
Platform::Task<> PrepareTextures(
    std::vector<std::string> paths, Platform::WorkerTurn turn = Platform::WorkerTurn::Next);
// Starts to prepare what may be wanted soon. It gives way to what is wanted now.
void PrepareTexturesAhead(std::vector<std::string> paths);

// The same for large pictures that are seen for a moment: they are let go when the last copy of the answer is.
Platform::Task<std::shared_ptr<void>> BorrowTextures(std::vector<std::string> paths);

// Starts to prepare what the first taps show and play: popups, buttons, the settlement, the sound effects.
void PrepareInteractions(std::span<const TruckDescription> trucks);

}  // namespace Pelmora::Presentation::AssetWarmup
