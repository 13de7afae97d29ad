#pragma once

#include "Pelmora.Core.Domain/Random/IRandomSource.h"

namespace Pelmora::Core::Domain {

// Creates random streams. The numbers of a stream depend only on the run's seed and the stream's id, not on the use of
// other streams.
class DeterministicRandomStreamFactory final : public IRandomStreamFactory {
public:
    static constexpr std::string_view Version = "splitmix64.v1";

    // The shared instance. One is enough because the factory has no state.
    static const DeterministicRandomStreamFactory& Shared();

    std::string_view ProtocolVersion() const override { return Version; }
    std::unique_ptr<IRandomSource> Create(std::uint64_t runSeed, std::string_view streamId) const override;
};

class SplitMix64RandomSource final : public IRandomSource {
public:
    explicit SplitMix64RandomSource(std::uint64_t initialState) : state(initialState) {}
    std::uint64_t NextUInt64() override { return Mix(state += 0x9E3779B97F4A7C15); }
    // Turns a number into a random-looking one. The same number always gives the same result.
    static std::uint64_t Mix(std::uint64_t value);

private:
    std::uint64_t state;
};

}  // namespace Pelmora::Core::Domain
