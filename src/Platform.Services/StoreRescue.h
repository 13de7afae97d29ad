#pragma once

#include <cstddef>
#include <filesystem>

namespace Platform {

// Makes a new file of whatever can still be read of a damaged store, which stays as it is. Says how many entries are lost,
// as far as that can be told.
std::size_t RescueStore(const std::filesystem::path& damaged, const std::filesystem::path& fresh);

}  // namespace Platform
