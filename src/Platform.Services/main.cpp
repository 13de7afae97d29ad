/*
 * Runs one command on the services' folder and ends. main passes the arguments to Run, which
 * chooses the command by its name and the number of words. Each command waits for its tasks with
 * Await, so its changes are written before the program reports success. The folder is shared with
 * the game, which therefore meets a changed trouble at its next request. Run returns 2 after
 * printing the usage, and main returns 1 if a command throws.
 */
#include <cstdlib>
#include <iostream>
#include <string>
#include <vector>

#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Services/Services.h"
#include "Platform.Services/Troubles.h"

namespace Platform {

namespace {

using MainQueue::Await;

// A raw string, so that the quotes and the backslash of the example appear just as they are typed
// in a shell.
constexpr const char* Usage =
    R"(Shows the game's local online services and simulates failures, also for a running game.

  players                    lists all players and their cloud data
  trouble [NAME [VALUE]]     turns on the failure NAME; without NAME, lists all failures
  calm [NAME]                turns off one failure, or all
  grant PLAYER KEY TEXT      sets a read-only item of a player, as player support does; PLAYER is an id or an account.
                             KEY admin_adjustment offers the player new amounts: replace null by an amount, or keep
                             null for no change
    grant player-1 admin_adjustment \
      '{"coins":null,"diamonds":null,"truckLevels":{"truck0":null,"truck1":null,"truck2":null}}'

Run tools/services, or set PELMORA_SERVICES to the folder of the services yourself.
)";

// Reads everything in one call of Ask, thus in one transaction, so that players, sessions and
// items fit together.
void ListPlayers(ServiceStore& store) {
    Await(store.Ask([](Database& database) {
        for (const auto& player : database.Query("SELECT id, subject FROM players")) {
            // A session is a device on which the player is signed in; a player who has signed out
            // everywhere is listed with 0 devices.
            const auto devices = database.Query("SELECT device FROM sessions WHERE player = ?", {player[0]}).size();
            std::cout << player[0] << "  " << (player[1].empty() ? "without an account" : player[1]) << ", on "
                      << devices << (devices == 1 ? " device\n" : " devices\n");
            // SQLite's length counts characters in a text but bytes in a BLOB, hence the CAST.
            for (const auto& item : database.Query(
                     "SELECT key, version, length(CAST(value AS BLOB)) FROM items WHERE player = ?", {player[0]}))
                std::cout << "  " << item[0] << ", version " << item[1] << ", " << item[2] << " bytes\n";
        }
    }));
}

void ListTroubles(ServiceStore& store) {
    Await(store.Ask([](Database& database) {
        for (const auto& known : Troubles) {
            // Marks a trouble that is switched on, as in "* days.shift = 5000: ...".
            const auto value = ServiceStore::SimulatedTrouble(database, known.Name);
            std::cout << (value ? "* " : "  ") << known.Name << (value ? " = " + *value : "") << ": " << known.Effect
                      << '\n';
        }
    }));
}

// Accepts an id or the name of an account, and throws if neither matches, so `grant` changes
// nothing for an unknown player.
std::string FindPlayer(ServiceStore& store, const std::string& name) {
    const auto id = Await(store.Ask([name](Database& database) {
        return database.Find("SELECT id FROM players WHERE id = ? OR subject = ?", {name, name});
    }));
    if (!id) throw ArgumentException("The services know nobody called " + name + ".");
    return *id;
}

int Run(const std::vector<std::string>& words) {
    const char* folder = std::getenv("PELMORA_SERVICES");
    // An empty variable counts as missing, as in OnlineServices::Open. Unlike there, no subfolder
    // is added for an environment, so the variable must name that subfolder itself.
    const bool hasFolder = folder && *folder;
    // The store opens its folder only when a command needs data, so an empty path does no harm here.
    const auto store = std::make_shared<ServiceStore>(hasFolder ? folder : "", "tools");
    const auto command = words.empty() || !hasFolder ? "" : words[0];  // if empty, prints the usage
    const auto count = words.size();
    // MakeTrouble deletes the stored value and, if the new one is empty, stores none.
    constexpr const char* TurnedOff = "";
    // `count` includes the command itself. `trouble` alone must be tested before `count <= 3`,
    // which would otherwise let it read a missing words[1]. Superfluous words, as in `calm a b`,
    // lead to the usage.
    if (command == "players" && count == 1) ListPlayers(*store);
    else if (command == "trouble" && count == 1) ListTroubles(*store);
    else if (command == "trouble" && count <= 3) Await(store->MakeTrouble(words[1], count == 3 ? words[2] : "yes"));
    else if (command == "calm" && count == 2) Await(store->MakeTrouble(words[1], TurnedOff));
    else if (command == "calm" && count == 1)
        for (const auto& trouble : Troubles) Await(store->MakeTrouble(std::string(trouble.Name), TurnedOff));
    else if (command == "grant" && count == 4)
        Await(CloudItems(store).ProtectAsync(FindPlayer(*store, words[1]), words[2], words[3]));
    else {
        // Also reached with a valid command if PELMORA_SERVICES is not set.
        std::cerr << Usage;
        return 2;
    }
    return 0;
}

}  // namespace

}  // namespace Platform

int main(int count, char** words) {
    try {
        // The first argument is the program's own name and is skipped.
        return Platform::ExitCode(Platform::Run({words + 1, words + count}));
    } catch (const Platform::Exception& failure) {
        std::cerr << failure.what() << '\n';
        return 1;
    }
}
