/*
 * Unpacks data that is stored as text or compressed, and throws an InvalidDataException if it is
 * malformed.
 */
#include "Platform.Base/Encoding.h"

#include <openssl/evp.h>
#include <zlib.h>

#include "Platform.Base/Checked.h"

namespace Platform {

std::vector<std::uint8_t> DecodeBase64(std::string_view text) {
    // Four letters make three bytes: "TQ==" gets room for 3 and keeps 1 after the padding is
    // removed.
    std::vector<std::uint8_t> bytes(text.size() / 4 * 3);
    const auto* letters = reinterpret_cast<const unsigned char*>(text.data());
    if (text.size() % 4 != 0 || EVP_DecodeBlock(bytes.data(), letters, CheckedCast<int>(text.size())) < 0)
        throw InvalidDataException("This is no Base64 text.");
    // Removes the zero byte that EVP_DecodeBlock adds for each "=" at the end.
    const std::size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    bytes.resize(bytes.size() - padding);
    return bytes;
}

std::vector<std::uint8_t> Unzip(const std::vector<std::uint8_t>& packed, std::size_t size) {
    constexpr int GzipWindow = 15 + 16;  // 15 for the largest window, 16 for the gzip format
    std::vector<std::uint8_t> bytes(size);
    z_stream stream{};
    stream.next_in = const_cast<Bytef*>(packed.data());
    stream.avail_in = CheckedCast<uInt>(packed.size());
    stream.next_out = bytes.data();
    stream.avail_out = CheckedCast<uInt>(size);
    // A positive result other than Z_OK does not exist here, so everything else counts as failure.
    if (inflateInit2(&stream, GzipWindow) != Z_OK) throw InvalidDataException("Unpacking does not start.");
    const int result = inflate(&stream, Z_FINISH);
    // Comes before the check, so zlib's memory is freed on failure too.
    inflateEnd(&stream);
    // The size must match exactly: longer data does not reach the end of the stream, and shorter
    // data leaves room in the output.
    if (result != Z_STREAM_END || stream.avail_out > 0)
        throw InvalidDataException("The packed bytes are damaged or of another size.");
    return bytes;
}

}  // namespace Platform
