/*
 * Opens an area's page by making it the current one.
 */
#include "Pelmora.Bootstrap/Pages/PageArea.h"

#include "Pelmora.Bootstrap/Pages/PagesContext.h"

namespace Pelmora::Bootstrap {

void PageArea::Open() {
    pages->Page = this;
}

}  // namespace Pelmora::Bootstrap
