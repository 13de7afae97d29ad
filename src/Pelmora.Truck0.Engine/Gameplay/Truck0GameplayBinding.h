#pragma once

#include <array>

#include "Pelmora.Presentation/Truck/KitchenScreen.h"
#include "Pelmora.Truck0.Application/Gameplay/Truck0GameplayController.h"
#include "Pelmora.Truck0.Engine/Gameplay/Truck0SoundEffectCoordinator.h"

namespace Pelmora::Truck0::Engine {

// The screen of the ramen truck.
class Truck0GameplayBinding final : public Presentation::KitchenScreen {
public:
    Truck0GameplayBinding(Presentation::TruckScreenHooks hooks, Presentation::IPelmoraSfxPlayer& player);

private:
    using Canvas = Presentation::Canvas;
    using Vec2 = Platform::Vec2;

    void ListCustomers(Customers& list) const override;
    void DrawOrder(const Order& bubble, std::size_t customerIndex) const override;
    std::int32_t PendingTips() const override { return Rules().PendingTipEventCount(); }
    void DrawEquipment(const Canvas& screen) override;
    void OnKitchenEvent(const Core::Domain::RunEvent& event) override { kitchenSounds.OnRunEvent(event.Kind); }
    void Discard() override;

    void DrawNoodles(const Canvas& screen);
    void DrawIngredients(const Canvas& screen) const;
    void DrawPlate(const Canvas& screen) const;
    void DrawTea(const Canvas& screen) const;

    void TouchNoodles(const Canvas& screen);
    void TouchTea(const Canvas& screen);
    void TouchIngredients(const Canvas& screen);

    // Returns the position that the tutorial's hand points to: on the control that the player should press next. None
    // if there is nothing to press.
    std::optional<Vec2> HandTarget() const;
    // Sends a command of the player. If the rules accept the command, plays its sound.
    void Do(const char* command, const char* target);

    const Application::Truck0GameplayController& Game() const {
        return static_cast<const Application::Truck0GameplayController&>(Run());
    }
    const Domain::Truck0BaseRamenRules& Rules() const { return Game().Rules(); }
    const Application::Truck0ShopGameplayLoadout& Truck() const { return Game().Truck(); }

    Truck0SoundEffectCoordinator kitchenSounds;
    const std::vector<Vec2> pots, cups;
    const Vec2 bowl;  // top left corner of the bowl on the plate
    const Vec2 pouringOffset;  // position of the pouring tea pot relative to the cup
    // When each pot began to cook, in milliseconds of the run; -1 if it does not cook.
    std::array<std::int64_t, 4> cookingSince{-1, -1, -1, -1};
};

}  // namespace Pelmora::Truck0::Engine
