#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Pelmora::Ledger {

struct PlayerParameterFields {
    struct Items {
        std::vector<std::string> ItemIds;
        std::string CatalogFingerprint;  // fingerprint of the shop table that lists the items
    };

    std::int64_t CoinBalance = 0;
    std::int64_t GemBalance = 0;
    std::int32_t OwnedTrucksMask = 1;        // one bit per truck; the first truck is always owned
    std::int32_t UnlockedLocationsMask = 0;  // one bit per location
    std::array<std::int32_t, 3> TruckLevels{1, 1, 1};
    std::array<std::optional<Items>, 3> PurchasedItems = {};  // by truck; none leaves the truck's items unchanged
};

// All values of a player that development tools can set in one step. The constructor sorts the item ids. Never add a
// truck: older saves contain these values without it and would not open.
struct PlayerParameterValues : PlayerParameterFields {
    static constexpr std::array<std::string_view, 3> TruckIds{"truck0", "truck1", "truck2"};

    explicit PlayerParameterValues(PlayerParameterFields fields);

    // Reads the text of ToCanonicalJson. Throws an InvalidDataException if the text was changed.
    static PlayerParameterValues Parse(std::string_view json);
    std::string ToCanonicalJson() const;

    bool IsTruckUnlocked(std::size_t truck) const { return OwnedTrucksMask >> truck & 1; }
    // Whether the player already has these values.
    bool Matches(const PlayerParameterValues& current) const;
};

struct PlayerParameterModuleSnapshot {
    PlayerParameterValues Values;
    std::int64_t SaveGameRevision;  // -1 if there is no save
    std::int64_t LedgerRevision;
};

enum class PlayerParameterCommitStatus { Applied, AlreadyApplied, NoChange, StaleExpectedRevision };

struct PlayerParameterCommitResult {
    PlayerParameterCommitStatus Status;
    PlayerParameterModuleSnapshot Snapshot;
};

}  // namespace Pelmora::Ledger
