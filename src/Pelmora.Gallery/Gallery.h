#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>

#include "Pelmora.Presentation/Canvas/Canvas.h"
#include "Pelmora.Presentation/Canvas/EngineUnscaledSessionClock.h"
#include "Pelmora.Research/CommandLine.h"

// Shows single pages and widgets with sample data, to judge them without playing up to them.
namespace Pelmora::Gallery {

using Presentation::Canvas;

// Makes one sample, with whatever it keeps between passes, and returns what draws it.
using Sample = std::function<std::function<void(const Canvas&)>()>;

std::map<std::string, Sample>& Samples();

// What was said after the sample's name, for those who want to know.
const Research::CommandLine& Line();

// Milliseconds, for samples that move.
inline std::int64_t Now() {
    return Presentation::EngineUnscaledSessionClock::Shared().Now().Milliseconds;
}

// Home as most players see it, for what lies over it.
void DrawHome(const Canvas& page);

// Adds a sample when the program starts:
//     const AddSample toast("toast", [] { return [](const Canvas& screen) { … }; });
struct AddSample {
    AddSample(std::string name, Sample sample) { Samples().emplace(std::move(name), std::move(sample)); }
};

}  // namespace Pelmora::Gallery
