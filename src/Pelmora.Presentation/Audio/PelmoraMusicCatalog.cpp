/*
 * Picks the music for a page: home, daily reward and settings share one fixed track, while other
 * pages get the caller's `truckMusic`.
 */
#include "Pelmora.Presentation/Audio/PelmoraMusicCatalog.h"

namespace Pelmora::Presentation {

std::string_view PelmoraMusicCatalog::ForPage(PelmoraMusicPage page, std::string_view truckMusic) {
    switch (page) {
        case PelmoraMusicPage::Home:
        case PelmoraMusicPage::DailyReward:
        case PelmoraMusicPage::Settings: return "Shared/Audio/Bgm/home";
        default: return truckMusic;
    }
}

}  // namespace Pelmora::Presentation
