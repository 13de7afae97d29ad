#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "Pelmora.Bootstrap/Player/PlayerServices.h"
#include "Pelmora.Research/Runs/ITruckResearch.h"

namespace Pelmora::Research {

// How far a player is with one truck of the game. Developers read it and set it, in any save.
struct PlayerParameters {
    using Player = std::shared_ptr<const Bootstrap::PlayerServices>;
    using Token = Platform::CancellationToken;

    std::int64_t CoinBalance;
    std::int64_t GemBalance;
    std::int32_t TruckLevel;
    std::vector<std::string> PurchasedItemIds;  // in ordinal order

    static Platform::Task<PlayerParameters> LoadAsync(Player player, std::string truckId, Token token = {});
    // Writes what differs, one thing after the other, and gives what the player has then. Values that no player can have
    // are refused before anything is read; a game that saves in between stops it halfway.
    static Platform::Task<PlayerParameters> ApplyAsync(
        Player player, const ITruckResearch& truck, PlayerParameters wanted, Token token = {});

    bool operator==(const PlayerParameters&) const = default;
};

}  // namespace Pelmora::Research
