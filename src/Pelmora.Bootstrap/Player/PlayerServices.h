#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include "Platform.Engine/Phone/Phone.h"

#include "Pelmora.Core.Application/Persistence/TruckPlayerProfilePersistenceService.h"
#include "Pelmora.Core.Application/Settings/PlayerSettingsPersistenceService.h"
#include "Pelmora.Presentation/Truck/TruckPlayerSource.h"
#include "Pelmora.Ledger/EconomyLedger.h"

namespace Pelmora::Bootstrap {

// Everything of the player that lasts, for all trucks: one save, and the services that read and change it. Each scene
// makes its own.
class PlayerServices {
public:
    // Opens the save in a folder. A save that cannot be used is a failure; nothing is written.
    static Platform::Task<std::shared_ptr<PlayerServices>> CreateAsync(
        std::filesystem::path dataFolder = Platform::Phone::DataFolder());

    PlayerServices(std::shared_ptr<Core::Application::ISaveRepository> repository, std::string installId);

    const std::shared_ptr<Core::Application::ISaveRepository> Repository;
    // Names the player on this device until there is an account.
    const std::string InstallId;
    const std::shared_ptr<const Core::Domain::TruckRegistry> TruckRegistry;
    const std::shared_ptr<Ledger::EconomyLedger> Ledger;
    const Core::Application::TruckPlayerProfilePersistenceService Profile;
    const Core::Application::PlayerSettingsPersistenceService SettingsPersistence;

    // The profile to enter the game with. A selected truck that the player does not own gives way to one that is owned.
    static Platform::Task<Core::Application::TruckPlayerProfileSnapshot> LoadEntryProfileAsync(
        std::shared_ptr<const PlayerServices> player);

    // The save as one truck's screen sees it.
    Presentation::TruckPlayerSource SourceOf(const std::string& truckId) const;

    // Whether a change to the save is on its way.
    bool IsSaving() const { return Core::Application::SaveGameTransactionGate::For(*Repository).IsTaken(); }
};

}  // namespace Pelmora::Bootstrap
