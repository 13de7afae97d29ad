#include <algorithm>
#include <iostream>

#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Core.Application/Persistence/MemorySaveStore.h"
#include "Pelmora.Core.Application/Persistence/SaveGameRepository.h"
#include "Pelmora.Core.Domain/Gameplay/IndexedId.h"
#include "Pelmora.Integrations/Persistence/AtomicFileSaveStore.h"
#include "Pelmora.Ledger/Transactions/PlayerParameterValues.h"
#include "Pelmora.Research/Commands.h"
#include "Pelmora.Research/Player/IsolatedResearchPlayer.h"
#include "Pelmora.Research/Trucks.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Pelmora::Research {

using namespace Core::Application;
namespace IndexedId = Core::Domain::IndexedId;
using Bootstrap::PlayerServices;
using Ledger::PlayerParameterValues;
using Platform::ArgumentException;
using Platform::MainQueue::Await;

namespace {

constexpr std::string_view OwnSave = "mine", BeginAnew = "new";

// Returns the folder of a save: `word` is its path, or "mine" for the save that the developer plays with. Throws if
// `word` is the path of the developer's save: only "mine" opens it, so that developers do not change it by mistake.
std::filesystem::path FolderOf(const std::string& word) {
    const auto own = Platform::Phone::DataFolder() / "player-v1";
    if (word == OwnSave) return own;
    std::error_code missing;
    if (std::filesystem::equivalent(word, own, missing))
        throw ArgumentException(
            "This is the save that you play with. To change it, say \"" + std::string(OwnSave) + "\" in its place.");
    return word;
}

std::string NewOperationId() {
    return "debug.editor." + Platform::NewGuid();
}

template <class Status>
void RequireFresh(Status status) {
    if (status == Status::StaleExpectedRevision)
        throw Platform::InvalidOperationException("The game has saved meanwhile. Close it first.");
}

bool IsInTheGame(const TruckResearch& truck) {
    const auto& fleet = Bootstrap::Fleet::Trucks();
    return std::ranges::find(fleet, truck.Id(), &Presentation::TruckDescription::Id) != fleet.end();
}

// Returns the game's ledger options. Also adds trucks that are still being developed, if the save contains them.
Ledger::LedgerOptions OptionsFor(const SaveGameLoadResult& save) {
    auto options = PlayerServices::LedgerOptionsOfTheGame();
    for (const auto* truck : Trucks::All())
        if (!IsInTheGame(*truck) && save.IsUsable() && save.Envelope->Payload().Find({"trucks", truck->Id()}))
            options.Trucks.push_back(truck->Truck.Content);
    return options;
}

// Opens the save. With `beginsAnew`, it then belongs to a new player without any progress.
std::shared_ptr<const PlayerServices> Open(
    const std::filesystem::path& folder, std::shared_ptr<IAtomicSaveStore> store, bool beginsAnew) {
    const auto repository = std::make_shared<SaveGameRepository>(std::move(store));
    auto save = Await(repository->LoadAsync());
    const bool createsSave = beginsAnew && save.Status == SaveGameLoadStatus::Missing;
    if (!save.IsUsable() && !createsSave)
        throw Platform::FileNotFoundException("There is no save that can be used in " + folder.string() + ".");
    std::string installId = createsSave ? "nobody" : save.Envelope->InstallId();
    if (beginsAnew) {
        constexpr std::int64_t NoSave = -1;
        const auto revision = createsSave ? NoSave : save.Envelope->Revision();
        const auto oldInstallId = std::exchange(installId, "local-" + Platform::NewGuid());
        // StartNewLocalPlayerAsync requires a revision two higher than that of the old save.
        const auto fresh = SaveGameJsonCodec::Create(revision + 2, installId, "{}");
        RequireFresh(Await(repository->StartNewLocalPlayerAsync(NewOperationId(), revision, oldInstallId, fresh)));
        save = Await(repository->LoadAsync());
    }
    return std::make_shared<PlayerServices>(repository, installId, nullptr, OptionsFor(save));
}

// Copies the save and its backup to a new folder beside them, and returns that folder; empty if there is no save.
std::filesystem::path KeepOldFiles(const Integrations::AtomicFileSaveStore& store) {
    if (!std::filesystem::exists(store.PrimaryPath()) && !std::filesystem::exists(store.BackupPath())) return {};
    std::filesystem::path kept;
    int number = 1;
    do kept = store.DirectoryPath() / ("old-" + std::to_string(number++));
    while (std::filesystem::exists(kept));
    std::filesystem::create_directory(kept);
    for (const auto& file : {store.PrimaryPath(), store.BackupPath()})
        if (std::filesystem::exists(file)) std::filesystem::copy_file(file, kept / file.filename());
    return kept;
}

// Creates a test save of a player who owns this truck.
IsolatedResearchPlayer::Pointer Prepare(const TruckResearch& truck) {
    // Every player owns the ramen truck from the start, and PrepareAsync refuses it. So for the ramen truck, the call
    // names another truck and creates a player who has not bought that one.
    const bool isRamenTruck = &truck == Trucks::All().front();
    return Await(IsolatedResearchPlayer::PrepareAsync(
        {.Truck = (isRamenTruck ? *Trucks::All()[1] : truck).Truck.Content, .IsUnlocked = !isRamenTruck}));
}

// Returns the new balance: "500" sets it, "+500" adds, "-500" subtracts. Returns `now` if the option is missing.
std::int64_t ReadBalance(const CommandLine& line, std::string_view currency, std::int64_t now) {
    constexpr std::int64_t Most = 1'000'000'000'000;
    const auto word = line.Find(currency);
    if (!word) return now;
    const bool hasPlus = word->starts_with('+');
    const auto number = Platform::ParseInteger<std::int64_t>(std::string_view(*word).substr(hasPlus ? 1 : 0));
    if (!number || *number > Most || *number < -Most)
        throw ArgumentException(
            "--" + std::string(currency) + " takes a number, also +500 or -500, not " + *word + ".");
    const bool isChange = hasPlus || *number < 0;
    const auto balance = isChange ? now + *number : *number;
    if (balance < 0 || balance > Most)
        throw ArgumentException("The player has " + std::to_string(now) + ' ' + std::string(currency) + ".");
    return balance;
}

// Returns a mask with one bit for each truck or location in a list such as "truck0,truck2"; `now` if the option is
// missing.
std::int32_t ReadMask(
    const CommandLine& line, std::string_view option, std::string_view family, std::int32_t count, std::int32_t now) {
    const auto word = line.Find(option);
    if (!word) return now;
    if (word == "nothing") return 0;
    std::int32_t mask = 0;
    for (const auto id : Platform::Split(*word, ',')) {
        const auto index = IndexedId::Parse(id, family, count);
        if (!index) throw ArgumentException("--" + std::string(option) + " does not know " + std::string(id) + ".");
        mask |= 1 << *index;
    }
    return mask;
}

// Returns the coins, gems, trucks and locations that the player shall have after this command. Adds `truck` to the
// trucks, unless it is null.
PlayerParameterValues ReadValues(const PlayerServices& player, const CommandLine& line, const TruckResearch* truck) {
    constexpr auto TruckCount = static_cast<std::int32_t>(PlayerParameterValues::TruckIds.size());
    constexpr std::int32_t RamenTruck = 1 << 0;  // every player owns it
    auto values =
        static_cast<Ledger::PlayerParameterFields>(Await(player.Ledger->LoadPlayerParameterModuleAsync()).Values);
    values.CoinBalance = ReadBalance(line, "coins", values.CoinBalance);
    values.GemBalance = ReadBalance(line, "gems", values.GemBalance);
    values.OwnedTrucksMask = ReadMask(line, "trucks", "truck", TruckCount, values.OwnedTrucksMask) | RamenTruck;
    if (truck)
        if (const auto index = IndexedId::Parse(truck->Id(), "truck", TruckCount))
            values.OwnedTrucksMask |= 1 << *index;
    const auto locationCount = Core::Domain::TravelCatalog::Newest()->Locations().size();
    values.UnlockedLocationsMask =
        ReadMask(line, "places", "location", static_cast<std::int32_t>(locationCount), values.UnlockedLocationsMask);
    values.PurchasedItems = {};  // leaves the items of all trucks unchanged
    return PlayerParameterValues(std::move(values));
}

// Returns the truck that --level and --owned change: the one in --truck, or else the player's current truck. Null if
// both options are missing.
const TruckResearch* FindTruck(const PlayerServices& player, const CommandLine& line) {
    const bool changesTruck = line.Find("level") || line.Find("owned");
    // Without options, "save" also shows a player whose current truck is missing in Trucks::All().
    if (!changesTruck && !line.Find("truck")) return nullptr;
    const auto& truck = Trucks::Require(line.Find("truck").value_or(Await(player.Profile->LoadAsync()).CurrentTruckId));
    const bool canBeGiven =
        std::ranges::find(PlayerParameterValues::TruckIds, truck.Id()) != PlayerParameterValues::TruckIds.end();
    if (!canBeGiven && !Await(player.Ledger->LoadAsync()).OwnsTruck(truck.Id()))
        throw ArgumentException("This player cannot be given the " + std::string(truck.Name) +
            ". Without a folder, \"save\" makes a player who has it.");
    return changesTruck ? &truck : nullptr;
}

void Change(const PlayerServices& player, const CommandLine& line) {
    auto& ledger = *player.Ledger;
    const auto level = line.FindNumber("level", RunOptions::AllLevels);
    const auto owned = line.Find("owned");
    const auto* const truck = FindTruck(player, line);  // null if neither --level nor --owned is given
    const auto values = ReadValues(player, line, truck);
    if (owned) {
        const auto reached = Await(player.Profile->LoadAsync()).ProgressByTruck.at(truck->Id()).State.TruckLevel;
        auto run = RunOptions(line).WithNoItems(*truck);
        run.Level = static_cast<std::int32_t>(level.value_or(reached));
        run.Owned = *owned;
        const auto items = FindPurchases(*truck, run);
        const auto revision = Await(ledger.LoadAsync()).LedgerRevision;
        const auto answer = Await(ledger.SetDebugPurchasedItemsAsync(
            NewOperationId(), revision, truck->Id(), items, truck->Shop().Fingerprint()));
        RequireFresh(answer.Status);
    }
    const auto revision = Await(ledger.LoadPlayerParameterModuleAsync()).SaveGameRevision;
    RequireFresh(Await(ledger.ApplyPlayerParameterModuleAsync(NewOperationId(), revision, values)).Status);
    if (!level) return;
    // --level also resets the number of tries at the level, even if the player is already at this level.
    const auto progress =
        std::make_shared<TruckProgressPersistenceService>(player.Repository, player.InstallId, truck->Id());
    const auto now = Await(progress->LoadAsync());
    const TruckProgressState start(static_cast<std::int32_t>(*level), 0, 0);
    if (now.State != start)
        RequireFresh(
            Await(progress->SetDebugLevelAsync(NewOperationId(), now.ProgressRevision, start.TruckLevel)).Status);
}

void Print(const PlayerServices& player) {
    const auto wallet = Await(player.Ledger->LoadAsync());
    const auto levels = Await(player.Profile->LoadAsync()).ProgressByTruck;
    std::cout << wallet.CoinBalance << " coins, " << wallet.GemBalance << " gems\n";
    for (const auto& truckId : wallet.OwnedTruckIds) {
        const auto items = Platform::Join(wallet.PurchasedItemIdsForTruck(truckId), ",");
        std::cout << truckId << ": level " << levels.at(truckId).State.TruckLevel << ", with "
                  << (items.empty() ? "nothing" : items) << '\n';
    }
    const auto travel = Await(player.Ledger->LoadTravelAsync()).State;
    for (const auto index : travel->UnlockedLocationIndices()) std::cout << IndexedId::Make("location", index) << '\n';
}

void CreateTestSave(const CommandLine& line) {
    const auto player = Prepare(Trucks::Require(line.Find("truck")));
    try {
        Change(*player->Services, line);
        std::cout << player->Root().string() << '\n';
        Print(*player->Services);
    } catch (...) {
        player->Dispose();  // deletes the test save's folder, which stays only if everything succeeds
        throw;
    }
}

}  // namespace

int Commands::Save(const CommandLine& line) {
    const auto& words = line.Words();
    if (words.empty()) {
        CreateTestSave(line);
        return 0;
    }
    const auto folder = FolderOf(words.front());
    const bool beginsAnew = words.size() > 1;
    if (beginsAnew && words.back() != BeginAnew)
        throw ArgumentException(words.back() + " does not belong here, only \"" + std::string(BeginAnew) + "\".");
    const auto store = std::make_shared<Integrations::AtomicFileSaveStore>(folder.string(), "savegame.json");
    // Make the changes in memory first: if one is refused, the save on disk stays as it was.
    const auto copy =
        std::make_shared<MemorySaveStore>(Await(store->ReadPrimaryAsync({})), Await(store->ReadBackupAsync({})));
    Change(*Open(folder, copy, beginsAnew), line);
    const auto old = beginsAnew ? KeepOldFiles(*store) : "";
    const auto player = Open(folder, store, beginsAnew);
    Change(*player, line);
    Print(*player);
    if (!old.empty()) std::cout << "The old save is in " << old.string() << '\n';
    return 0;
}

}  // namespace Pelmora::Research
