/*
 * Defines the items of the ice-cream truck's shop: the fields that all trucks' items share, plus
 * one effect on the run. Code that resolves purchases switches on the effect's kind to decide how
 * to use its target and amount.
 */
#pragma once

#include <array>
#include <cstdint>
#include <string>

#include "Pelmora.Core.Application/Commerce/TruckShopItem.h"

namespace Pelmora::Truck1::Application {

using Core::Domain::TruckWalletCurrency;

// A new kind also needs an entry in EnumMembers and a case wherever purchases are resolved.
enum class Truck1ShopEffectKind : std::int32_t {
    UnlockMain,
    UpgradeMain,
    UnlockSoftserve,
    UnlockAddon,
    UnlockSide,
    AddConeMaker,
    UpgradeConeMakers,
    UnlockBowl1,
    UpgradeBowl1,
    UpgradeBowl0,
    UpgradeCone,
    CustomerPatienceMillisecondsDelta,
    CustomerArrivalRatePercentDelta,
    Cosmetic,
};

// Pairs each kind with its name as text.
constexpr auto EnumMembers(Truck1ShopEffectKind) {
    using enum Truck1ShopEffectKind;
    using Member = Platform::EnumMember<Truck1ShopEffectKind>;
    return std::array{Member{UnlockMain, "UnlockMain"}, Member{UpgradeMain, "UpgradeMain"},
        Member{UnlockSoftserve, "UnlockSoftserve"}, Member{UnlockAddon, "UnlockAddon"},
        Member{UnlockSide, "UnlockSide"}, Member{AddConeMaker, "AddConeMaker"},
        Member{UpgradeConeMakers, "UpgradeConeMakers"}, Member{UnlockBowl1, "UnlockBowl1"},
        Member{UpgradeBowl1, "UpgradeBowl1"}, Member{UpgradeBowl0, "UpgradeBowl0"}, Member{UpgradeCone, "UpgradeCone"},
        Member{CustomerPatienceMillisecondsDelta, "CustomerPatienceMillisecondsDelta"},
        Member{CustomerArrivalRatePercentDelta, "CustomerArrivalRatePercentDelta"}, Member{Cosmetic, "Cosmetic"}};
}

struct Truck1ShopEffect {
    Truck1ShopEffectKind Kind;
    std::string TargetId;  // the food or equipment that the item adds or improves, such as "main2"; else empty
    // Milliseconds for patience, percent for the arrival rate and a number of machines for
    // AddConeMaker. Resolving ignores it for the other kinds.
    std::int32_t Amount;
};

struct Truck1ShopItem : Core::Application::TruckShopItem {
    Truck1ShopEffect Effect;

    std::string CaptureCanonical() const;
};

}  // namespace Pelmora::Truck1::Application
