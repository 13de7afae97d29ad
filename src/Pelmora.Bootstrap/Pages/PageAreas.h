#pragma once

#include <memory>
#include <vector>

#include "Pelmora.Bootstrap/Pages/PagesContext.h"

namespace Pelmora::Bootstrap {

// Creates all areas of the pages, from back to front. They are updated in this order, and home shows their buttons in
// this order.
std::vector<std::shared_ptr<PageArea>> CreatePageAreas(const std::shared_ptr<PagesContext>& pages);

}  // namespace Pelmora::Bootstrap
