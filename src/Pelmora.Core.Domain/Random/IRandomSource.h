#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

namespace Pelmora::Core::Domain {

// One named stream of random values.
class IRandomSource {
public:
    virtual ~IRandomSource() = default;
    virtual std::uint64_t NextUInt64() = 0;
};

class IRandomStreamFactory {
public:
    virtual ~IRandomStreamFactory() = default;
    // Names how streams are made; a run replays only under the protocol that it was played with.
    virtual std::string_view ProtocolVersion() const = 0;
    // The stream from its first value on.
    virtual std::unique_ptr<IRandomSource> Create(std::uint64_t runSeed, std::string_view streamId) const = 0;
};

}  // namespace Pelmora::Core::Domain
