#pragma once

#include <functional>
#include <string>

#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRules.h"

// Somebody who plays the ramen truck well: keeps all noodles cooking, serves whoever waited longest, and empties the
// tip jar in time.
namespace Pelmora::Truck0::Application::RamenPlayer {

using Dispatch = std::function<void(const char* kind, const std::string& target)>;

// What they do at this moment, in one go.
void Act(const Domain::Truck0BaseRamenRules& rules, const Dispatch& dispatch);

}  // namespace Pelmora::Truck0::Application::RamenPlayer
