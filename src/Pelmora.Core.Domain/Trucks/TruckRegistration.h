#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Trucks/TruckWalletCurrency.h"
#include "Platform.Base/EnumNames.h"

namespace Pelmora::Core::Domain {

struct TruckUnlockPrice {
    TruckWalletCurrency Currency = TruckWalletCurrency::Coin;
    std::int64_t Amount = 0;

    TruckUnlockPrice() = default;
    TruckUnlockPrice(TruckWalletCurrency currency, std::int64_t amount);
    bool operator==(const TruckUnlockPrice&) const = default;
};

enum class TruckContentReleaseState { PendingAcceptance, EntryApproved };

constexpr auto EnumMembers(TruckContentReleaseState) {
    using enum TruckContentReleaseState;
    return std::array{Platform::EnumMember{PendingAcceptance, "PendingAcceptance"},
        Platform::EnumMember{EntryApproved, "EntryApproved"}};
}

// What the game knows of a truck before it is entered: its name, its price and whether it is finished.
struct TruckRegistration {
    std::string TruckId;
    std::string DisplayName;
    std::string UnlockDescription;
    // All that it ever cost, from the oldest price to today's; stored unlocks carry theirs. None for a gift.
    std::vector<TruckUnlockPrice> UnlockPrices;
    bool InitiallyOwned = false;
    bool GameplayImplemented = true;
    bool ShopImplemented = true;
    TruckContentReleaseState ReleaseState = TruckContentReleaseState::PendingAcceptance;
    std::string EntryApprovalReference;  // the decision to let players in, once there is one
    std::int32_t CatalogItemCount = 0;  // items in the truck's shop, counted by TruckContent

    // Fails on the first field that breaks a rule. A TruckRegistry takes no other trucks.
    void Validate() const;

    TruckUnlockPrice UnlockPrice() const { return UnlockPrices.empty() ? TruckUnlockPrice() : UnlockPrices.back(); }
    TruckWalletCurrency UnlockCurrency() const { return UnlockPrice().Currency; }
    // Fails for a truck that costs gems. So far only tests use it.
    std::int64_t UnlockPriceCoins() const;
    bool GameplayReady() const { return GameplayImplemented && IsApproved(); }
    bool ShopReady() const { return ShopImplemented && IsApproved(); }

    // So far only tests use it.
    bool CanAffordUnlock(std::int64_t coinBalance, std::int64_t gemBalance) const;
    // Whether a stored unlock was made at the present price or an earlier one.
    bool AcceptsRecordedUnlock(TruckWalletCurrency currency, std::int64_t amount) const;

private:
    bool IsApproved() const { return ReleaseState == TruckContentReleaseState::EntryApproved; }
};

}  // namespace Pelmora::Core::Domain
