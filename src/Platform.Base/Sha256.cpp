/*
 * Computes hashes with an OpenSSL context that each Sha256 object owns. The constructor starts the
 * hash, Add feeds it and Finish takes the result, after which the object must not be used for more
 * data.
 */
#include "Platform.Base/Sha256.h"

#include <algorithm>
#include <new>

#include <openssl/evp.h>

namespace Platform {

namespace {

// The SHA-256 algorithm. It is fetched only once, because OpenSSL needs long to find it.
const EVP_MD* Algorithm() {
    // Initialized by the first call, even if several threads arrive together, and kept until the
    // program ends.
    static const EVP_MD* const algorithm = EVP_MD_fetch(nullptr, "SHA256", nullptr);
    return algorithm;
}

}  // namespace

void Sha256::Release::operator()(void* context) const {
    EVP_MD_CTX_free(static_cast<EVP_MD_CTX*>(context));
}

Sha256::Sha256() : state(EVP_MD_CTX_new()) {
    // If this throws, `state` is already constructed and frees its context.
    if (!state || !EVP_DigestInit_ex(static_cast<EVP_MD_CTX*>(state.get()), Algorithm(), nullptr))
        throw std::bad_alloc();
}

// Only the order of the bytes matters, not how they are split: "ab" and then "c" hash like "abc".
Sha256& Sha256::Add(std::string_view bytes) {
    EVP_DigestUpdate(static_cast<EVP_MD_CTX*>(state.get()), bytes.data(), bytes.size());
    return *this;
}

Sha256::Digest Sha256::Finish() {
    Digest digest;
    EVP_DigestFinal_ex(static_cast<EVP_MD_CTX*>(state.get()), digest.data(), nullptr);
    return digest;
}

std::string ToHex(const Sha256::Digest& digest) {
    constexpr std::string_view digits = "0123456789abcdef";
    std::string text;
    text.reserve(2 * digest.size());
    for (auto byte : digest) {
        // The high half comes first, so the byte 175 becomes "af".
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

std::string Sha256Hex(std::string_view text) {
    return ToHex(Sha256().Add(text).Finish());
}

bool IsSha256Hex(std::string_view text) {
    return text.size() == 64 &&
        std::ranges::all_of(text, [](char c) { return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'f'); });
}

}  // namespace Platform
