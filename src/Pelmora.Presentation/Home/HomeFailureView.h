#pragma once

#include <string_view>

#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// Replaces the home page if the player's save could not be loaded.
namespace HomeFailureView {

// Returns true when the player wants to try again. `failure` is a technical detail that helps player support.
bool Draw(const Canvas& page, std::string_view failure);

}  // namespace HomeFailureView

}  // namespace Pelmora::Presentation
