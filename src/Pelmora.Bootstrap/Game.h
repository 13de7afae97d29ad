#pragma once

#include "Pelmora.Bootstrap/Loading/SceneLoadingPresenter.h"

namespace Pelmora::Bootstrap {

// Makes the game's scenes known to the world.
void RegisterScenes();

// Whether everything that the player did is on the disk.
bool MayQuit();

}  // namespace Pelmora::Bootstrap
