#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>
#include <vector>

// Decodes binary data. Damaged input throws an InvalidDataException.
namespace Platform {

std::vector<std::uint8_t> DecodeBase64(std::string_view text);
// Unpacks gzip data. Throws an InvalidDataException if the result does not have `size` bytes.
std::vector<std::uint8_t> Unzip(const std::vector<std::uint8_t>& packed, std::size_t size);

}  // namespace Platform
