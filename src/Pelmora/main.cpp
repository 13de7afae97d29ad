#include <exception>

#include "Platform.Base/Log.h"
#include "Platform.Engine/Engine.h"

#include "Pelmora.Bootstrap/Game.h"

int main() {
    try {
        Pelmora::Bootstrap::Register();
        return Platform::RunEngine({.Title = "Pelmora", .MayQuit = Pelmora::Bootstrap::MayQuit},
            Pelmora::Bootstrap::Scenes::Start);
    } catch (...) {
        Platform::LogFailure("pelmora", std::current_exception());
        return 1;
    }
}
