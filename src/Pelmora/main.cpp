/*
 * Calls Register, then runs the engine from the start scene and returns its result as exit code.
 */
#include "Pelmora.Bootstrap/Game.h"
#include "Platform.Engine/Engine.h"
#include "Platform.Engine/Phone/Phone.h"

int main() {
    using namespace Pelmora::Bootstrap;
    Register();
    return Platform::RunEngine(
        {.Title = "Pelmora", .Icon = "Shared/UI/app-icon", .Folder = Platform::Phone::DataFolder(), .MayQuit = MayQuit},
        Scenes::Start);
}
