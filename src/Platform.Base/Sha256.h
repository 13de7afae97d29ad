#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

namespace Platform {

// Computes the SHA-256 hash of data that is added piece by piece.
class Sha256 {
public:
    using Digest = std::array<std::uint8_t, 32>;

    Sha256();
    Sha256& Add(std::string_view bytes);
    Digest Finish();

private:
    struct Release {
        void operator()(void* context) const;
    };
    std::unique_ptr<void, Release> state;
};

std::string ToHex(const Sha256::Digest& digest);
// The SHA-256 hash of the text, as 64 lowercase hexadecimal digits.
std::string Sha256Hex(std::string_view text);
// Whether the text is 64 lowercase hexadecimal digits.
bool IsSha256Hex(std::string_view text);

}  // namespace Platform
