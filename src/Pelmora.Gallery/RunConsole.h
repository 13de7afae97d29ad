#pragma once

#include <cstddef>
#include <functional>
#include <memory>

#include "Pelmora.Core.Application/Commerce/ITruckLedgerPersistence.h"
#include "Pelmora.Core.Domain/Gameplay/TruckRun.h"

// Tells on the console what the screen of a truck does not show.
namespace Pelmora::Gallery {

// The events of a run as they come, with what was refused and why.
class RunConsole {
public:
    // The run lives as long as anybody asks to have it followed.
    void Begin(const Core::Domain::TruckRun& begun) {
        run = &begun;
        told = 0;
    }
    void Follow();

private:
    const Core::Domain::TruckRun* run = nullptr;
    std::size_t told = 0;
};

// The same ledger, which tells what it answers to settlements and purchases. Whoever passes a level behind which there is
// none stays and tries it again.
std::shared_ptr<Core::Application::ITruckLedgerPersistence> Told(
    std::shared_ptr<Core::Application::ITruckLedgerPersistence> ledger, std::function<bool()> hasNextLevel);

}  // namespace Pelmora::Gallery
