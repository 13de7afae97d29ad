#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/Travel/TravelRunContext.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"

// How a run's location looks: the view through the truck's window and the customers.
namespace Pelmora::Presentation::TravelGameplayPresentation {

// The area of a truck's window, in design units.
constexpr Rect WindowView{833, 309, 2174, 884};

// Draws the view through the truck's window: the location's background on the day of the run, or the view from home if
// there is none.
void DrawBackground(const Canvas& screen, const Core::Domain::TravelRunContext* travel);
// Returns the path of a customer's picture. `sequence` is the customer's number in the run. GameplayCustomerQueue::Pose
// explains `frame`.
std::string CustomerResource(const Core::Domain::TravelRunContext& travel, std::int64_t sequence, int frame);

}  // namespace Pelmora::Presentation::TravelGameplayPresentation
