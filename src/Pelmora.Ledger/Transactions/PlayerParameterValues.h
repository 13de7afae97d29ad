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
        std::string CatalogFingerprint;  // of the shop that they belong to
    };

    std::int64_t CoinBalance = 0;
    std::int64_t GemBalance = 0;
    std::int32_t OwnedTrucksMask = 1;        // one bit a truck; the first one is always owned
    std::int32_t UnlockedLocationsMask = 0;  // one bit a location
    std::array<std::int32_t, 3> TruckLevels{1, 1, 1};
    std::array<std::optional<Items>, 3> PurchasedItems = {};  // of each truck; none leaves them as they are
};

// What development tools can set a player to, all at once. Item ids are distinct and in ordinal order.
struct PlayerParameterValues : PlayerParameterFields {
    static constexpr std::array<std::string_view, 3> TruckIds{"truck0", "truck1", "truck2"};

    explicit PlayerParameterValues(PlayerParameterFields fields);

    // The form in which a save keeps a request. Only the exact text is read back; anything else is an
    // InvalidDataException.
    static PlayerParameterValues Parse(std::string_view json);
    std::string ToCanonicalJson() const;

    bool IsTruckUnlocked(std::size_t truck) const { return OwnedTrucksMask >> truck & 1; }
    // Whether the player has all this already.
    bool Matches(const PlayerParameterValues& current) const;
};

struct PlayerParameterModuleSnapshot {
    PlayerParameterValues Values;
    std::int64_t SaveGameRevision;  // -1 when there is no save
    std::int64_t LedgerRevision;
};

enum class PlayerParameterCommitStatus { Applied, AlreadyApplied, NoChange, StaleExpectedRevision };

struct PlayerParameterCommitResult {
    PlayerParameterCommitStatus Status;
    PlayerParameterModuleSnapshot Snapshot;
};

}  // namespace Pelmora::Ledger
