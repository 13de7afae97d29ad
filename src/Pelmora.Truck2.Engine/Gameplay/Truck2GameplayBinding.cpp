/*
 * Draws the kitchen of the burger truck and turns presses on it into commands. The drawing
 * functions read the state of the run through Rules() and Truck(), and check their buttons in the
 * same pass. The screen keeps no cooking state of its own: a press sends a command, with the
 * number of a slot or tray where one is needed, and the next pass draws whatever the rules then
 * report. Events of the run are used here for sounds only.
 */
#include "Pelmora.Truck2.Engine/Gameplay/Truck2GameplayBinding.h"

#include <algorithm>

#include "Pelmora.Truck2.Domain/Gameplay/BurgerCommands.h"
#include "Pelmora.Truck2.Engine/Truck2Description.h"

namespace Pelmora::Truck2::Engine {

using namespace Domain;
using Presentation::TruckArtwork;
namespace Gui = Presentation::Gui;

namespace {

constexpr std::int64_t FrameMilliseconds = 200;  // how long each picture of an animation is shown

std::vector<std::vector<Platform::Vec2>> FriesRows(const TruckArtwork& art) {
    std::vector<std::vector<Platform::Vec2>> rows;
    // Before each push, rows.size() is the number of shelves already read, so the first shelf is
    // asked for 1 position, the second for 2 and the third for 3.
    for (const auto& shelf : art.List("friesByCapacity", 3))
        rows.push_back(TruckArtwork::Places(shelf, "origins", rows.size() + 1));
    return rows;
}

}  // namespace

// The base class is constructed first, so Art() can be used for the members. The artwork gives the
// position of the bottom bun on the board, but the dish is drawn from its top left corner;
// subtracting BottomBun converts one into the other.
Truck2GameplayBinding::Truck2GameplayBinding(
    Presentation::TruckScreenHooks hooks, Presentation::IPelmoraSfxPlayer& player)
    : KitchenScreen(Truck2Description(), std::move(hooks), player), dish(Art()), grill(Art().Places("grill", 4)),
      steam(Art().Place("steamOffset")), board(Art().Place("assemblyBottom") - Truck2DishView::BottomBun),
      friesRows(FriesRows(Art())) {}

// With an empty board there is nothing to throw away, so the press makes a sound but sends no
// command.
void Truck2GameplayBinding::Discard() {
    if (Rules().AssemblyPhase() != BurgerAssemblyPhase::Empty) Press(BurgerCommands::Discard);
    else Sounds().Play(Presentation::PelmoraSfxCue::TapGame);
}

// Each cooking sound gets the duration of its step. The time for fries comes from the loadout,
// whereas patties and cheese have fixed times. Both ways in which frying can end ring the same
// bell.
void Truck2GameplayBinding::OnKitchenEvent(const Core::Domain::RunEvent& event) {
    if (event.Kind == "truck2.patty.started") PlayFor(Sizzle, Truck2GameplayRules::PattyMilliseconds);
    else if (event.Kind == "truck2.cheese.started") PlayFor(Melt, Truck2GameplayRules::CheeseMilliseconds);
    else if (event.Kind == "truck2.fries.started") PlayFor(Frying, Truck().FryMilliseconds());
    else if (event.Kind == "truck2.fries.ready" || event.Kind == "truck2.fries.overflow")
        Sounds().Play(Presentation::PelmoraSfxCue::Ding);
}

// Place 0 in the bubble belongs to the burger and place 1 to the fries. The burger is drawn
// without a phase, so it appears closed, and at this zoom it takes up about 164 by 171.
void Truck2GameplayBinding::DrawOrder(const Order& bubble, std::size_t customerIndex) const {
    constexpr float Zoom = 0.55f;
    const auto& customer = Rules().Customers()[customerIndex];
    // Place() returns none for a delivered dish: the bubble shows a tick instead.
    if (const auto corner = bubble.Place(0, Truck2DishView::Size * Zoom, customer.DishDelivered))
        dish.Draw(bubble.Canvas, *corner, Zoom, Rules().RecipeOf(customer), Truck().UpgradedBun);
    // Without this return, customers who ordered only a burger would also get a place for fries.
    if (!customer.WantsSide) return;
    if (const auto corner = bubble.Place(1, Art().Size(FriesArt()) * Zoom, customer.SideDelivered))
        Art().Draw(bubble.Canvas, FriesArt(), *corner, Zoom);
}

// The kitchen

void Truck2GameplayBinding::DrawEquipment(const Canvas& screen) {
    DrawSuppliers(screen);
    DrawGrill(screen);
    DrawBuns(screen);
    DrawBoard(screen);
    DrawFries(screen);
}

void Truck2GameplayBinding::DrawSuppliers(const Canvas& screen) {
    struct Supplier {
        BurgerAddon Addon;
        std::array<std::string_view, 2> Art;  // by tier
        std::string_view Control, TierId;
        const char* Command;
    };
    using enum BurgerAddon;
    static constexpr Supplier Toppings[] = {
        {Cheese, {"addon0-0", "addon0-1"}, "ingredient.addon0", "addon-tier.Cheese", BurgerCommands::Cheese},
        {Lettuce, {"addon1-0", "addon1-1"}, "ingredient.addon1", "addon-tier.Lettuce", BurgerCommands::Lettuce},
        {Tomato, {"addon2-0", "addon2-1"}, "ingredient.addon2", "addon-tier.Tomato", BurgerCommands::Tomato}};
    Art().Draw(screen, "addon-shelf");
    if (DrawButton(screen, "main", "ingredient.main")) Press(BurgerCommands::Cook);
    for (const auto& [addon, art, control, tierId, command] : Toppings) {
        // A topping that the truck does not have yet gets neither a picture nor a button.
        if (!Truck().AvailableAddons.Has(addon)) continue;
        const auto tier = Truck().AddonTiers.Of(addon);
        // The tier is the index of the picture, so it has to be 0 or 1.
        const auto picture = art[static_cast<std::size_t>(tier)];
        // Draws nothing: lets tests check the tier.
        screen.State(tierId, Art().Area(picture), {}, static_cast<float>(tier));
        if (DrawButton(screen, picture, control)) Press(command);
    }
}

void Truck2GameplayBinding::DrawGrill(const Canvas& screen) {
    static constexpr std::string_view Controls[] = {"grill.0", "grill.1", "grill.2", "grill.3"};
    for (std::size_t slot = 0; slot < grill.size(); ++slot) {
        // The picture is needed only for a repaint, but the button below is called on every pass.
        if (Gui::IsRepaint()) DrawPatty(screen, slot);
        // The area of the unlocked slot is used in every state, so it does not change with the
        // picture. The state is not checked here: a press on a locked or empty slot is sent as
        // well, and judging it is left to the rules.
        if (screen.Button(Controls[slot], Art().Area("main/main-unlocked", grill[slot])))
            Press(BurgerCommands::Take, std::to_string(slot));
    }
}

void Truck2GameplayBinding::DrawPatty(const Canvas& screen, std::size_t slot) const {
    const auto draw = [&](std::string_view name) { Art().Draw(screen, name, grill[slot]); };
    // Has a meaning only while something cooks or melts; the other states ignore it.
    const auto remaining = Rules().PattyEnds()[slot] - Now();
    switch (Rules().Patties()[slot]) {
        case PattyState::Locked: return draw("main/main-locked");
        case PattyState::Empty: return draw("main/main-unlocked");
        case PattyState::Cooking: {
            // Two pictures alternate. With 4500 ms remaining, 1500 ms have passed, which gives
            // frame 7: odd, so main-cook1.
            const auto frame = (Truck2GameplayRules::PattyMilliseconds - remaining) / FrameMilliseconds;
            return draw(frame % 2 ? "main/main-cook1" : "main/main-cook0");
        }
        case PattyState::Cooked: return draw("main/main-cooked");
        case PattyState::MeltingCheese: {
            static constexpr std::string_view Steam[] = {"main/hotgas/hotgas0", "main/hotgas/hotgas1",
                "main/hotgas/hotgas2", "main/hotgas/hotgas3", "main/hotgas/hotgas4"};
            draw("main/main-cooked");
            draw("main/main-addon0");
            // The 1000 ms of melting divide into five frames, 0 to 4. With 350 ms remaining, 650 /
            // 200 gives frame 3. At 0 ms remaining the result would be 5, past the end of the
            // array, so the frame is clamped.
            const auto frame = (Truck2GameplayRules::CheeseMilliseconds - remaining) / FrameMilliseconds;
            return Art().Draw(
                screen, Steam[std::clamp<std::int64_t>(frame, 0, std::size(Steam) - 1)], grill[slot] + steam);
        }
        case PattyState::CheeseReady: draw("main/main-cooked"); return draw("main/main-addon0-cooked");
    }
}

void Truck2GameplayBinding::DrawBuns(const Canvas& screen) {
    struct Tray {
        std::string_view Plate, Bottom, Top, Control;
    };
    // Not static, unlike the other tables, because the top of the classic bun depends on the
    // loadout of the current run.
    const Tray trays[] = {
        {"bowl/plate0", "bowl/bowl0-bottom", Truck().UpgradedBun ? "bowl/bowl0-top1" : "bowl/bowl0-top0", "bun.0"},
        {"bowl/plate1", "bowl/bowl1-bottom", "bowl/bowl1-top", "bun.1"}};
    for (std::size_t bun = 0; bun < std::size(trays); ++bun) {
        if (bun == 1 && !Truck().PotatoBunUnlocked) continue;
        const auto& [plate, bottom, top, control] = trays[bun];
        const auto state = Rules().Trays()[bun];
        Art().Draw(screen, plate);
        // A full tray shows both halves, TopOnly just the top, and a tray that is being refilled
        // only its plate. The plate is also the button, so its area stays the same in all three
        // states.
        if (state == BunTrayState::Full) Art().Draw(screen, bottom);
        if (state != BunTrayState::Replenishing) Art().Draw(screen, top);
        if (screen.Button(control, Art().Area(plate))) Press(BurgerCommands::Bun, std::to_string(bun));
    }
}

void Truck2GameplayBinding::DrawBoard(const Canvas& screen) {
    const auto phase = Rules().AssemblyPhase();
    // The bun is -1 while the board is empty, and the dish would draw that as a potato bun, since
    // it treats every bun other than 0 as one.
    if (phase == BurgerAssemblyPhase::Empty) return;
    dish.Draw(screen, board, 1, {Rules().AssemblyBun(), Rules().AssemblyAddons()}, Truck().UpgradedBun, phase);
    if (ServingButton(screen, "assembly.submit")) Press(BurgerCommands::Submit);
}

void Truck2GameplayBinding::DrawFries(const Canvas& screen) {
    // Time since frying began, used only while the fryer is on. If 700 ms have passed, 700 / 200
    // gives 3, an odd number, so the second picture is shown.
    const auto fryingTime = Truck().FryMilliseconds() - (Rules().FryerEnds() - Now());
    const auto fryingArt = fryingTime / FrameMilliseconds % 2 == 0 ? "smalldish/fryer1-1" : "smalldish/fryer1-2";
    Art().Draw(screen, Rules().Fryer() == FryerState::Idle ? "smalldish/fryer0" : fryingArt);
    if (Truck().FastFryer) Art().Draw(screen, "smalldish/upgrade-cover");
    if (screen.Button("fryer.start", Art().Area("smalldish/fryer0"))) Press(BurgerCommands::Fry);

    static constexpr std::string_view Shelves[] = {"smalldish/shelf0", "smalldish/shelf1", "smalldish/shelf2"};
    static constexpr std::string_view Controls[] = {"fries.serve.0", "fries.serve.1", "fries.serve.2"};
    const auto tier = static_cast<std::size_t>(Truck().ShelfTier);
    Art().Draw(screen, Shelves[tier]);
    // The shelf of tier 0 has 1 position and that of tier 2 has 3, so the inventory must not
    // exceed the tier plus 1. The rules keep only a count of portions: every button sends the same
    // command without a number, and with one portion fewer it is the last position that becomes
    // empty.
    for (std::size_t portion = 0; portion < static_cast<std::size_t>(Rules().FriesInventory()); ++portion) {
        const auto corner = friesRows[tier][portion];
        Art().Draw(screen, FriesArt(), corner);
        if (screen.Button(Controls[portion], Art().Area(FriesArt(), corner))) Press(BurgerCommands::ServeFries);
    }
}

}  // namespace Pelmora::Truck2::Engine
