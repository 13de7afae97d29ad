/*
 * Builds the services that share one save, and reads that save for a scene. CreateAsync first
 * completes a confirmed account deletion, then loads the save and passes its install id to the
 * constructor, which connects ledger, profile, settings and cloud to the same repository.
 * OpenCopyAsync builds the same set in memory and without online services; ValidateAsync and
 * AcceptOfferAsync use it to try out a save without touching the player's file. LoadAsync takes
 * profile, settings and wallet from one reading and repairs the selection of a truck that is not
 * owned.
 */
#include "Pelmora.Bootstrap/Player/PlayerServices.h"

#include <algorithm>

#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Bootstrap/Player/AccountDeletion.h"
#include "Pelmora.Bootstrap/Services/ServiceScreens.h"
#include "Pelmora.Core.Application/Cloud/UnavailableCloudProgressStore.h"
#include "Pelmora.Core.Application/Persistence/MemorySaveStore.h"
#include "Pelmora.Core.Application/Reviews/NativeReviewAttempt.h"
#include "Pelmora.Integrations/Persistence/AtomicFileSaveStore.h"
#include "Pelmora.Integrations/Services/CloudAuthenticationBridge.h"
#include "Pelmora.Integrations/Services/CloudProgressBridge.h"
#include "Pelmora.Integrations/Services/ServiceConfiguration.h"
#include "Pelmora.Ledger/TruckLedgerAdapter.h"
#include "Platform.Base/Text.h"
#include "Platform.Engine/Resources/Resources.h"

