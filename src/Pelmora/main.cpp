#include "Platform.Engine/Engine.h"

#include "Pelmora.Bootstrap/Game.h"

int main() {
    using namespace Pelmora::Bootstrap;
    Register();
    return Platform::RunEngine({.Title = "Pelmora", .MayQuit = MayQuit}, Scenes::Start);
}
