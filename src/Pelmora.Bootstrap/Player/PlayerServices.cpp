#include "Pelmora.Bootstrap/Player/PlayerServices.h"

#include <algorithm>

#include "Platform.Base/Text.h"
#include "Platform.Engine/Resources/Resources.h"

#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Ledger/TruckLedgerAdapter.h"
#include "Pelmora.Core.Application/Persistence/SaveGameRepository.h"
#include "Pelmora.Core.Application/Persistence/TruckProgressPersistenceService.h"
#include "Pelmora.Integrations/Persistence/AtomicFileSaveStore.h"

namespace Pelmora::Bootstrap {

using namespace Core::Application;
using Core::Domain::TruckRegistration;
using Platform::InvalidDataException;
using Platform::Task;

namespace {

std::shared_ptr<const GemToCoinExchangePolicy> LoadExchangePolicy(std::string_view path, const std::string& name) {
    const auto text = Platform::Resources::LoadText(path);
    if (!text) throw InvalidDataException("The " + name + " gem-to-coin exchange policy resource is missing.");
    return std::make_shared<GemToCoinExchangePolicy>(GemToCoinExchangePolicy::Parse(*text));
}

std::vector<TruckContent> TrucksOfTheGame() {
    std::vector<TruckContent> trucks;
    for (const auto& truck : Fleet::Trucks()) trucks.push_back(truck.Content);
    return trucks;
}

Ledger::LedgerOptions CreateLedgerOptions() {
    return {
        .Trucks = TrucksOfTheGame(),
        .CurrentExchangePolicy = LoadExchangePolicy("GlobalPages/Commerce/gem-to-coin-exchange.v1", "confirmed"),
        .HistoricalExchangePolicies = {
            LoadExchangePolicy("GlobalPages/Commerce/gem-to-coin-exchange.20261004.v1", "historical")},
        .RecordApprovedInterstitialRounds = true,
    };
}

}  // namespace

Task<std::shared_ptr<PlayerServices>> PlayerServices::CreateAsync(std::filesystem::path dataFolder) {
    const auto store = std::make_shared<Integrations::AtomicFileSaveStore>(
        (dataFolder / "player-v1").string(), "savegame.json");
    const auto repository = std::make_shared<SaveGameRepository>(store,
        [] { return std::chrono::time_point_cast<UtcTime::duration>(std::chrono::system_clock::now()); });
    const auto save = co_await repository->LoadAsync();
    if (save.IsUsable()) co_return std::make_shared<PlayerServices>(repository, save.Envelope->InstallId());
    if (save.Status == SaveGameLoadStatus::Missing)
        co_return std::make_shared<PlayerServices>(repository, "local-" + Platform::NewGuid());
    throw InvalidDataException("Cannot initialize Truck 0 player services from SaveGame status " +
        Platform::EnumName(save.Status) + ": " + save.ErrorCode);
}

PlayerServices::PlayerServices(std::shared_ptr<ISaveRepository> repository, std::string installId)
    : Repository(std::move(repository)), InstallId(std::move(installId)), TruckRegistry(std::make_shared<Core::Domain::TruckRegistry>(RegistryOf(TrucksOfTheGame()))),
      Ledger(std::make_shared<Ledger::EconomyLedger>(
          Repository, InstallId, CreateLedgerOptions())),
      Profile(Repository, InstallId, TruckRegistry), SettingsPersistence(Repository, InstallId) {}

Task<TruckPlayerProfileSnapshot> PlayerServices::LoadEntryProfileAsync(
    std::shared_ptr<const PlayerServices> player) {
    constexpr int Attempts = 3;
    for (int attempt = 0; attempt < Attempts; ++attempt) {
        const auto profile = co_await player->Profile.LoadAsync();
        const auto wallet = co_await player->Ledger->LoadAsync();
        const auto isOwned = [&](std::string_view truckId) {
            return std::ranges::find(wallet.OwnedTruckIds, truckId) != wallet.OwnedTruckIds.end();
        };
        if (isOwned(profile.CurrentTruckId)) co_return profile;

        const auto& trucks = player->TruckRegistry->Trucks();
        const auto owned = std::ranges::find_if(trucks, isOwned, &TruckRegistration::TruckId);
        if (owned == trucks.end()) throw InvalidDataException("The player owns no truck of this game.");
        const auto selection = co_await player->Profile.SelectAsync(
            "truck.entry-fallback." + std::to_string(profile.ProfileRevision) + "." + owned->TruckId,
            profile.ProfileRevision, owned->TruckId, wallet.OwnedTruckIds);
        if (selection.Status != TruckSelectionCommitStatus::StaleExpectedRevision &&
            isOwned(selection.Snapshot.CurrentTruckId))
            co_return selection.Snapshot;
    }
    throw Platform::InvalidOperationException(
        "The player selection changed during entry recovery. Retry loading the player.");
}

Presentation::TruckPlayerSource PlayerServices::SourceOf(const std::string& truckId) const {
    return {.LoadProgress = [progress = TruckProgressPersistenceService(Repository, InstallId, truckId)](
                                auto token) { return progress.LoadAsync(std::move(token)); },
        .Ledger = std::make_shared<Ledger::TruckLedgerAdapter>(Ledger, truckId),
        .Travel = Ledger};
}

}  // namespace Pelmora::Bootstrap
