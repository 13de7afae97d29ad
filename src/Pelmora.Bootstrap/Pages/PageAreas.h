#pragma once

#include <memory>
#include <vector>

#include "Pelmora.Bootstrap/Pages/PagesContext.h"

namespace Pelmora::Bootstrap {

// All areas of the pages, from back to front. They get their frames in the same order, and so do their buttons at home.
std::vector<std::shared_ptr<PageArea>> CreatePageAreas(const std::shared_ptr<PagesContext>& pages);

}  // namespace Pelmora::Bootstrap
