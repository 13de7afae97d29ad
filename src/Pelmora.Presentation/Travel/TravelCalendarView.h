#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "Pelmora.Core.Domain/Travel/TravelCatalog.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// The thirty days of a place, with the customers and backgrounds that they bring.
namespace TravelCalendarView {

struct Model {
    Core::Domain::TravelLocationDefinition Location;
    std::vector<Core::Domain::TravelCalendarEventProjection> Events;
    std::optional<std::int32_t> CurrentDay;  // none where no truck has been
};

// True when the player goes back.
bool Draw(const Canvas& page, const Model& model);

}  // namespace TravelCalendarView

}  // namespace Pelmora::Presentation
