#pragma once

namespace Pelmora::Core::Application {

// The progress that the player keeps: this device's or the cloud save's.
enum class CloudConflictChoice { Local, Cloud };

}  // namespace Pelmora::Core::Application
