#include "Pelmora.Truck0.Engine/Gameplay/Truck0GameplayBinding.h"

#include <algorithm>

#include "Pelmora.Truck0.Domain/Gameplay/Truck0Ids.h"
#include "Pelmora.Truck0.Engine/Gameplay/Truck0DishView.h"
#include "Pelmora.Truck0.Engine/Gameplay/Truck0SteamView.h"
#include "Pelmora.Truck0.Engine/Gameplay/Truck0TutorialHandView.h"
#include "Pelmora.Truck0.Engine/Truck0Description.h"

namespace Pelmora::Truck0::Engine {

using namespace Domain;
using namespace Domain::Truck0CommandKinds;
using Platform::Rect;
using Platform::Vec2;
using Presentation::GameplayCustomerMood;

namespace {

// A side or an add-on that the player can put into a ramen.
struct Ingredient {
    std::string_view Control;
    const char *Command, *ItemId;
    std::string_view Art, LockedArt;  // LockedArt: empty if the item is hidden until unlocked
};
constexpr Ingredient Ingredients[] = {{"ingredient.side0", AddSide, "side0", "side/side0", ""},
    {"ingredient.side2", AddSide, "side2", "side/side2", ""}, {"ingredient.side1", AddSide, "side1", "side/side1", ""},
    {"ingredient.addon0", AddAddon, "addon0", "addon/addon0", ""},
    {"ingredient.addon1", AddAddon, "addon1", "addon/addon1", "addon/addon1-locked"},
    {"ingredient.addon2", AddAddon, "addon2", "addon/addon2", "addon/addon2-locked"},
    {"ingredient.addon3", AddAddon, "addon3", "addon/addon3", "addon/addon3-locked"}};

struct BowlStack {
    std::string_view Control;
    const char* BowlId;
    std::string_view Art[3];  // by upgrade tier
};
constexpr BowlStack BowlStacks[] = {{"bowl.bowl0", "bowl0", {"bowl/bowl0-0", "bowl/bowl0-1", "bowl/bowl0-2"}},
    {"bowl.bowl1", "bowl1", {"bowl/bowl1-0", "bowl/bowl1-1", "bowl/bowl1-2"}}};

struct TeaSet {
    std::string_view Pot, PouringPot, EmptyCup, FullCup;
};
constexpr TeaSet TeaSets[] = {{"smalldish/pot0", "smalldish/pot0-pour", "smalldish/cup0-0", "smalldish/cup0-1"},
    {"smalldish/pot1", "smalldish/pot1-pour", "smalldish/cup1-0", "smalldish/cup1-1"}};

const TeaSet& TeaSetOf(const Application::Truck0ShopGameplayLoadout& truck) {
    return TeaSets[truck.TeaSetTier > 0];
}

bool IsUnlocked(const Truck0RecipeLoadoutFixture& recipes, std::string_view itemId) {
    return recipes.IsSideUnlocked(itemId) || recipes.IsAddonUnlocked(itemId);
}

std::string_view PotArt(NoodleStationState state, std::int64_t cookingMilliseconds) {
    constexpr std::int64_t FrameMilliseconds = 200;
    switch (state) {
        case NoodleStationState::Locked: return "main0/pot-unlocked";  // a lid until the player buys this pot
        case NoodleStationState::Empty: return "main0/pot0";
        case NoodleStationState::Ready: return "main0/pot2";
        case NoodleStationState::Cooking: break;
    }
    return cookingMilliseconds / FrameMilliseconds % 2 ? "main0/pot1-1" : "main0/pot1-0";
}

// The area that accepts presses: the pot itself and, when the noodles are ready, the strainer above it.
struct PotShape {
    const Presentation::Canvas& Screen;
    Vec2 Corner;
    bool IsReady;

