#include "Pelmora.Presentation/Audio/PelmoraSfxCatalog.h"

#include "Platform.Base/Errors.h"

namespace Pelmora::Presentation {

namespace {

// In the order of the cues.
constexpr const char* Paths[] = {
    "Shared/Audio/Sfx/money-spend",
    "Shared/Audio/Sfx/money-earn",
    "Shared/Audio/Sfx/tap-ui",
    "Shared/Audio/Sfx/tap-game",
    "Shared/Audio/Sfx/tap-forbid",
    "Shared/Audio/Sfx/order-complete",
    "Shared/Audio/Sfx/order-miss",
    "Shared/Audio/Sfx/countdown",
    "Shared/Audio/Sfx/level-complete",
    "Shared/Audio/Sfx/level-fail",
    "Shared/Audio/Sfx/star1",
    "Shared/Audio/Sfx/star2",
    "Shared/Audio/Sfx/star3",
    "Shared/Audio/Sfx/tipjarfull",
    "Shared/Audio/Sfx/sellerhappy",
    "Shared/Audio/Sfx/celebrate",
    "Shared/Audio/Sfx/shop-enter",
    "Truck0/Audio/boil",
    "Truck0/Audio/ding",
    "Truck0/Audio/noodle",
    "Truck0/Audio/soup",
    "Truck0/Audio/tea",
    "Shared/Audio/Sfx/wrong",
};
static_assert(std::size(Paths) == static_cast<int>(PelmoraSfxCue::Wrong) + 1);

}  // namespace

const std::array<PelmoraSfxCue, 23>& PelmoraSfxCatalog::All() {
    static const auto all = [] {
        std::array<PelmoraSfxCue, std::size(Paths)> cues;
        for (int index = 0; auto& cue : cues) cue = static_cast<PelmoraSfxCue>(index++);
        return cues;
    }();
    return all;
}

std::string PelmoraSfxCatalog::ResourcePath(PelmoraSfxCue cue) {
    const auto index = static_cast<std::size_t>(cue);
    if (index >= std::size(Paths)) throw Platform::ArgumentOutOfRangeException("cue", "Unknown sound-effect cue.");
    return Paths[index];
}

}  // namespace Pelmora::Presentation
