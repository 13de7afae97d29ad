#pragma once

#include <string>
#include <string_view>

namespace Pelmora::Presentation {

enum class PelmoraMusicCue { None, Home, Truck0, Truck1, Truck2, Truck3 };
enum class PelmoraMusicPage { Home, DailyReward, Settings, Gameplay, Shop, Travel, Trucks, Calendar };

// Which music belongs where.
class PelmoraMusicCatalog {
public:
    static std::string ResourcePath(PelmoraMusicCue cue);
    // `truckIndex` is the selected truck, 0 to 3.
    static PelmoraMusicCue ForPage(PelmoraMusicPage page, int truckIndex);
    static int TruckIndex(std::string_view truckId);
};

}  // namespace Pelmora::Presentation
