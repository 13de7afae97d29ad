#pragma once

#include <cstdint>

namespace Pelmora::Presentation {

// Converts the length of frames from seconds to whole milliseconds. A fraction is added to the next frame.
class FrameClock {
public:
    std::int64_t Take(double seconds) {
        rest += seconds * 1000;
        const auto whole = static_cast<std::int64_t>(rest);
        rest -= static_cast<double>(whole);
        return whole;
    }
    void Reset() { rest = 0; }

private:
    double rest = 0;
};

}  // namespace Pelmora::Presentation
