#pragma once

#include <string_view>

// The music of the home page and of all pages that open from it. Each TruckDescription names the truck's own music.
namespace Pelmora::Presentation::PelmoraMusicCatalog {

constexpr std::string_view Home = "Shared/Audio/Bgm/home";

}  // namespace Pelmora::Presentation::PelmoraMusicCatalog
