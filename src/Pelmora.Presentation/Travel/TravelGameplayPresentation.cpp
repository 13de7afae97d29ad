/*
 * Picks the pictures that depend on a run's location, and falls back to the view from home and the
 * default customers when the run has no location.
 */
#include "Pelmora.Presentation/Travel/TravelGameplayPresentation.h"

#include "Pelmora.Presentation/Travel/TravelPageArtwork.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Presentation::TravelGameplayPresentation {

void DrawBackground(const Canvas& screen, const Core::Domain::TravelRunContext* travel) {
    if (travel && travel->LocationIndex && travel->BackgroundIndex)
        screen.Art(TravelPageArtwork::LocationBackground(*travel->LocationIndex, *travel->BackgroundIndex), WindowView);
    else screen.Art("Shared/Home/window-view", WindowView);
}

std::string CustomerResource(const Core::Domain::TravelRunContext& travel, std::int64_t sequence, int frame) {
    if (!travel.LocationIndex) return TravelPageArtwork::DefaultCustomer(frame);
    const auto count = static_cast<std::int64_t>(travel.CustomerIndices.size());
    if (count == 0) throw Platform::InvalidOperationException("A Travel run needs an eligible customer.");
    // Adding `count` keeps the index from being negative, because `%` keeps the sign of
    // `sequence`. With five customers, number 0 gives index 2 and number -4 gives (-4 + 2 + 5) % 5
    // = 3.
    const auto index = (sequence % count + 2 + count) % count;
    return TravelPageArtwork::LocationCustomer(*travel.LocationIndex, travel.CustomerIndices[index], frame);
}

}  // namespace Pelmora::Presentation::TravelGameplayPresentation
