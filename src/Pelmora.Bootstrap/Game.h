#pragma once

#include "Pelmora.Bootstrap/Loading/SceneLoadingPresenter.h"

namespace Pelmora::Bootstrap {

// Registers the game's scenes. The first one to load is Scenes::Start.
void Register();

// Whether the window may close: everything that the player did is saved.
bool MayQuit();

}  // namespace Pelmora::Bootstrap
