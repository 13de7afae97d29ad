#pragma once

#include <string_view>

namespace Pelmora::Presentation {

enum class PelmoraMusicPage { Home, DailyReward, Settings, Gameplay, Shop, Travel, Trucks, Calendar };

// Which music belongs where.
class PelmoraMusicCatalog {
public:
    // The resource that a page plays: home's music, or that of the selected truck.
    static std::string_view ForPage(PelmoraMusicPage page, std::string_view truckMusic);
};

}  // namespace Pelmora::Presentation
