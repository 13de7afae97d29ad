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

// A truck's entry in the TruckRegistry: its name, its prices and whether players may enter it.
struct TruckRegistration {
    std::string TruckId;
    std::string DisplayName;
    std::string UnlockDescription;
    // All prices so far; the last one is valid today. Never remove one: saves contain it. Empty if the truck is free.
    std::vector<TruckUnlockPrice> UnlockPrices;
    bool InitiallyOwned = false;
    bool GameplayImplemented = true;
    bool ShopImplemented = true;
    TruckContentReleaseState ReleaseState = TruckContentReleaseState::PendingAcceptance;
    std::string EntryApprovalReference;  // the developers' reason to let players enter the truck; never shown
    std::int32_t CatalogItemCount = 0;  // items in the truck's shop, counted by TruckContent

    // Throws if a field is invalid. TruckRegistry calls this for each truck.
    void Validate() const;

    TruckUnlockPrice UnlockPrice() const { return UnlockPrices.empty() ? TruckUnlockPrice() : UnlockPrices.back(); }
    TruckWalletCurrency UnlockCurrency() const { return UnlockPrice().Currency; }
    // Throws an InvalidOperationException if the truck costs gems. So far only tests use it.
    std::int64_t UnlockPriceCoins() const;
    bool GameplayReady() const { return GameplayImplemented && IsApproved(); }
    bool ShopReady() const { return ShopImplemented && IsApproved(); }

    // So far only tests use it.
    bool CanAffordUnlock(std::int64_t coinBalance, std::int64_t gemBalance) const;
    // Whether the truck costs this price today or has cost it before.
    bool AcceptsRecordedUnlock(TruckWalletCurrency currency, std::int64_t amount) const;

private:
    bool IsApproved() const { return ReleaseState == TruckContentReleaseState::EntryApproved; }
};

}  // namespace Pelmora::Core::Domain
