#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "Pelmora.Core.Domain/Travel/TravelCatalog.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// The calendar of a location: thirty days, some of which unlock a new customer or a new background.
namespace TravelCalendarView {

struct Model {
    Core::Domain::TravelLocationDefinition Location;
    std::vector<Core::Domain::TravelCalendarEventProjection> Events;
    std::optional<std::int32_t> CurrentDay;  // none if the player's truck has never been at this location
};

// Draws the calendar. Returns true when the player leaves it.
bool Draw(const Canvas& page, const Model& model);

}  // namespace TravelCalendarView

}  // namespace Pelmora::Presentation
