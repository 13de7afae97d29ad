#pragma once

#include <string_view>

// The music outside the trucks. Each truck's own music is named in its TruckDescription.
namespace Pelmora::Presentation::PelmoraMusicCatalog {

constexpr std::string_view Home = "Shared/Audio/Bgm/home";

}  // namespace Pelmora::Presentation::PelmoraMusicCatalog
