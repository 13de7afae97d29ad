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

// What a scene knows of the player when it opens, all from one reading of the save.
struct PlayerState {
    Core::Application::TruckPlayerProfileSnapshot Profile;
    Core::Application::PlayerSettingsSnapshot Settings;
    Ledger::LedgerSnapshot Wallet;
    int Replacements;  // that the save had seen before the reading
};

// Everything of the player that lasts, for all trucks: one save, and the services that read and change it. The
// PlayerKeeper makes one for the whole game.
class PlayerServices : public std::enable_shared_from_this<PlayerServices> {
public:
    // Opens the save in a folder. A save that cannot be used is a failure; nothing is written.
    static Platform::Task<std::shared_ptr<PlayerServices>> CreateAsync(
        std::filesystem::path dataFolder = Platform::Phone::DataFolder());

    // Somebody else's save, such as one from the cloud, opened as if it were the player's. What is changed there is only in
    // memory.
    static Platform::Task<std::shared_ptr<PlayerServices>> OpenCopyAsync(Core::Application::SaveGame save);

    // Which online services this build has; none in a build without. Its files are read once.
    static std::optional<Platform::ServiceProject>& Project();

    // Without online services no day is trusted, and there are neither accounts nor ads.
    PlayerServices(std::shared_ptr<Core::Application::SaveGameRepository> repository, std::string installId,
        std::shared_ptr<Platform::OnlineServices> online = nullptr,
        Ledger::LedgerOptions options = LedgerOptionsOfTheGame());
    static Ledger::LedgerOptions LedgerOptionsOfTheGame();

    const std::shared_ptr<Core::Application::SaveGameRepository> Repository;
    // Names the player on this device until there is an account.
    const std::string InstallId;
    const std::shared_ptr<const Core::Domain::TruckRegistry> TruckRegistry;
    const std::shared_ptr<Ledger::EconomyLedger> Ledger;
    // None of these without online services.
    const std::shared_ptr<Platform::OnlineServices> Online;
    const std::shared_ptr<Integrations::TrustedDaySource> Days;
    const std::shared_ptr<const PlayerAds> Ads;  // some builds lack only these
    const std::shared_ptr<Core::Application::IPlatformAccounts> Accounts;
    // Without them it only notices what others do to the save.
    const std::shared_ptr<PlayerCloud> Cloud;

    const std::shared_ptr<const Core::Application::TruckPlayerProfilePersistenceService> Profile;
    const std::shared_ptr<const Core::Application::PlayerSettingsPersistenceService> SettingsPersistence;
    const std::shared_ptr<const Core::Application::OptionalSignInPromptPersistenceService> SignInPrompt;

    // The player as a scene begins. A selected truck that the player does not own gives way to one that is owned.
    Platform::Task<PlayerState> LoadAsync() const;

    // The save as one truck's screen sees it.
    Presentation::TruckPlayerSource SourceOf(const std::string& truckId, const PlayerState& state) const;

    // Asks the player for a review, if it is time and nobody ever did.
    Platform::Task<> AskForReviewAsync(Platform::CancellationToken token) const;

    // Whether a change to the save is on its way.
    bool IsSaving() const {
        return Core::Application::SaveGameTransactionGate::For(*Repository).IsTaken() ||
            (Ads && Ads->PostGame->IsSaving()) || Cloud->DelaysQuit();
    }
};

}  // namespace Pelmora::Bootstrap
