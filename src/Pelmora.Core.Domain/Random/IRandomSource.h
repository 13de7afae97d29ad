#pragma once

#include <cstdint>
#include <memory>
#include <string_view>

namespace Pelmora::Core::Domain {

class IRandomSource {
public:
    virtual ~IRandomSource() = default;
    virtual std::uint64_t NextUInt64() = 0;
};

class IRandomStreamFactory {
public:
    virtual ~IRandomStreamFactory() = default;
    // The name of the random algorithm. A recorded run can only be replayed with the same algorithm.
    virtual std::string_view ProtocolVersion() const = 0;
    // Creates the stream with this id. The same seed and id always give the same random numbers.
    virtual std::unique_ptr<IRandomSource> Create(std::uint64_t runSeed, std::string_view streamId) const = 0;
};

}  // namespace Pelmora::Core::Domain
