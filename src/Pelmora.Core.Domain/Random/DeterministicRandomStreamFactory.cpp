/*
 * Gives each pair of run seed and stream id its own SplitMix64 generator, whose start state comes
 * from a SHA-256 hash of the two. Changing the hashed bytes or their order changes the random
 * numbers, so recorded runs would replay differently.
 */
#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"

#include "Platform.Base/Checked.h"
#include "Platform.Base/Sha256.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Domain {

namespace {

using namespace std::string_view_literals;

// The `sv` literal keeps the final zero, which a conversion from a plain C string would drop.
constexpr auto ProtocolPrefix = "Pelmora.Rng.SplitMix64.v1\0"sv;  // with the zero at its end
static_assert(ProtocolPrefix.size() == 26);

// Fills the string from its end, so the highest byte comes first on any machine: the 32-bit number
// 258 becomes the bytes 0, 0, 1, 2.
template <class T>
std::string BigEndian(T value) {
    std::string bytes(sizeof(T), '\0');
    for (auto i = sizeof(T); i-- > 0; value = static_cast<T>(value >> 8)) bytes[i] = static_cast<char>(value & 0xFF);
    return bytes;
}

}  // namespace

const DeterministicRandomStreamFactory& DeterministicRandomStreamFactory::Shared() {
    static const DeterministicRandomStreamFactory factory;
    return factory;
}

std::unique_ptr<IRandomSource> DeterministicRandomStreamFactory::Create(
    std::uint64_t runSeed, std::string_view streamId) const {
    if (Platform::IsBlank(streamId)) throw Platform::ArgumentException("A random stream ID is required.", "streamId");
    const auto digest = Platform::Sha256()
                            .Add(ProtocolPrefix)
                            .Add(BigEndian(runSeed))
                            .Add(BigEndian(Platform::CheckedCast<std::uint32_t>(streamId.size())))
                            .Add(streamId)
                            .Finish();
    std::uint64_t state = 0;
    // The first digest byte ends up as the highest byte of the state.
    for (int i = 0; i < 8; ++i) state = state << 8 | digest[static_cast<std::size_t>(i)];
    return std::make_unique<SplitMix64RandomSource>(state);
}

// Each step can be undone, so two different inputs never give the same result.
std::uint64_t SplitMix64RandomSource::Mix(std::uint64_t value) {
    value = (value ^ (value >> 30)) * 0xBF58476D1CE4E5B9;
    value = (value ^ (value >> 27)) * 0x94D049BB133111EB;
    return value ^ (value >> 31);
}

}  // namespace Pelmora::Core::Domain
