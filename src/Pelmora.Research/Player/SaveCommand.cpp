#include <algorithm>
#include <iostream>

#include "Pelmora.Core.Application/Persistence/SaveGameRepository.h"
#include "Pelmora.Integrations/Persistence/AtomicFileSaveStore.h"
#include "Pelmora.Ledger/Deeds/PlayerParameterValues.h"
#include "Pelmora.Research/Commands.h"
#include "Pelmora.Research/Player/IsolatedResearchPlayer.h"
#include "Pelmora.Research/Runs/Purchases.h"
#include "Pelmora.Research/Trucks.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Pelmora::Research {

using Ledger::PlayerParameterValues;
using Platform::ArgumentException;
using Platform::MainQueue::Await;

namespace {

constexpr std::string_view OwnSave = "mine";

// The folder of a save, which is the game's own only for those who say so.
std::filesystem::path FolderOf(const std::string& word) {
    const auto own = Platform::Phone::DataFolder() / "player-v1";
    if (word == OwnSave) return own;
    std::error_code missing;
    if (std::filesystem::equivalent(word, own, missing))
        throw ArgumentException(
            "This is the save that you play with. To change it, say \"" + std::string(OwnSave) + "\" in its place.");
    return word;
}

std::shared_ptr<const Bootstrap::PlayerServices> Open(const std::filesystem::path& folder) {
    const auto store = std::make_shared<Integrations::AtomicFileSaveStore>(folder.string(), "savegame.json");
    const auto repository = std::make_shared<Core::Application::SaveGameRepository>(store);
    const auto save = Await(repository->LoadAsync());
    if (!save.IsUsable())
        throw Platform::FileNotFoundException("There is no save that can be used in " + folder.string() + ".");
    return std::make_shared<Bootstrap::PlayerServices>(repository, save.Envelope->InstallId());
}

std::size_t PlaceOf(const TruckResearch& truck) {
    const auto place = std::ranges::find(PlayerParameterValues::TruckIds, truck.Id());
    if (place == PlayerParameterValues::TruckIds.end())
        throw ArgumentException("The game does not have the " + std::string(truck.Name) + " yet.");
    return static_cast<std::size_t>(place - PlayerParameterValues::TruckIds.begin());
}

// Everybody has the ramen truck, also who has yet to get the next one.
IsolatedResearchPlayer::Pointer Prepare(const TruckResearch& truck) {
    const auto& next = *Trucks::All()[1];
    const bool isRamenTruck = PlaceOf(truck) == 0;
    return Await(IsolatedResearchPlayer::PrepareAsync(
        {.Truck = (isRamenTruck ? next : truck).Truck.Content, .IsUnlocked = !isRamenTruck}));
}

// Whoever gets a level or an item of a truck has the truck.
void Change(Ledger::PlayerParameterFields& player, const CommandLine& line) {
    constexpr CommandLine::Range Balances{0, 1'000'000'000'000};
    player.CoinBalance = line.FindNumber("coins", Balances).value_or(player.CoinBalance);
    player.GemBalance = line.FindNumber("gems", Balances).value_or(player.GemBalance);
    const auto level = line.FindNumber("level", {1, 99});
    const auto owned = line.Find("owned");
    if (!level && !owned) return;
    const auto& truck = Trucks::Require(line.Find("truck"));
    const auto place = PlaceOf(truck);
    player.OwnedTrucksMask |= 1 << place;
    auto& truckLevel = player.TruckLevels.at(place);
    truckLevel = static_cast<std::int32_t>(level.value_or(truckLevel));
    if (owned)
        player.PurchasedItems.at(place) = {ReadPurchases(*owned, truck.Shop(), truckLevel), truck.Shop().Fingerprint()};
}

// Changes the save, and tells what the player then has.
PlayerParameterValues Edit(const Bootstrap::PlayerServices& player, const CommandLine& line) {
    const auto before = Await(player.Ledger->LoadPlayerParameterModuleAsync());
    auto wanted = static_cast<Ledger::PlayerParameterFields>(before.Values);
    Change(wanted, line);
    const auto now = Await(player.Ledger->ApplyPlayerParameterModuleAsync(
        "debug.editor." + Platform::NewGuid(), before.SaveGameRevision, PlayerParameterValues(wanted)));
    if (now.Status == Ledger::PlayerParameterCommitStatus::StaleExpectedRevision)
        throw Platform::InvalidOperationException("The game has saved meanwhile. Close it first.");
    return now.Snapshot.Values;
}

void Print(const PlayerParameterValues& player) {
    std::cout << player.CoinBalance << " coins, " << player.GemBalance << " gems\n";
    for (std::size_t place = 0; place < player.TruckIds.size(); ++place)
        if (player.IsTruckUnlocked(place))
            std::cout << player.TruckIds[place] << ": level " << player.TruckLevels[place] << ", owned "
                      << Platform::Join(player.PurchasedItems[place]->ItemIds, ",") << '\n';
}

}  // namespace

int Commands::Save(const CommandLine& line) {
    if (!line.Words().empty()) {
        Print(Edit(*Open(FolderOf(line.Words().front())), line));
        return 0;
    }
    const auto player = Prepare(Trucks::Require(line.Find("truck")));
    try {
        const auto values = Edit(*player->Services, line);
        std::cout << player->Root().string() << '\n';
        Print(values);
    } catch (...) {
        player->Dispose();
        throw;
    }
    return 0;
}

}  // namespace Pelmora::Research
