/*
 * Carries out two developer commands on saved players: one creates a research player and prints
 * its folder, the other shows or changes the save in a folder. Both go through PlayerParameters to
 * change an existing save, which does the range checks and the writing. For a change, the current
 * values are loaded first and the words are laid over them, so whatever is not named keeps its
 * value.
 */
#include "Pelmora.Research/Player/PlayerCommands.h"

#include <iostream>

#include "Pelmora.Bootstrap/Fleet.h"
#include "Pelmora.Core.Application/Persistence/SaveGameRepository.h"
#include "Pelmora.Integrations/Persistence/AtomicFileSaveStore.h"
#include "Pelmora.Research/CommandLine.h"
#include "Pelmora.Research/Player/IsolatedResearchPlayer.h"
#include "Pelmora.Research/Player/PlayerParameters.h"
#include "Pelmora.Research/Runs/Purchases.h"
#include "Pelmora.Research/Trucks.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Pelmora::Research {

using CommandLine::ReadNumber;
using Platform::ArgumentException;
using Platform::MainQueue::Await;

namespace {

constexpr std::string_view OwnSave = "mine";

// The folder of a save, which is the game's own only for those who say so.
std::filesystem::path FolderOf(const std::string& word) {
    const auto own = Platform::Phone::DataFolder() / "player-v1";
    if (word == OwnSave) return own;
    // With an error code, `equivalent` returns false for a missing folder instead of throwing, so
    // OpenPlayer can report it. It compares the folders themselves, not their spelling: a relative
    // path or a link to the game's folder is caught too. A folder that is really called "mine" can
    // be given as "./mine".
    std::error_code missing;
    if (std::filesystem::equivalent(word, own, missing))
        throw ArgumentException(
            "This is the save that you play with. To change it, say \"" + std::string(OwnSave) + "\" in its place.");
    return word;
}

PlayerParameters::Player OpenPlayer(const std::filesystem::path& folder) {
    const auto store = std::make_shared<Integrations::AtomicFileSaveStore>(folder.string(), "savegame.json");
    const auto repository = std::make_shared<Core::Application::SaveGameRepository>(store);
    const auto save = Await(repository->LoadAsync());
    // Checked before the envelope is read, because the services need the install id stored in it.
    if (!save.IsUsable())
        throw Platform::FileNotFoundException("There is no save that can be used in " + folder.string() + ".");
    return std::make_shared<Bootstrap::PlayerServices>(repository, save.Envelope->InstallId());
}

// Turns one word into a change of `player`, in memory only. "coins=500" sets the balance to 500
// and does not add to it; "items=a,b" replaces the whole list, and "items=" empties it. Ranges are
// not checked here: "level=120" is accepted and refused later by ApplyAsync, before it writes.
void Change(PlayerParameters& player, const std::string& word) {
    const auto parts = Platform::Split(word, '=');
    const auto name = parts.front();
    if (parts.size() != 2) throw ArgumentException("Not NAME=VALUE: " + word);
    if (name == "coins") player.CoinBalance = ReadNumber<std::int64_t>(parts[1]);
    else if (name == "gems") player.GemBalance = ReadNumber<std::int64_t>(parts[1]);
    else if (name == "level") player.TruckLevel = ReadNumber<std::int32_t>(parts[1]);
    else if (name == "items" && parts[1].empty()) player.PurchasedItemIds.clear();
    else if (name == "items") {
        const auto ids = Platform::Split(parts[1], ',');
        player.PurchasedItemIds.assign(ids.begin(), ids.end());
    } else throw ArgumentException("Only coins, gems, level and items can be set, not " + std::string(name) + ".");
}

// As it can be given back to the command.
void Print(std::string_view title, const PlayerParameters& player) {
    std::cout << title << "coins=" << player.CoinBalance << " gems=" << player.GemBalance
              << " level=" << player.TruckLevel << " items=" << Platform::Join(player.PurchasedItemIds, ",") << '\n';
}

}  // namespace

int PlayerCommands::Prepare(const ITruckResearch& truck, std::span<const std::string> words) {
    Bootstrap::Fleet::Require(truck.TruckId());  // the game could not open the save of another truck's player
    const auto level = Platform::RequireRange(ReadNumber<std::int32_t>(words, 0, 1), 1, 99, "level");
    auto items = PurchasesAt(*truck.Content().Catalog, level);
    IsolatedResearchPlayer::Pointer player;
    if (truck.TruckId() != "truck0") {
        player = Await(IsolatedResearchPlayer::PrepareAsync(
            {.Truck = truck.Content(), .Level = level, .PurchasedItemIds = std::move(items)}));
    } else {  // everybody has the ramen truck, also who has yet to get the next one
        // The player is prepared for another truck that stays locked, since a setup for truck 0 is
        // refused. Level and items must keep their defaults here, as a locked truck allows no
        // others. The folder's marker therefore names that other truck.
        player =
            Await(IsolatedResearchPlayer::PrepareAsync({.Truck = Trucks::All()[1]->Content(), .IsUnlocked = false}));
        // Loaded first so that coins and gems go back unchanged when only level and items are
        // replaced.
        auto parameters = Await(PlayerParameters::LoadAsync(player->Services, truck.TruckId()));
        parameters.TruckLevel = level;
        parameters.PurchasedItemIds = std::move(items);
        Await(PlayerParameters::ApplyAsync(player->Services, truck, parameters));
    }
    std::cout << player->Root().string() << '\n';
    return 0;
}

int PlayerCommands::Set(const ITruckResearch& truck, std::span<const std::string> words) {
    const auto player = OpenPlayer(FolderOf(words[0]));
    auto parameters = Await(PlayerParameters::LoadAsync(player, truck.TruckId()));
    if (words.size() == 1) {
        Print("", parameters);
        return 0;
    }
    Print("before: ", parameters);
    // All words are read before anything is applied, so a mistake in the last one leaves the save
    // untouched. If a name occurs twice, the later word wins.
    for (const auto& word : words.subspan(1)) Change(parameters, word);
    // Prints what ApplyAsync reports from the save, so the items appear sorted and without
    // duplicates.
    Print("now:    ", Await(PlayerParameters::ApplyAsync(player, truck, parameters)));
    return 0;
}

}  // namespace Pelmora::Research
