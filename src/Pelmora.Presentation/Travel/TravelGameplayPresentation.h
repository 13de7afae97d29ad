#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Domain/Travel/TravelRunContext.h"
#include "Pelmora.Presentation/Canvas/Canvas.h"

// Where the truck stands during a run: the view behind its window and the people who live there.
namespace Pelmora::Presentation::TravelGameplayPresentation {

// What is seen through a truck's window.
constexpr Rect WindowView{833, 309, 2174, 884};

// At home, and on the first days at a place, that is the usual view.
void DrawBackground(const Canvas& screen, const Core::Domain::TravelRunContext* travel);
// The picture of the customer who came as number `sequence`.
std::string CustomerResource(const Core::Domain::TravelRunContext& travel, std::int64_t sequence, int frame);

}  // namespace Pelmora::Presentation::TravelGameplayPresentation
