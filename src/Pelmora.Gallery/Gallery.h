#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "Pelmora.Presentation/Canvas/Canvas.h"
#include "Pelmora.Presentation/Canvas/EngineUnscaledSessionClock.h"
#include "Pelmora.Research/CommandLine.h"

// Shows single pages and widgets with sample data, so that developers need not play the game to see them.
namespace Pelmora::Gallery {

using Presentation::Canvas;

// A function that creates a sample. It returns another function, which draws the sample.
using Sample = std::function<std::function<void(const Canvas&)>()>;

std::map<std::string, Sample>& Samples();

// The program's command line. Some samples have options of their own, such as --level.
const Research::CommandLine& Line();

// The clock of animated samples. `gallery --check` sets its time, so that these look the same in each check.
class SampleClock final : public Core::Domain::ISessionClock {
public:
    static SampleClock& Shared();
    Core::Domain::SessionTime Now() const override {
        return stoppedAt ? *stoppedAt : Presentation::EngineUnscaledSessionClock::Shared().Now();
    }
    void StopAt(Core::Domain::SessionTime time) { stoppedAt = time; }

private:
    std::optional<Core::Domain::SessionTime> stoppedAt;
};

inline std::int64_t Now() {
    return SampleClock::Shared().Now().Milliseconds;
}

// Draws a typical home page, as the background for samples of popups.
void DrawHome(const Canvas& page);

// Adds a sample when the program starts:
//     const AddSample toast("toast", [] { return [](const Canvas& screen) { … }; });
struct AddSample {
    AddSample(std::string name, Sample sample) { Samples().emplace(std::move(name), std::move(sample)); }
};

}  // namespace Pelmora::Gallery
