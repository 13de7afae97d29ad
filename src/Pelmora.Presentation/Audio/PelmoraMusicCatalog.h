#pragma once

#include <string_view>

// The music of the whole game. Each truck has another, named in its description.
namespace Pelmora::Presentation::PelmoraMusicCatalog {

constexpr std::string_view Home = "Shared/Audio/Bgm/home";

}  // namespace Pelmora::Presentation::PelmoraMusicCatalog
