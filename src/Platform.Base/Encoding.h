#pragma once

#include <cstddef>
#include <cstdint>
#include <string_view>
#include <vector>

// Bytes inside of texts. What is damaged fails with an InvalidDataException.
namespace Platform {

std::vector<std::uint8_t> DecodeBase64(std::string_view text);
// Unpacks what gzip packed, which must become just this many bytes.
std::vector<std::uint8_t> Unzip(const std::vector<std::uint8_t>& packed, std::size_t size);

}  // namespace Platform
