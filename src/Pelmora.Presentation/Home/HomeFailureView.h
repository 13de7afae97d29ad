#pragma once

#include <string_view>

#include "Pelmora.Presentation/Canvas/Canvas.h"

namespace Pelmora::Presentation {

// Stands in for home when the player's progress could not be opened.
class HomeFailureView {
public:
    // True when the player wants to try again.
    static bool Draw(const Canvas& page, std::string_view failure);
};

}  // namespace Pelmora::Presentation
