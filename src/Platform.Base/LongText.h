#pragma once

#include <cstddef>
#include <string>

namespace Platform {

// An empty text with room for so many bytes. Long texts get large pages where the system has them: the first touch of
// each page costs more than writing it.
std::string MakeRoom(std::size_t size);

}  // namespace Platform