    bool operator()(Vec2 pixel) const {
        const auto point = Screen.Unmap({pixel.X, pixel.Y, 0, 0}).Position() - Corner;
        return point.Y > 170 || (IsReady && point.Y > 50 && point.X > 70 && point.X < 290);
    }
};

// Returns the area enlarged on all four sides, or reduced if `by` is negative.
Rect Expanded(const Rect& area, float by) {
    return {area.X - by, area.Y - by, area.Width + 2 * by, area.Height + 2 * by};
}

GameplayCustomerMood MoodOf(const BaseRamenCustomer& customer) {
    if (customer.DemandRemoved()) return GameplayCustomerMood::Failed;
    if (customer.DemandCompleted()) return GameplayCustomerMood::Served;
    return customer.State == BaseRamenCustomerState::Waiting ? GameplayCustomerMood::Waiting
                                                             : GameplayCustomerMood::WalkingIn;
}

}  // namespace

Truck0GameplayBinding::Truck0GameplayBinding(
    Presentation::TruckScreenHooks hooks, Presentation::IPelmoraSfxPlayer& player)
    : KitchenScreen(Truck0Description(), std::move(hooks), player, Truck0TargetIds::TipJar), kitchenSounds(player),
      pots(Art().Places("pots", 4)), cups(Art().Places("cups", 3)), bowl(Art().Place("assembly")),
      pouringOffset(Art().Place("pouringOffset")) {}

void Truck0GameplayBinding::Do(const char* command, const char* target) {
    const auto& tea = Rules().Fixture().Tea();
    // Calculated before Send(), because the command changes the cups.
    const auto pouring =
        Truck0SoundEffectCoordinator::TeaBatchMilliseconds(Rules().TeaCups(), tea ? tea->PerCupPourMilliseconds : 0);
    if (Send(command, target)) kitchenSounds.OnCommand(command, pouring);
}

void Truck0GameplayBinding::Discard() {
    Do(DiscardPlate, Truck0TargetIds::Plate);
}

// Customers

void Truck0GameplayBinding::ListCustomers(Customers& list) const {
    using Core::Domain::CustomerArrivalTimeline;
    for (const auto& it : Rules().Customers()) {
        const auto mood = MoodOf(it);
        // For customers who were served or gave up, x has no effect, because they stand still. So their position, which
        // may be -1, can count as 0.
        const float x = mood == GameplayCustomerMood::WalkingIn && it.ArrivalTimeline
            ? it.ArrivalTimeline->XAt(Now())
            : CustomerArrivalTimeline::TargetX(std::max(0, it.PositionIndex));
        // When the customer was served or gave up; meaningless before that.
        const auto reactedAt = it.QueueSpaceAvailableAtMs - CustomerArrivalTimeline::PlaceKeptMilliseconds;
        list.push_back({{it.ArrivalSequence, mood, x}, reactedAt,
            PatienceLeft(it.ActivatedAtMs, it.PatienceMilliseconds), static_cast<int>(it.Demands.size())});
    }
}

void Truck0GameplayBinding::DrawOrder(const Order& bubble, std::size_t customerIndex) const {
    constexpr float Zoom = 0.55f;
    static const auto basic = Truck0RamenRecipeFixture::CreateBasic();
    const auto cup = TeaSetOf(Truck()).FullCup;
    for (const auto& demand : Rules().Customers()[customerIndex].Demands) {
        const bool isTea = demand.ItemId() == Truck0ItemIds::Tea;
        const auto size = Art().Size(isTea ? cup : "maindish/bowl0-0");
        const bool isDelivered = demand.State == BaseRamenDemandState::Delivered;
        const auto corner = bubble.Place(demand.DemandSequence() - 1, size * Zoom, isDelivered);
        if (!corner) continue;  // the dish is delivered: Place() has drawn a tick instead
        const auto& recipe = demand.Recipe() ? *demand.Recipe() : basic;
        if (isTea) Art().Draw(bubble.Canvas, cup, *corner, Zoom);
        else
            Truck0DishView::Draw(bubble.Canvas, Art(), *corner, Zoom,
                {.BowlId = recipe.BowlId, .SideId = recipe.SideId, .AddonIds = recipe.AddonIds}, Truck());
    }
}

// The kitchen

// Draws pictures from back to front. If two controls overlap, the one added first gets the press. So the controls of
// the tea come before those of the bowls, which stand behind the tea pot.
void Truck0GameplayBinding::DrawEquipment(const Canvas& screen) {
    DrawNoodles(screen);
    DrawIngredients(screen);
    DrawPlate(screen);
    DrawTea(screen);

    TouchNoodles(screen);
    TouchTea(screen);
    TouchIngredients(screen);  // also handles presses on the bowls and the plate
    if (Run().Status() == Core::Domain::RunStatus::Running)
        if (const auto target = HandTarget()) Truck0TutorialHandView::Draw(screen, *target, Now());
}

std::optional<Vec2> Truck0GameplayBinding::HandTarget() const {
    using enum Truck0TutorialStep;
    auto step = Game().TutorialStep();
    // If the player has thrown the bowl away, the tutorial's hand first points to a new bowl.
    const bool needsBowl = step == AddBroth || step == WaitForNoodles || step == CollectNoodles;
    if (needsBowl && !Rules().Plate().HasBowl()) step = PlaceBowl;
    const auto pot = Art().Area("main0/pot0", pots[0]).Center();
    switch (step) {
        case StartNoodles: return pot + Vec2{0, 100};  // the front of the pot, below the strainer
        case CollectNoodles: return pot;
        case PlaceBowl: return Art().Area("bowl/bowl0-0").Center();
        case AddBroth: return Art().Area("main1").Center();
        case ServePlate: return Art().Area("assemble-plate").Center();
        case PourTea: return Art().Area("smalldish/pot0").Center();
        default: return std::nullopt;
    }
}

void Truck0GameplayBinding::DrawNoodles(const Canvas& screen) {
    const auto& states = Rules().NoodleStations();
    for (std::size_t pot = 0; pot < states.size(); ++pot) {
        if (states[pot] != NoodleStationState::Cooking) cookingSince[pot] = -1;
        else if (cookingSince[pot] < 0) cookingSince[pot] = Now();
        Art().Draw(screen, PotArt(states[pot], Now() - cookingSince[pot]), pots[pot]);
    }
    // The steam of a pot is in front of all pots.
    for (std::size_t pot = 0; pot < states.size(); ++pot)
        if (cookingSince[pot] >= 0)
            Truck0SteamView::Draw(
                screen, Art(), {static_cast<int>(pot), Art().Area("main0/pot0", pots[pot]), Now() - cookingSince[pot]});
}

void Truck0GameplayBinding::TouchNoodles(const Canvas& screen) {
    struct Station {
        std::size_t Pot;
        std::string_view Control;
        const char* Id;
    };
    // The pots overlap, and a press goes to the first button under it. So the pots in front come first.
    static constexpr Station FrontRowFirst[] = {{2, "noodle.station-2", "station-2"},
        {3, "noodle.station-3", "station-3"}, {0, "noodle.station-0", "station-0"},
        {1, "noodle.station-1", "station-1"}};
    for (const auto& [pot, control, id] : FrontRowFirst) {
        const auto state = Rules().NoodleStations()[pot];
        if (state == NoodleStationState::Locked) continue;
        constexpr bool IsEnabled = true;
        const PotShape shape{screen, pots[pot], state == NoodleStationState::Ready};
        if (screen.Button(control, Art().Area("main0/pot0", pots[pot]), IsEnabled, std::cref(shape)))
            Do(shape.IsReady ? TakeNoodles : StartNoodles, id);
    }
}

void Truck0GameplayBinding::DrawIngredients(const Canvas& screen) const {
    Art().Draw(screen, "addon/addon-shelf");
    Art().Draw(screen, "main1");
    const auto& recipes = *Truck().RecipeLoadout;
    for (const auto& ingredient : Ingredients) {
        if (IsUnlocked(recipes, ingredient.ItemId)) Art().Draw(screen, ingredient.Art);
        else if (!ingredient.LockedArt.empty()) Art().Draw(screen, ingredient.LockedArt);
    }
    for (const auto& stack : BowlStacks)
        if (recipes.IsBowlUnlocked(stack.BowlId))
            Art().Draw(screen, stack.Art[Truck0DishView::BowlTier(Truck(), stack.BowlId)]);
}

void Truck0GameplayBinding::TouchIngredients(const Canvas& screen) {
    const auto touch = [&](std::string_view control, std::string_view picture, float enlargedBy) {
        return screen.Button(control, Expanded(Art().Area(picture), enlargedBy));
    };
    const auto& recipes = *Truck().RecipeLoadout;
    for (const auto& ingredient : Ingredients)
        if (IsUnlocked(recipes, ingredient.ItemId) && touch(ingredient.Control, ingredient.Art, -16))
            Do(ingredient.Command, ingredient.ItemId);
    if (touch("broth", "main1", 10)) Do(AddBroth, Truck0TargetIds::Plate);
    for (const auto& stack : BowlStacks)
        if (recipes.IsBowlUnlocked(stack.BowlId) && touch(stack.Control, stack.Art[0], 12)) Do(PlaceBowl, stack.BowlId);
    if (ServingButton(screen, "assembly.plate")) {
        // In the tutorial, a ramen that no customer has ordered stays on the plate. In other runs, it is thrown away.
        const bool isGuided = Game().TutorialStep() != Truck0TutorialStep::Disabled;
        if (isGuided && !Rules().CanServePlate()) Sounds().Play(Presentation::PelmoraSfxCue::TapForbid);
        else Do(SubmitPlate, Truck0TargetIds::Plate);
    }
}

void Truck0GameplayBinding::DrawPlate(const Canvas& screen) const {
    Art().Draw(screen, "assemble-plate");
    const auto& plate = Rules().Plate();
    if (plate.HasBowl())
        Truck0DishView::Draw(screen, Art(), bowl, 1,
            {plate.BowlId, plate.HasNoodles, plate.HasBroth, plate.SideId, plate.AddonIds}, Truck());
}

void Truck0GameplayBinding::DrawTea(const Canvas& screen) const {
    const auto& set = TeaSetOf(Truck());
    const auto& states = Rules().TeaCups();
    const auto pouring = std::ranges::find(states, TeaCupState::Pouring);

    Art().Draw(screen, "smalldish/teaplate");
    if (pouring == states.end()) Art().Draw(screen, set.Pot);
    if (Truck().IsDecorationOwned("d11")) Art().Draw(screen, "deco/t0-d11");  // between the pot and the cups
    for (std::size_t cup = 0; cup < states.size(); ++cup)
        if (states[cup] != TeaCupState::Locked && states[cup] != TeaCupState::Recovering)
            Art().Draw(screen, states[cup] == TeaCupState::Empty ? set.EmptyCup : set.FullCup, cups[cup]);
    if (pouring != states.end()) Art().Draw(screen, set.PouringPot, cups[pouring - states.begin()] + pouringOffset);
}

void Truck0GameplayBinding::TouchTea(const Canvas& screen) {
    static constexpr std::pair<std::string_view, const char*> Cups[] = {
        {"tea.cup-0", "tea-cup-0"}, {"tea.cup-1", "tea-cup-1"}, {"tea.cup-2", "tea-cup-2"}};
    const auto states = Rules().TeaCups();
    const auto touchCups = [&](std::initializer_list<TeaCupState> wanted) {
        for (std::size_t cup = 0; cup < states.size(); ++cup)
            if (std::ranges::find(wanted, states[cup]) != wanted.end() &&
                screen.Button(Cups[cup].first, Art().Area("smalldish/cup0-0", cups[cup])))
                Do(SubmitTea, Cups[cup].second);
    };
    // Where a cup overlaps the tea pot, a press serves the cup if it is full. Otherwise, the press starts the tea.
    touchCups({TeaCupState::Full});
    const auto& pot = Art().Area("smalldish/pot0");
    const Rect potWithoutBowl{pot.X + 54, pot.Y + 14, 372, 305};  // without the corner that a bowl covers
    if (screen.Button("tea.machine", potWithoutBowl)) Do(StartTeaBatch, Truck0TargetIds::TeaMachine);
    touchCups({TeaCupState::Empty, TeaCupState::Pouring});
}

}  // namespace Pelmora::Truck0::Engine
