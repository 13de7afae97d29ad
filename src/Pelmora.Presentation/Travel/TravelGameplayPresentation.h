#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/Travel/TravelRunContext.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"

// How a run's location looks: the view through the truck's window and the customers.
namespace Pelmora::Presentation::TravelGameplayPresentation {

// The area of a truck's window, in design units.
constexpr Rect WindowView{833, 309, 2174, 884};

// Draws the view through the truck's window. At home and on the first days at a location, this is the default view.
void DrawBackground(const Canvas& screen, const Core::Domain::TravelRunContext* travel);
// The path of a customer's picture. `sequence` counts the customers of a run; `frame` is 0 to 4, as in
// GameplayCustomerQueue::Pose.
std::string CustomerResource(const Core::Domain::TravelRunContext& travel, std::int64_t sequence, int frame);

}  // namespace Pelmora::Presentation::TravelGameplayPresentation
