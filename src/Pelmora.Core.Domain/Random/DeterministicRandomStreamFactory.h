#pragma once

#include "Pelmora.Core.Domain/Random/IRandomSource.h"

namespace Pelmora::Core::Domain {

// Streams that depend on nothing but the run's seed and their own name, so that a new kind of draw never shifts the
// draws of another.
class DeterministicRandomStreamFactory final : public IRandomStreamFactory {
public:
    static constexpr std::string_view Version = "splitmix64.v1";

    // It holds nothing; this one serves everybody.
    static const DeterministicRandomStreamFactory& Shared();

    std::string_view ProtocolVersion() const override { return Version; }
    std::unique_ptr<IRandomSource> Create(std::uint64_t runSeed, std::string_view streamId) const override;
};

class SplitMix64RandomSource final : public IRandomSource {
public:
    explicit SplitMix64RandomSource(std::uint64_t initialState) : state(initialState) {}
    std::uint64_t NextUInt64() override { return Mix(state += 0x9E3779B97F4A7C15); }
    // Scatters a number over all 64 bits, always the same way.
    static std::uint64_t Mix(std::uint64_t value);

private:
    std::uint64_t state;
};

}  // namespace Pelmora::Core::Domain
