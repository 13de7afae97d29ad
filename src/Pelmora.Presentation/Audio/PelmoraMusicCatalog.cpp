#include "Pelmora.Presentation/Audio/PelmoraMusicCatalog.h"

#include "Platform.Base/Errors.h"

namespace Pelmora::Presentation {

using Platform::ArgumentOutOfRangeException;

std::string PelmoraMusicCatalog::ResourcePath(PelmoraMusicCue cue) {
    switch (cue) {
    case PelmoraMusicCue::Home: return "Shared/Audio/Bgm/home";
    case PelmoraMusicCue::Truck0: return "Shared/Audio/Bgm/truck0";
    case PelmoraMusicCue::Truck1: return "Shared/Audio/Bgm/truck1";
    case PelmoraMusicCue::Truck2: return "Shared/Audio/Bgm/truck2";
    case PelmoraMusicCue::Truck3: return "Shared/Audio/Bgm/truck3";
    case PelmoraMusicCue::None: break;
    }
    throw ArgumentOutOfRangeException("cue", "No music resource exists for this cue.");
}

PelmoraMusicCue PelmoraMusicCatalog::ForPage(PelmoraMusicPage page, int truckIndex) {
    if (truckIndex < 0 || truckIndex > 3)
        throw ArgumentOutOfRangeException("truckId", "Only implemented trucks can own a page.");
    switch (page) {
    case PelmoraMusicPage::Home:
    case PelmoraMusicPage::DailyReward:
    case PelmoraMusicPage::Settings:
        return PelmoraMusicCue::Home;
    default:
        return static_cast<PelmoraMusicCue>(static_cast<int>(PelmoraMusicCue::Truck0) + truckIndex);
    }
}

int PelmoraMusicCatalog::TruckIndex(std::string_view truckId) {
    for (int index = 0; const std::string_view known : {"truck0", "truck1", "truck2", "truck3"}) {
        if (truckId == known) return index;
        ++index;
    }
    throw Platform::ArgumentException("A known truck ID is required.", "truckId");
}

}  // namespace Pelmora::Presentation
