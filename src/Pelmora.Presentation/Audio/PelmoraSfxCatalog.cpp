/*
 * Defines the shared sound cues as resource paths and lists them for preloading. The sound player
 * tells cues apart by path, and its PrepareAsync() loads what All() returns in addition to the
 * cues it is given. The paths are string literals, so views of them stay valid for the whole
 * program.
 */
#include "Pelmora.Presentation/Audio/PelmoraSfxCatalog.h"

namespace Pelmora::Presentation {

using Cue = PelmoraSfxCue;

// `constinit` guarantees that these are set before any code runs, so static objects elsewhere can
// use them whatever their order of initialization.
constinit const Cue Cue::MoneySpend{"Shared/Audio/Sfx/money-spend"};
constinit const Cue Cue::MoneyEarn{"Shared/Audio/Sfx/money-earn"};
constinit const Cue Cue::TapUi{"Shared/Audio/Sfx/tap-ui"};
constinit const Cue Cue::TapGame{"Shared/Audio/Sfx/tap-game"};
constinit const Cue Cue::TapForbid{"Shared/Audio/Sfx/tap-forbid"};
constinit const Cue Cue::OrderComplete{"Shared/Audio/Sfx/order-complete"};
constinit const Cue Cue::OrderMiss{"Shared/Audio/Sfx/order-miss"};
constinit const Cue Cue::Countdown{"Shared/Audio/Sfx/countdown"};
constinit const Cue Cue::LevelComplete{"Shared/Audio/Sfx/level-complete"};
constinit const Cue Cue::LevelFail{"Shared/Audio/Sfx/level-fail"};
constinit const Cue Cue::Star1{"Shared/Audio/Sfx/star1"};
constinit const Cue Cue::Star2{"Shared/Audio/Sfx/star2"};
constinit const Cue Cue::Star3{"Shared/Audio/Sfx/star3"};
constinit const Cue Cue::TipJarFull{"Shared/Audio/Sfx/tipjarfull"};
constinit const Cue Cue::SellerHappy{"Shared/Audio/Sfx/sellerhappy"};
constinit const Cue Cue::Celebrate{"Shared/Audio/Sfx/celebrate"};
constinit const Cue Cue::ShopEnter{"Shared/Audio/Sfx/shop-enter"};
constinit const Cue Cue::Ding{"Truck0/Audio/ding"};
constinit const Cue Cue::Wrong{"Shared/Audio/Sfx/wrong"};

std::span<const Cue> PelmoraSfxCatalog::All() {
    // A new cue must be added here by hand, too, or it is not preloaded through this list. Static
    // storage keeps the returned span valid.
    static const Cue all[] = {Cue::MoneySpend, Cue::MoneyEarn, Cue::TapUi, Cue::TapGame, Cue::TapForbid,
        Cue::OrderComplete, Cue::OrderMiss, Cue::Countdown, Cue::LevelComplete, Cue::LevelFail, Cue::Star1, Cue::Star2,
        Cue::Star3, Cue::TipJarFull, Cue::SellerHappy, Cue::Celebrate, Cue::ShopEnter, Cue::Ding, Cue::Wrong};
    return all;
}

}  // namespace Pelmora::Presentation
