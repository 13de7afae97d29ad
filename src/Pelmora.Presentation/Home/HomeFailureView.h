#pragma once

#include <string_view>

#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// Stands in for home when the player's progress could not be opened.
namespace HomeFailureView {

// `failure` is for those who help; the log has more. True when the player wants to try again.
bool Draw(const Canvas& page, std::string_view failure);

}  // namespace HomeFailureView

}  // namespace Pelmora::Presentation
