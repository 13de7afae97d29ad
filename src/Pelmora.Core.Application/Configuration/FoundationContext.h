#pragma once

#include <memory>

#include "Pelmora.Core.Application/Configuration/ConfigurationPorts.h"
#include "Pelmora.Core.Domain/Random/IRandomSource.h"
#include "Pelmora.Core.Domain/Time/ISessionClock.h"

namespace Pelmora::Core::Application {

// The parts of the game that a run needs.
// So far nothing uses it.
struct FoundationContext {
    std::shared_ptr<const Domain::ISessionClock> SessionClock;
    std::shared_ptr<const Domain::IRandomStreamFactory> RandomStreams;
    std::shared_ptr<IConfigurationSnapshotProvider> Configuration;
};

}  // namespace Pelmora::Core::Application
