#include "Pelmora.Truck3.Engine/Truck3Description.h"

#include "Pelmora.Truck3.Application/Truck3ContentDescriptor.h"
#include "Pelmora.Truck3.Engine/Gameplay/Truck3GameplayBinding.h"

namespace Pelmora::Truck3::Engine {

const Presentation::TruckDescription& Truck3Description() {
    using Binding = Truck3GameplayBinding;
    static const Presentation::TruckDescription description{
        .Content = Application::Truck3ContentDescriptor::Create(),
        .SettlementIconPath = "Truck3/end-dialogue/icon-truck3",
        .Pictures = "Truck3",
        .Music = "Shared/Audio/Bgm/truck3",
        .Sounds = {Binding::Mixture, Binding::Baking, Binding::CakeReady, Binding::Cream, Binding::Chocolate},
        .CreateScreen = Presentation::CreateTruckScreen<Binding>,
    };
    return description;
}

}  // namespace Pelmora::Truck3::Engine
