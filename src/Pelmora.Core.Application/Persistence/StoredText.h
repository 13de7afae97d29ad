#pragma once

#include <memory>
#include <string>

namespace Pelmora::Core::Application {

// The whole text of a stored file. The same object stands for the same bytes, so comparing pointers is often enough.
using StoredText = std::shared_ptr<const std::string>;

}  // namespace Pelmora::Core::Application