namespace Pelmora::Bootstrap {

using namespace Core::Application;
using Platform::InvalidDataException;
using Platform::Task;

namespace {

// `kind` is "confirmed" for the newest policy and "historical" for older ones.
GemToCoinExchangePolicy LoadExchangePolicy(const std::string& kind, const std::string& name) {
    const auto text = Platform::Resources::LoadText("GlobalPages/Commerce/" + name);
    // `kind` only words this error. The constructor's default options need both policies, so a
    // missing one prevents any player from being opened with them, even a copy.
    if (!text) throw InvalidDataException("The " + kind + " gem-to-coin exchange policy resource is missing.");
    return GemToCoinExchangePolicy::Parse(*text);
}

// Returns the time zone of the daily tasks: the computer's on the player's first day, even if it has changed since.
Task<std::string> TimeZoneOfDays(std::shared_ptr<Ledger::EconomyLedger> ledger) {
    co_return (co_await ledger->LoadDailyTimeZoneAsync()).value_or(Platform::TrustedDays::LocalTimeZone());
}

// Asks for a review with a popup of the game.
class ReviewPage final : public INativeReviewService {
    Task<bool> IsAvailableAsync(Platform::CancellationToken) override { co_return true; }
    Task<bool> RequestAsync() override {
        const Platform::CompletionSource<> displayed;
        const auto question = ServiceScreens::Current()->AskToRecommendAsync(displayed);
        // Index 0 is `displayed`: the result is true as soon as the popup is shown, whatever the
        // player answers, and false if the question ends before that.
        co_return co_await Platform::FirstOf(displayed.Task(), question) == 0;
    }
};

// Lets the player choose an account in a popup of the game.
Task<std::optional<std::string>> ChooseAccount(Platform::CancellationToken token) {
    return ServiceScreens::Current()->ChooseAccountAsync(std::move(token));
}

// Tests a save by loading it just as a scene would, and throws if that fails. A truck selection
// repaired on the way changes only the copy.
Task<> ValidateAsync(SaveGame save) {
    co_await (co_await PlayerServices::OpenCopyAsync(std::move(save)))->LoadAsync();
}

std::shared_ptr<ICloudProgressStore> CloudOf(std::shared_ptr<Platform::OnlineServices> online) {
    if (!online) return std::make_shared<UnavailableCloudProgressStore>();
    return std::make_shared<Integrations::CloudProgressBridge>(std::move(online), ValidateAsync);
}

// Applies the offer to a copy in memory and returns the copy's new save. The player's own save
// stays as it was; using the result is up to the caller.
Task<SaveGame> AcceptOfferAsync(SaveGame save, CloudAdminAdjustment offer) {
    const auto player = co_await PlayerServices::OpenCopyAsync(std::move(save));
    co_await player->Ledger->ApplyAdminAdjustmentAsync(std::move(offer));
    co_return (co_await player->Repository->LoadAsync()).Envelope;
}

}  // namespace

std::optional<Platform::ServiceProject>& PlayerServices::Project() {
    // Callers get a reference to this one object, so a change affects only players created
    // afterwards.
    static auto project = Integrations::ServiceConfiguration::Read(Platform::Resources::FindText);
    return project;
}

Task<std::shared_ptr<PlayerServices>> PlayerServices::CreateAsync(std::filesystem::path dataFolder) {
    const auto store =
        std::make_shared<Integrations::AtomicFileSaveStore>((dataFolder / "player-v1").string(), "savegame.json");
    co_await FinishConfirmedAccountDeletion(dataFolder, store);
    const auto repository = std::make_shared<SaveGameRepository>(
        store, [] { return std::chrono::time_point_cast<UtcTime::duration>(std::chrono::system_clock::now()); });
    const auto save = co_await repository->LoadAsync();
    const auto online = Project() ? Platform::OnlineServices::Open(dataFolder, *Project()) : nullptr;
    // Three cases: a usable save keeps its install id, a missing one gets a new id, and any other
    // status throws, so that a damaged save is not taken for a new player.
    if (save.IsUsable()) co_return std::make_shared<PlayerServices>(repository, save.Envelope->InstallId(), online);
    if (save.Status == SaveGameLoadStatus::Missing)
        co_return std::make_shared<PlayerServices>(repository, "local-" + Platform::NewGuid(), online);
    throw InvalidDataException("Cannot initialize Truck 0 player services from SaveGame status " +
        Platform::EnumName(save.Status) + ": " + save.ErrorCode);
}

// `save` must not be null. No online services are passed on, so the copy has no accounts or ads
// and gets the unavailable cloud store. Checking a cloud save therefore cannot start another cloud
// check.
Task<std::shared_ptr<PlayerServices>> PlayerServices::OpenCopyAsync(SaveGame save) {
    const auto text = co_await Platform::RunOnWorker([save] { return save->FileText(); });
    co_return std::make_shared<PlayerServices>(
        std::make_shared<SaveGameRepository>(std::make_shared<MemorySaveStore>(text)), save->InstallId());
}

// Members are initialized in the order of their declaration in the header, and this list depends
// on it: TruckRegistry reads options.Trucks before Ledger moves `options` away, and Days, Ads and
// Cloud use members set before them. The time zone callback holds the ledger itself, not `this`,
// so it does not rely on this object staying alive.
PlayerServices::PlayerServices(std::shared_ptr<SaveGameRepository> repository, std::string installId,
    std::shared_ptr<Platform::OnlineServices> online, Ledger::LedgerOptions options)
    : Repository(std::move(repository)), InstallId(std::move(installId)),
      TruckRegistry(std::make_shared<Core::Domain::TruckRegistry>(RegistryOf(options.Trucks))),
      Ledger(std::make_shared<Ledger::EconomyLedger>(Repository, InstallId, std::move(options))),
      Online(std::move(online)), Days(Online ? std::make_shared<Integrations::TrustedDaySource>(
                                                   Online, [ledger = Ledger] { return TimeZoneOfDays(ledger); })
                                             : nullptr),
      Ads(Online && Online->Ads ? PlayerAds::Create(*Online->Ads, Ledger, Days) : nullptr),
      Accounts(Online ? std::make_shared<Integrations::CloudAuthenticationBridge>(Online, ChooseAccount) : nullptr),
      Cloud(std::make_shared<PlayerCloud>(Repository, InstallId, Accounts, CloudOf(Online), AcceptOfferAsync)),
      Profile(std::make_shared<TruckPlayerProfilePersistenceService>(Repository, InstallId, TruckRegistry)),
      SettingsPersistence(std::make_shared<PlayerSettingsPersistenceService>(Repository, InstallId)),
      SignInPrompt(std::make_shared<OptionalSignInPromptPersistenceService>(Repository, InstallId)) {}

// As a default argument of the constructor, this runs again for each player or copy that is
// created without its own options.
Ledger::LedgerOptions PlayerServices::LedgerOptionsOfTheGame() {
    std::vector<TruckContent> trucks;
    for (const auto& truck : Fleet::Trucks()) trucks.push_back(truck.Content);
    return {
        .Trucks = std::move(trucks),
        .ExchangePolicies =
            {
                LoadExchangePolicy("historical", "gem-to-coin-exchange.20261004.v1"),
                LoadExchangePolicy("confirmed", "gem-to-coin-exchange.v1"),
            },
        .RecordApprovedInterstitialRounds = true,
    };
}

Task<PlayerState> PlayerServices::LoadAsync() const {
    constexpr int Attempts = 3;
    // Normally the first pass returns. If the selected truck is not owned, that pass selects
    // another and the second pass reads the result. Three readings in a row with a truck that is
    // not owned end in the exception below.
    for (int attempt = 0; attempt < Attempts; ++attempt) {
        struct Read {
            TruckPlayerProfileSnapshot Profile;
            PlayerSettingsSnapshot Settings;
        };
        // Must be read before the data. If the count goes from 4 to 5 during the reading, the
        // state keeps 4, and WalletArea::Tick notices the difference and loads again. Read
        // afterwards, the 5 would hide that the data is old.
        const int saveReplacements = Repository->Synchronization()->Replacements;
        const auto read = std::make_shared<Read>();
        // The callback reads profile and settings from the document and revision that the ledger
        // hands it, so that they match the wallet. Separate loads could mix two revisions.
        auto wallet =
            co_await Ledger->LoadAsync([this, read](const SaveGamePayloadDocument& save, std::int64_t revision) {
                read->Profile = Profile->Read(save, revision);
                read->Settings = SettingsPersistence->Read(save, revision);
            });
        PlayerState state{std::move(read->Profile), std::move(read->Settings), std::move(wallet), saveReplacements};
        if (state.Wallet.OwnsTruck(state.Profile.CurrentTruckId)) co_return state;

        // The player does not own the selected truck. Selects another one, then reads the save again.
        const auto& trucks = TruckRegistry->Trucks();
        // Takes the first owned truck in the order of the registry.
        const auto ownedTruck =
            std::ranges::find_if(trucks, [&](const auto& truck) { return state.Wallet.OwnsTruck(truck.TruckId); });
        if (ownedTruck == trucks.end())
            throw InvalidDataException("No owned truck with configured Home artwork is available at the player entry.");
        // The result is not checked, because the next pass reads the save again and so also
        // notices a selection that was refused. The operation id comes from revision and truck,
        // such as "truck.entry-fallback.7." and the truck's id, so repeating the same repair sends
        // the same id.
        co_await Profile->SelectAsync(
            "truck.entry-fallback." + std::to_string(state.Profile.ProfileRevision) + "." + ownedTruck->TruckId,
            state.Profile.ProfileRevision, ownedTruck->TruckId, state.Wallet.OwnedTruckIds);
    }
    throw Platform::InvalidOperationException(
        "The player selection changed during entry recovery. Retry loading the player.");
}

// Progress and wallet are fixed values from `state`, while the adapter and the ledger keep working
// on the current save. Each call creates a new adapter, but all of them share this player's ledger
// and Days, which is null without online services.
Presentation::TruckPlayerSource PlayerServices::SourceOf(const std::string& truckId, const PlayerState& state) const {
    return {state.Profile.ProgressByTruck.at(truckId), state.Wallet.ForTruck(truckId),
        std::make_shared<Ledger::TruckLedgerAdapter>(Ledger, truckId, Days), Ledger};
}

Task<> PlayerServices::AskForReviewAsync(Platform::CancellationToken token) const {
    // The record of attempts uses this player's repository and install id, and ReviewPage asks
    // through the game's own popup.
    co_await AttemptNativeReviewAsync(std::make_shared<NativeReviewAttemptPersistenceService>(Repository, InstallId),
        std::make_shared<ReviewPage>(), std::move(token));
}

}  // namespace Pelmora::Bootstrap
