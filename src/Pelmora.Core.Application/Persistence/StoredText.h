#pragma once

#include <memory>
#include <string>

namespace Pelmora::Core::Application {

// The whole text of a stored file. An unchanged file gives the same object, so comparing pointers is often enough.
using StoredText = std::shared_ptr<const std::string>;

}  // namespace Pelmora::Core::Application
