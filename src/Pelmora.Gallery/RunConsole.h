#pragma once

#include <cstddef>
#include <functional>
#include <memory>

#include "Pelmora.Core.Application/Commerce/ITruckLedgerPersistence.h"
#include "Pelmora.Core.Domain/Gameplay/TruckRun.h"

// Console output about a run, for developers who play the run in the gallery.
namespace Pelmora::Gallery {

// Prints the events of a run as they happen, including refused commands and the reasons.
class RunConsole {
public:
    // Sets the run that Follow() prints. Do not call Follow() after this run was destroyed.
    void Begin(const Core::Domain::TruckRun& begun) {
        run = &begun;
        printed = 0;
    }
    // Prints the events since the last call.
    void Follow();

private:
    const Core::Domain::TruckRun* run = nullptr;
    std::size_t printed = 0;  // number of printed events
};

// Returns a ledger that works like `ledger` and also prints each settlement and purchase. If `hasNextLevel` returns
// false, the player stays at the level.
std::shared_ptr<Core::Application::ITruckLedgerPersistence> PrintAnswers(
    std::shared_ptr<Core::Application::ITruckLedgerPersistence> ledger, std::function<bool()> hasNextLevel);

}  // namespace Pelmora::Gallery
