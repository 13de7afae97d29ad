/*
 * Describes the ramen truck to the shared presentation code: its content, pictures, music, sounds
 * and the functions that create a run and its screen. The description loads the balance first, and
 * CreateRun later passes the same balance to each controller. Both objects are built once and kept
 * until the program ends.
 */
#include "Pelmora.Truck0.Engine/Truck0Description.h"

#include "Pelmora.Truck0.Application/Gameplay/Truck0GameplayController.h"
#include "Pelmora.Truck0.Application/Truck0ContentDescriptor.h"
#include "Pelmora.Truck0.Engine/Gameplay/Truck0GameplayBinding.h"
#include "Platform.Engine/Resources/Resources.h"

namespace Pelmora::Truck0::Engine {

using namespace Application;

namespace {

// The unnamed parameters are not used here, but the signature has to fit the CreateRun field of
// the description.
std::unique_ptr<Core::Domain::TruckRun> CreateRun(const Core::Application::TruckProgressState& progress,
    const std::string&, std::uint64_t, std::span<const std::string> purchasedItemIds) {
    return std::make_unique<Truck0GameplayController>(
        progress, Truck0ShopGameplayLoadout(*Truck0ShopCatalog::Newest(), purchasedItemIds), RuntimeBalance());
}

}  // namespace

const Truck0RuntimeBalanceConfiguration& RuntimeBalance() {
    // If loading or parsing throws, the static stays uninitialized and the next call tries again.
    static const auto balance = [] {
        const auto text = Platform::Resources::LoadText("Truck0/Configuration/truck0-runtime-balance.v2");
        if (!text) throw Platform::InvalidDataException("Truck 0 runtime balance resource is missing.");
        return Truck0RuntimeBalanceConfiguration::Parse(*text);
    }();
    return balance;
}

const Presentation::TruckDescription& Truck0Description() {
    using Sounds = Truck0SoundEffectCoordinator;
    RuntimeBalance();  // loads the balance now: a damaged file must fail at the start, not in a run
    static const Presentation::TruckDescription description{
        .Content = Truck0ContentDescriptor::Create(),
        .Home = {Platform::Color::Bytes(216, 203, 203), "Shared/Home/truck0-bg", "Shared/Home/truck0-title"},
        .CardPath = "Shared/Trucks/icon-truck0",
        .SettlementIconPath = "Truck0/end-dialogue/icon-truck0",
        .Pictures = "Truck0",
        .Music = "Shared/Audio/Bgm/truck0",
        .Sounds = {Sounds::Boil, Sounds::Noodle, Sounds::Soup, Sounds::Tea},
        .CreateRun = CreateRun,
        .CreateScreen = Presentation::CreateTruckScreen<Truck0GameplayBinding>,
    };
    return description;
}

}  // namespace Pelmora::Truck0::Engine
