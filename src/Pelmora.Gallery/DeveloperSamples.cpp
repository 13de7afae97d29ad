#include "Pelmora.Gallery/Gallery.h"
#include "Pelmora.Truck0.Engine/Debugging/DevLauncher.h"

// What only developers see.
namespace Pelmora::Gallery {

namespace {

const AddSample ramenRules("developer-ramen-rules", [] {
    return [launcher = std::make_shared<Truck0::Engine::DevLauncher>()](const Canvas& page) { launcher->Draw(page); };
});

}  // namespace

}  // namespace Pelmora::Gallery
