#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Commerce/TruckContent.h"
#include "Pelmora.Core.Domain/Gameplay/TruckRun.h"
#include "Pelmora.Research/Runs/RunTrace.h"

namespace Pelmora::Research {

// Begins the same run anew each time.
using BeginRun = std::function<std::unique_ptr<Core::Domain::TruckRun>()>;
// What a player does: a kind of command and its target.
using Press = std::function<void(const std::string& kind, const std::string& target)>;

// A truck's runs as research plays them. With this and its line in Trucks.cpp a truck has recorded runs, replays,
// careers and random play.
class ITruckResearch {
public:
    virtual ~ITruckResearch() = default;

    const std::string& TruckId() const { return Content().Registration.TruckId; }
    // What the truck costs and sells.
    virtual const Core::Application::TruckContent& Content() const = 0;

    // The run of the game at this level with these purchases.
    virtual std::unique_ptr<Core::Domain::TruckRun> Create(Core::Domain::RunSessionId id, std::uint64_t seed,
        std::int32_t level, std::span<const std::string> purchasedItemIds) const = 0;
    // The run of a usual player at this level. Later builds make it again from its record.
    virtual BeginRun AtLevel(std::int32_t level, std::uint64_t seed) const = 0;
    // The run of a record, at its beginning; null when its setup is none of this truck's.
    virtual std::unique_ptr<Core::Domain::TruckRun> Rebuild(const RunTrace& trace) const = 0;

    // What somebody who plays well does at this moment, in one go.
    virtual void PlayWell(const Core::Domain::TruckRun& run, const Press& press) const = 0;
    // What there is to press, for somebody who does not look.
    virtual std::span<const char* const> CommandKinds() const = 0;
    virtual std::span<const char* const> Targets() const = 0;

    // Whether all is as it must be in every run, at any moment and after the end. What is not fails with an
    // InvalidOperationException.
    virtual void Check(const Core::Domain::TruckRun& run) const = 0;
};

}  // namespace Pelmora::Research
