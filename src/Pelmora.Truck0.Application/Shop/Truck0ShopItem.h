/*
 * Describes an item of the truck's shop as data: its purchase terms come from the base type, and a
 * list of effects says what owning it changes. Each effect combines a kind, a target and an
 * amount. The kind decides how the other two are read.
 */
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Core.Application/Commerce/TruckShopItem.h"

namespace Pelmora::Truck0::Application {

using Core::Domain::TruckWalletCurrency;

enum class Truck0ShopEffectKind : std::int32_t {
    UnlockBowlStyle,
    SetBowlTier,
    FoodSalePriceDelta,
    UnlockSide,
    UnlockAddon,
    NoodleStationDelta,
    TeaCupDelta,
    SetTeaSetTier,
    TeaSalePriceDelta,
    CustomerPatienceMillisecondsDelta,
    CustomerArrivalRatePercentDelta,
};

// The parameter has no name because only its type matters: it selects the list for this enum. A
// new kind must be added here as well. The names also appear in the canonical text, so renaming
// one changes that text.
constexpr auto EnumMembers(Truck0ShopEffectKind) {
    using enum Truck0ShopEffectKind;
    using Member = Platform::EnumMember<Truck0ShopEffectKind>;
    return std::array{Member{UnlockBowlStyle, "UnlockBowlStyle"}, Member{SetBowlTier, "SetBowlTier"},
        Member{FoodSalePriceDelta, "FoodSalePriceDelta"}, Member{UnlockSide, "UnlockSide"},
        Member{UnlockAddon, "UnlockAddon"}, Member{NoodleStationDelta, "NoodleStationDelta"},
        Member{TeaCupDelta, "TeaCupDelta"}, Member{SetTeaSetTier, "SetTeaSetTier"},
        Member{TeaSalePriceDelta, "TeaSalePriceDelta"},
        Member{CustomerPatienceMillisecondsDelta, "CustomerPatienceMillisecondsDelta"},
        Member{CustomerArrivalRatePercentDelta, "CustomerArrivalRatePercentDelta"}};
}

struct Truck0ShopEffect {
    Truck0ShopEffectKind Kind;
    std::string TargetId;  // the food or bowl that the item unlocks or improves, such as "bowl1"; else empty
    // The meaning depends on the kind: the tier to reach for SetBowlTier, milliseconds for
    // patience, percent for the arrival rate.
    std::int32_t Amount;

    Truck0ShopEffect(Truck0ShopEffectKind kind, std::string targetId, std::int32_t amount);
    std::string CaptureCanonical() const;
};

struct Truck0ShopItem : Core::Application::TruckShopItem {
    // The order counts, because the loadout applies the effects from first to last.
    std::vector<Truck0ShopEffect> Effects;
    std::optional<std::int32_t> DecorationZIndex;  // 1: in front of the truck, 0: on it, -1: behind it; none: equipment

    Truck0ShopItem(std::string itemId, std::string description, TruckWalletCurrency currency, std::int64_t price,
        std::int64_t sourceUnlockLevel, std::string prerequisiteItemId, std::vector<Truck0ShopEffect> effects,
        std::optional<std::int32_t> decorationZIndex = std::nullopt);
    std::string CaptureCanonical() const;
};

}  // namespace Pelmora::Truck0::Application
