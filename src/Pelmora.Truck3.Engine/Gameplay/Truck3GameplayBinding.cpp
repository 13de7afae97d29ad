/*
 * Draws the bundt-cake kitchen from the state of the rules and turns presses into commands.
 * DrawEquipment runs the drawing methods in a fixed order; they read the run and its loadout
 * afresh and ask their buttons for presses while they draw. Nothing here changes the run's state
 * by itself: a press goes out through Press as a command with a target in text form, and a later
 * drawing shows what the rules made of it. Events of the run arrive in OnKitchenEvent, which
 * answers with sounds.
 */
#include "Pelmora.Truck3.Engine/Gameplay/Truck3GameplayBinding.h"

#include <algorithm>
#include <cmath>

#include "Pelmora.Truck3.Domain/Gameplay/CakeCommands.h"
#include "Pelmora.Truck3.Engine/Truck3Description.h"

namespace Pelmora::Truck3::Engine {

using namespace Domain;
namespace Gui = Presentation::Gui;

namespace {

using Names = std::array<std::string_view, 3>;
// The first index is the topping, the second its tier from the loadout's AddonTiers, so a tier
// here must be 0 or 1. AddonsOnCake has the same layout, which keeps the topping on the cake in
// step with the one on the counter.
constexpr std::array<std::array<std::string_view, 2>, 3> AddonsOnCounter{
    {{"addon/addon0-0", "addon/addon0-1"}, {"addon/addon1-0", "addon/addon1-1"}, {"addon/addon2-0", "addon/addon2-1"}}};
constexpr std::array<std::array<std::string_view, 2>, 3> AddonsOnCake{{{"maindish/addon0-0", "maindish/addon0-1"},
    {"maindish/addon1-0", "maindish/addon1-1"}, {"maindish/addon2-0", "maindish/addon2-1"}}};
// Indexed by the loadout's CupTier, like CupStacks, so the stack and the cups taken from it match.
constexpr Names Cups{"smalldish/cup0", "smalldish/cup1", "smalldish/cup2"};
constexpr Names CupStacks{"smalldish/cupstack0", "smalldish/cupstack1", "smalldish/cupstack2"};
constexpr float FullSize = 1;

std::size_t At(std::int32_t index) {
    return static_cast<std::size_t>(index);
}

// Every flavor other than 0 gets the pictures of pot1, even the -1 of an empty pan. DrawPans
// therefore checks for an empty pan before it calls this.
std::string_view PanArt(std::int32_t flavor, bool isBaked) {
    if (flavor == 0) return isBaked ? "main/pot0-1" : "main/pot0-0";
    return isBaked ? "main/pot1-1" : "main/pot1-0";
}

}  // namespace

// The base class is built first, so Art() can already be used for the positions. The counts match
// the arrays in the rules: 3 pans, 2 ovens and 3 drink slots, whose numbers index these lists
// directly.
Truck3GameplayBinding::Truck3GameplayBinding(
    Presentation::TruckScreenHooks hooks, Presentation::IPelmoraSfxPlayer& player)
    : KitchenScreen(Truck3Description(), std::move(hooks), player), pans(Art().Places("pans", 3)),
      ovens(Art().Places("ovens", 2)), cups(Art().Places("cups", 3)), slotBottoms(Art().Places("slotBottoms", 3)),
      panInOven(Art().Place("ovenPanOffset")), steam(Art().Place("steamOffset")), board(Art().Place("assembly")) {}

// With an empty board no command is sent and the player hears only the tap.
void Truck3GameplayBinding::Discard() {
    if (Rules().AssemblyPhase() != CakeAssemblyPhase::Empty) Press(CakeCommands::Discard);
    else Sounds().Play(Presentation::PelmoraSfxCue::TapGame);
}

void Truck3GameplayBinding::OnKitchenEvent(const Core::Domain::RunEvent& event) {
    // The sounds of baking and of the filling cup go through PlayFor with the length of the
    // process, so a loadout with another baking time also changes how long the oven is heard. The
    // other events play their sound with Play.
    if (event.Kind == "truck3.pan.filled") Sounds().Play(Mixture);
    else if (event.Kind == "truck3.oven.started") PlayFor(Baking, Truck().BakingMilliseconds());
    else if (event.Kind == "truck3.oven.ready") Sounds().Play(CakeReady);
    else if (event.Kind == "truck3.cream.added") Sounds().Play(Cream);
    else if (event.Kind == "truck3.chocolate.started") PlayFor(Chocolate, Truck3GameplayRules::ChocolateMilliseconds);
}

// Dishes

void Truck3GameplayBinding::DrawCake(
    const Canvas& canvas, Vec2 corner, float zoom, std::int32_t flavor, bool isCreamed, std::int32_t addon) const {
    // The layers share one corner and zoom, and the order matters: cream covers the cake, and the
    // topping lies on both.
    Art().Draw(canvas, flavor == 0 ? "maindish/main0" : "maindish/main1", corner, zoom);
    if (isCreamed) Art().Draw(canvas, "maindish/side", corner, zoom);
    // The check for -1 must come before At, which would turn it into a huge index.
    if (addon >= 0) Art().Draw(canvas, AddonsOnCake[At(addon)][At(Truck().AddonTiers[At(addon)])], corner, zoom);
}

void Truck3GameplayBinding::DrawDrink(const Canvas& canvas, Vec2 corner, float zoom, ChocolateAddons addons) const {
    // The cup comes first, since the chocolate and then the addons are laid over it at the same
    // corner.
    Art().Draw(canvas, Cups[At(Truck().CupTier())], corner, zoom);
    Art().Draw(canvas, "smalldish/cup-fill", corner, zoom);
    if (addons.Has(ChocolateAddon::Addon0)) Art().Draw(canvas, "smalldish/cup-addon0", corner, zoom);
    if (addons.Has(ChocolateAddon::Addon1)) Art().Draw(canvas, "smalldish/cup-addon1", corner, zoom);
}

void Truck3GameplayBinding::DrawOrder(const Order& bubble, std::size_t customerIndex) const {
    constexpr float CakeZoom = 0.45f, DrinkZoom = 0.55f;
    constexpr bool IsCreamed = true;
    const auto& customer = Rules().Customers()[customerIndex];
    // The names are bound by position, so they depend on the order of the fields in CakeOrder.
    const auto& [recipe, wantsDrink, drinkAddons] = Rules().OrderOf(customer);
    // Place() returns none for a delivered dish: the bubble shows a tick instead.
    if (const auto corner = bubble.Place(0, Art().Size("maindish/main0") * CakeZoom, customer.DishDelivered))
        DrawCake(bubble.Canvas, *corner, CakeZoom, recipe.Flavor, IsCreamed, recipe.Addon);
    // Without a drink in the order, place 1 of the bubble is never asked for.
    if (!wantsDrink) return;
    // The size is taken from the cup of tier 0, whatever tier DrawDrink then shows.
    if (const auto corner = bubble.Place(1, Art().Size(Cups[0]) * DrinkZoom, customer.SideDelivered))
        DrawDrink(bubble.Canvas, *corner, DrinkZoom, drinkAddons);
}

// The kitchen

void Truck3GameplayBinding::DrawEquipment(const Canvas& screen) {
    // Later pictures cover earlier ones where they overlap, so this order is also the order of
    // depth.
    DrawOvens(screen);
    DrawPans(screen);
    DrawSuppliers(screen);
    DrawBoard(screen);
    DrawChocolate(screen);
}

float Truck3GameplayBinding::OvenLight(std::int64_t bakingMilliseconds) {
    // The phase runs from 0 to just under 2 within each second, and the next line folds it into a
    // rise and a fall: 250 ms gives 0.5 and light 0.5, 500 ms gives 1 and full light, 750 ms gives
    // 1.5 and light 0.5 again. Negative times count as 0, because their remainder would be
    // negative and push the light below 0.
    const auto phase = static_cast<float>(std::max<std::int64_t>(0, bakingMilliseconds) % 1000) / 500;
    return 1 - std::abs(phase - 1);
}

void Truck3GameplayBinding::DrawOvens(const Canvas& screen) {
    static constexpr std::string_view Controls[] = {"take.0", "take.1"};
    // The cake truck has no pictures of steam: it uses those of truck 2.
    static constexpr std::string_view Steam[] = {"Truck2/gameplay/main/hotgas/hotgas0",
        "Truck2/gameplay/main/hotgas/hotgas1", "Truck2/gameplay/main/hotgas/hotgas2",
        "Truck2/gameplay/main/hotgas/hotgas3", "Truck2/gameplay/main/hotgas/hotgas4"};
    constexpr std::int64_t SteamFrameMilliseconds = 200;
    // The upper oven (0) is drawn last, in front of the steam from the lower one.
    for (std::int32_t index = Truck().OvenCount - 1; index >= 0; --index) {
        const auto& oven = Rules().Ovens()[At(index)];
        const Vec2 corner = ovens[At(index)], pan = corner + panInOven;
        const bool isReady = oven.State == CakeOvenState::Ready, isBaking = oven.State == CakeOvenState::Baking;
        Art().Draw(screen, "oven/oven-back", corner);
        if (isBaking) {
            // Baking time minus what is left: with 6000 ms of baking and EndsAt 2000 ms ahead,
            // 4000 ms have passed.
            const auto elapsed = Truck().BakingMilliseconds() - (oven.EndsAt - Now());
            // Lives only to the end of this block, so the pan and the oven's front are drawn after
            // the tint has ended.
            const Gui::TintScope glow(Presentation::PlayerColors::Opacity(OvenLight(elapsed)));
            Art().Draw(screen, "oven/oven-light", corner);
        }
        // PanIndex is -1 in an empty oven, so the pan may be looked up only while baking or ready.
        // The flavor is still read from the pan, which stays in the oven until the cake is taken.
        if (isBaking || isReady) Art().Draw(screen, PanArt(Rules().Pans()[At(oven.PanIndex)].Flavor, isReady), pan);
        // Drawn after the pan, so that the front of the oven lies over it.
        Art().Draw(screen, isBaking ? "oven/oven-close" : "oven/oven-open", corner);
        // What follows, the steam and the button, belongs to a finished cake only.
        if (!isReady) continue;
        // Five frames of 200 ms: 450 ms after EndsAt shows frame 2, and from 1000 ms on the number
        // reaches 5, which is past the last picture and ends the steam.
        const auto steamFrame = (Now() - oven.EndsAt) / SteamFrameMilliseconds;
        const bool isSteaming = steamFrame < std::ssize(Steam);  // for a second after baking
        if (isSteaming) screen.Art(Steam[steamFrame], {corner.X + steam.X, corner.Y + steam.Y, 324, 180});
        if (screen.Button(Controls[index], Art().Area("oven/oven-back", corner)))
            Press(CakeCommands::TakeCake, std::to_string(index));
    }
    // One picture for the whole group, drawn once after the loop and over all ovens.
    if (Truck().FastOven) Art().Draw(screen, "oven/oven-levelup");
}

void Truck3GameplayBinding::DrawPans(const Canvas& screen) {
    static constexpr std::string_view Controls[] = {"bake.0", "bake.1", "bake.2"};
    constexpr bool IsBaked = true;
    for (std::int32_t index = 0; index < Truck().PanCount; ++index) {
        const auto& pan = Rules().Pans()[At(index)];
        // DrawOvens has already drawn this pan inside its oven. Skipping it also leaves its place
        // on the stove without a button.
        if (pan.State == CakePanState::InOven) continue;
        const Vec2 corner = pans[At(index)];
        Art().Draw(screen, pan.State == CakePanState::Empty ? "main/pot" : PanArt(pan.Flavor, !IsBaked), corner);
        // The area is that of the empty pot for every pan, so the place to press does not change
        // with the contents. An empty pan can be pressed too; the rules decide what comes of it.
        if (screen.Button(Controls[index], Art().Area("main/pot", corner)))
            Press(CakeCommands::BakePan, std::to_string(index));
    }
}

void Truck3GameplayBinding::DrawSuppliers(const Canvas& screen) {
    static constexpr std::string_view Controls[] = {"ingredient.addon0", "ingredient.addon1", "ingredient.addon2"};
    constexpr bool Silently = true;  // filling a pan and adding cream have sounds of their own
    // The target is the number of the flavor, the same one that PanArt and DrawCake read back.
    if (DrawButton(screen, "main/main0", "ingredient.main0")) Press(CakeCommands::FillPan, "0", Silently);
    // The lock is tested first, so a locked supplier is neither drawn nor pressed. The toppings
    // below follow the same pattern.
    if (Truck().ChocolateUnlocked && DrawButton(screen, "main/main1", "ingredient.main1"))
        Press(CakeCommands::FillPan, "1", Silently);
    if (DrawButton(screen, "side", "ingredient.side")) Press(CakeCommands::Cream, {}, Silently);
    for (std::int32_t addon = 0; addon < 3; ++addon)
        if (Truck().IsAddonUnlocked(addon) &&
            DrawButton(screen, AddonsOnCounter[At(addon)][At(Truck().AddonTiers[At(addon)])], Controls[addon]))
            Press(CakeCommands::Addon, std::to_string(addon));
}

void Truck3GameplayBinding::DrawBoard(const Canvas& screen) {
    if (Rules().AssemblyPhase() == CakeAssemblyPhase::Empty) return;
    // A cake without cream is shown and can be submitted as well; whether it is accepted is up to
    // the rules.
    DrawCake(screen, board, FullSize, Rules().AssemblyFlavor(), Rules().AssemblyPhase() == CakeAssemblyPhase::Creamed,
        Rules().AssemblyAddon());
    if (ServingButton(screen, "assembly.submit")) Press(CakeCommands::Submit);
}

void Truck3GameplayBinding::DrawChocolate(const Canvas& screen) {
    // The kitchen's background already shows the top of the first slot.
    static constexpr std::string_view Tops[] = {"", "smalldish/slot-up1", "smalldish/slot-up2"};
    static constexpr std::string_view Fill[] = {
        "smalldish/fill0", "smalldish/fill1", "smalldish/fill2", "smalldish/fill3", "smalldish/fill4"};
    static constexpr std::string_view Controls[] = {"serve.0", "serve.1", "serve.2"};
    const auto tier = At(Truck().CupTier());
    // No target is sent, so the choice of a slot is left to the rules.
    if (DrawButton(screen, CupStacks[tier], "ingredient.cup")) Press(CakeCommands::FillCup);
    for (std::int32_t index = 0; index < Truck().DrinkSlotCount; ++index) {
        Art().Draw(screen, "smalldish/slot-bottom", slotBottoms[At(index)]);
        if (index > 0) Art().Draw(screen, Tops[index]);
        const auto& slot = Rules().Drinks()[At(index)];
        const Vec2 corner = cups[At(index)];
        if (slot.State == ChocolateSlotState::Filling) {
            // Time already spent filling: with EndsAt 1800 ms ahead, 3200 ms have passed and
            // picture 3 is shown. The clamp keeps the index within the five pictures, for instance
            // when 5000 ms have passed but the slot still counts as filling.
            const auto filled = Truck3GameplayRules::ChocolateMilliseconds - (slot.EndsAt - Now());
            Art().Draw(screen, Cups[tier], corner);
            Art().Draw(screen, Fill[std::clamp<std::int64_t>(filled / 1000, 0, 4)], corner);
        } else if (slot.State == ChocolateSlotState::Ready) {
            DrawDrink(screen, corner, FullSize, slot.Addons);
            // Only a full cup has a button, so a filling one cannot be served.
            if (screen.Button(Controls[index], Art().Area(Cups[tier], corner)))
                Press(CakeCommands::ServeDrink, std::to_string(index));
        }
    }
    // The target names an addon and no cup, so the rules choose which drink gets it.
    if (Truck().DrinkAddons.Has(ChocolateAddon::Addon0) &&
        DrawButton(screen, "smalldish/smalldish-addon0", "ingredient.drink-addon0"))
        Press(CakeCommands::DrinkAddon, "0");
    if (Truck().DrinkAddons.Has(ChocolateAddon::Addon1) &&
        DrawButton(screen, "smalldish/smalldish-addon1", "ingredient.drink-addon1"))
        Press(CakeCommands::DrinkAddon, "1");
}

}  // namespace Pelmora::Truck3::Engine
