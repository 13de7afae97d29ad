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
    // The run must exist for as long as the caller calls Follow().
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

// Returns a ledger that does the same as `ledger` and also prints its answers to settlements and purchases. A player
// who passes the last level, for which `hasNextLevel` returns false, stays at that level.
std::shared_ptr<Core::Application::ITruckLedgerPersistence> PrintAnswers(
    std::shared_ptr<Core::Application::ITruckLedgerPersistence> ledger, std::function<bool()> hasNextLevel);

}  // namespace Pelmora::Gallery
