#pragma once

#include <filesystem>
#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Bootstrap/Ads/PlayerAds.h"
#include "Pelmora.Bootstrap/Cloud/PlayerCloud.h"
#include "Pelmora.Core.Application/Accounts/OptionalSignInPromptPersistenceService.h"
#include "Pelmora.Core.Application/Persistence/TruckPlayerProfilePersistenceService.h"
#include "Pelmora.Core.Application/Settings/PlayerSettingsPersistenceService.h"
#include "Pelmora.Integrations/Services/TrustedDaySource.h"
#include "Pelmora.Ledger/EconomyLedger.h"
#include "Pelmora.Presentation/Truck/TruckPlayerSource.h"
#include "Platform.Engine/Phone/Phone.h"

namespace Pelmora::Bootstrap {

// The player's data when a scene opens, all from one reading of the save.
struct PlayerState {
    Core::Application::TruckPlayerProfileSnapshot Profile;
    Core::Application::PlayerSettingsSnapshot Settings;
    Ledger::LedgerSnapshot Wallet;
    int SaveReplacements;  // how often the save had been replaced when this data was read
};

// The player's save, and the services that read and change it, for all trucks. PlayerKeeper creates one for the whole
// game.
class PlayerServices : public std::enable_shared_from_this<PlayerServices> {
public:
    // Opens the save in a folder, or starts a new player if there is none. Throws an InvalidDataException if the save
    // cannot be used, and leaves the file as it is.
    static Platform::Task<std::shared_ptr<PlayerServices>> CreateAsync(
        std::filesystem::path dataFolder = Platform::Phone::DataFolder());

    // Opens a copy of any save, such as the cloud save. Changes to the copy stay in memory.
    static Platform::Task<std::shared_ptr<PlayerServices>> OpenCopyAsync(Core::Application::SaveGame save);

    // The configuration of the online services; none in a game without them. Read once from the resources; tests may
    // change it.
    static std::optional<Platform::ServiceProject>& Project();

    // `online` may be null. The game then has no date from the server, no accounts and no ads.
    PlayerServices(std::shared_ptr<Core::Application::SaveGameRepository> repository, std::string installId,
        std::shared_ptr<Platform::OnlineServices> online = nullptr,
        Ledger::LedgerOptions options = LedgerOptionsOfTheGame());
    static Ledger::LedgerOptions LedgerOptionsOfTheGame();

    const std::shared_ptr<Core::Application::SaveGameRepository> Repository;
    // The player's id in the save. A player without an account has one, too.
    const std::string InstallId;
    const std::shared_ptr<const Core::Domain::TruckRegistry> TruckRegistry;
    const std::shared_ptr<Ledger::EconomyLedger> Ledger;
    // The online services. In a game without them, this and the next three members are null.
    const std::shared_ptr<Platform::OnlineServices> Online;
    const std::shared_ptr<Integrations::TrustedDaySource> Days;
    const std::shared_ptr<const PlayerAds> Ads;  // also null if the online services have no ads
    const std::shared_ptr<Core::Application::IPlatformAccounts> Accounts;
    // Never null. In a game without online services, it only notices when another program changes the save.
    const std::shared_ptr<PlayerCloud> Cloud;

    const std::shared_ptr<const Core::Application::TruckPlayerProfilePersistenceService> Profile;
    const std::shared_ptr<const Core::Application::PlayerSettingsPersistenceService> SettingsPersistence;
    const std::shared_ptr<const Core::Application::OptionalSignInPromptPersistenceService> SignInPrompt;

    // Loads the player's data for a new scene. If the player does not own the selected truck, selects another one.
    Platform::Task<PlayerState> LoadAsync() const;

    // The part of the player's data that one truck's screen needs.
    Presentation::TruckPlayerSource SourceOf(const std::string& truckId, const PlayerState& state) const;

    // Asks the player for a review, unless it is too early or the player was asked before.
    Platform::Task<> AskForReviewAsync(Platform::CancellationToken token) const;

    // Whether the game must not close yet, because the save is being changed or uploaded.
    bool IsSaving() const {
        return Core::Application::SaveGameTransactionGate::For(*Repository).IsTaken() ||
            (Ads && Ads->PostGame->IsSaving()) || Cloud->DelaysQuit();
    }
};

}  // namespace Pelmora::Bootstrap
