#pragma once

#include <memory>
#include <string>

namespace Pelmora::Core::Application {

// The text of a file. Equal pointers mean that the file has not changed.
using StoredText = std::shared_ptr<const std::string>;

}  // namespace Pelmora::Core::Application
