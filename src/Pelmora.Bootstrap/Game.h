#pragma once

#include "Pelmora.Bootstrap/Loading/SceneLoadingPresenter.h"

namespace Pelmora::Bootstrap {

// Makes the game's scenes known; the first scene is Scenes::Start.
void Register();

// Whether everything that the player did is on the disk.
bool MayQuit();

}  // namespace Pelmora::Bootstrap
