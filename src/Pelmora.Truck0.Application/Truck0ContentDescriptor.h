#pragma once

#include "Pelmora.Core.Application/Commerce/TruckContent.h"

namespace Pelmora::Truck0::Application {

// What a save knows of the ramen truck, with which everybody begins.
struct Truck0ContentDescriptor {
    static Core::Application::TruckContent Create();
};

}  // namespace Pelmora::Truck0::Application
