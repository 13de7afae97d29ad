/*
 * Lets code read the session time without knowing what measures it.
 */
#pragma once

#include "Pelmora.Core.Domain/Time/SessionTime.h"

namespace Pelmora::Core::Domain {

class ISessionClock {
public:
    virtual ~ISessionClock() = default;
    virtual SessionTime Now() const = 0;
};

}  // namespace Pelmora::Core::Domain
