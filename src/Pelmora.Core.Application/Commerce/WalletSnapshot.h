#pragma once

#include <cstdint>

#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Application {

// The player's coins and gems at one moment.
struct WalletSnapshot {
    std::int64_t Revision;  // the number of entries in the ledger
    std::int64_t CoinBalance;
    std::int64_t GemBalance;
    std::int64_t SaveGameRevision;  // -1 when there is no save

    WalletSnapshot(std::int64_t revision, std::int64_t coins, std::int64_t gems, std::int64_t saveGameRevision)
        : Revision(Platform::RequireAtLeast(revision, 0, "revision")),
          CoinBalance(Platform::RequireAtLeast(coins, 0, "coins")),
          GemBalance(Platform::RequireAtLeast(gems, 0, "gems")),
          SaveGameRevision(Platform::RequireAtLeast(saveGameRevision, -1, "saveGameRevision")) {}
};

}  // namespace Pelmora::Core::Application
