#include "Pelmora.Gallery/Gallery.h"
#include "Pelmora.Research/Truck0/DevLauncher.h"

// Samples of panels that only developers use.
namespace Pelmora::Gallery {

namespace {

const AddSample ramenRules("developer-ramen-rules", [] {
    return [launcher = std::make_shared<Research::DevLauncher>()](const Canvas& page) { launcher->Draw(page); };
});

}  // namespace

}  // namespace Pelmora::Gallery
