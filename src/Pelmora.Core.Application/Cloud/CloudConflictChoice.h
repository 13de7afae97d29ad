#pragma once

namespace Pelmora::Core::Application {

// Which of two branches of progress the player keeps: this device's or the cloud's.
enum class CloudConflictChoice { Local, Cloud };

}  // namespace Pelmora::Core::Application
