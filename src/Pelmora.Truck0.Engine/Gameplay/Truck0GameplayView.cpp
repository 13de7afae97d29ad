#include "Pelmora.Truck0.Engine/Gameplay/Truck0GameplayView.h"

#include <algorithm>

#include "Pelmora.Truck0.Engine/Gameplay/Truck0DishView.h"
#include "Pelmora.Truck0.Engine/Gameplay/Truck0TutorialHandView.h"

namespace Pelmora::Truck0::Engine {

using namespace Presentation;
using Application::Truck0GameplayController;
using Core::Domain::CustomerArrivalTimeline;
using Domain::BaseRamenCustomerState;
using Domain::BaseRamenDemandState;

namespace {

constexpr float OrderZoom = 0.55f;
constexpr Vec2 CupSize{138, 178};

struct Decoration {
    std::string_view ItemId, Art;
    Rect Area;
};
constexpr Decoration Curtain{"d0", "Truck0/gameplay/deco/t0-d0", {833, 332, 2175, 357}};  // behind the truck
constexpr Decoration Decorations[] = {{"d1", "Truck0/gameplay/deco/t0-d1", {0, 258, 445, 1032}},
    {"d2", "Truck0/gameplay/deco/t0-d2", {516, 310, 242, 268}},
    {"d3", "Truck0/gameplay/deco/t0-d3", {3037, 346, 191, 129}},
    {"d4", "Truck0/gameplay/deco/t0-d4", {394, 608, 350, 266}},
    {"d5", "Truck0/gameplay/deco/t0-d5", {3278, 2, 497, 520}},
    {"d6", "Truck0/gameplay/deco/t0-d6", {3067, 545, 265, 457}},
    {"d7", "Truck0/gameplay/deco/t0-d7", {3380, 602, 460, 414}},
    {"d9", "Truck0/gameplay/deco/t0-d9", {339, 936, 153, 429}},
    {"d10", "Truck0/gameplay/deco/t0-d10", {0, 1300, 3840, 871}},
    {"d8", "Truck0/gameplay/deco/t0-d8", {3264, 969, 376, 804}}};

GameplayCustomerMood MoodOf(const Domain::BaseRamenCustomer& customer) {
    if (customer.DemandRemoved()) return GameplayCustomerMood::Failed;
    if (customer.DemandCompleted()) return GameplayCustomerMood::Served;
    return customer.State == BaseRamenCustomerState::Waiting ? GameplayCustomerMood::Waiting
                                                             : GameplayCustomerMood::WalkingIn;
}

// How much of a customer's patience is left, 1 at first.
float PatienceLeft(const Domain::BaseRamenCustomer& customer, std::int64_t now) {
    const auto left = customer.ActivatedAtMs + customer.PatienceMilliseconds - now;
    return std::clamp(static_cast<float>(left) / customer.PatienceMilliseconds, 0.f, 1.f);
}

// One of the things that a customer has ordered.
void DrawDemand(const TruckCustomerLine::Order& order, int place, const Domain::BaseRamenDemand& demand,
    const Application::Truck0ShopGameplayLoadout& truck) {
    const auto& [canvas, bubble] = order;
    if (demand.State == BaseRamenDemandState::Delivered) {
        GameplayCustomerView::DrawTick(canvas, bubble.Item(place, {}, true));
    } else if (demand.ItemId() == Domain::Truck0ItemIds::Tea) {
        const bool isFine = truck.TeaSetTier > 0;
        canvas.Art(isFine ? "Truck0/gameplay/smalldish/cup1-1" : "Truck0/gameplay/smalldish/cup0-1",
            bubble.Item(place, CupSize * OrderZoom), OrderZoom);
    } else {
        static const auto basic = Domain::Truck0RamenRecipeFixture::CreateBasic();
        const auto& recipe = demand.Recipe() ? *demand.Recipe() : basic;
        Truck0DishView::Draw(canvas, bubble.Item(place, Truck0DishView::Size * OrderZoom), OrderZoom,
            {recipe.BowlId, true, true, recipe.SideId, recipe.AddonIds}, truck);
    }
}

// What the hand shows next. A bowl that was thrown away must come back before anything goes into it.
Domain::Truck0TutorialStep StepToShow(const Truck0GameplayController& run) {
    using enum Domain::Truck0TutorialStep;
    const auto step = run.TutorialStep();
    const bool needsBowl = step == AddBroth || step == WaitForNoodles || step == CollectNoodles;
    return needsBowl && !run.Rules().Plate().HasBowl() ? PlaceBowl : step;
}

}  // namespace

void Truck0GameplayView::Draw(
    const Canvas& screen, const Truck0GameplayController& run, const Core::Domain::TravelRunContext* travel) {
    const auto& truck = run.Truck();
    const auto decorate = [&](const Decoration& item) {
        if (truck.IsDecorationOwned(item.ItemId)) screen.Art(item.Art, item.Area);
    };
    if (Gui::IsRepaint()) {
        UpdateCustomers(run);
        line.DrawBodies(screen, travel);
        decorate(Curtain);
        DrawOrders(screen, run);
        screen.Art("Truck0/gameplay/truck0-bg", {0, 0, 3840, 2560});
        for (const auto& item : Decorations) decorate(item);
    }
    kitchen.Draw(screen, run);
    if (run.Status() == Core::Domain::RunStatus::Running)
        Truck0TutorialHandView::Draw(screen, StepToShow(run), run.NowMilliseconds());
}

void Truck0GameplayView::UpdateCustomers(const Truck0GameplayController& run) {
    customers.clear();
    for (const auto& customer : run.Rules().Customers()) {
        const auto mood = MoodOf(customer);
        const float x = mood == GameplayCustomerMood::WalkingIn && customer.ArrivalTimeline
            ? customer.ArrivalTimeline->XAt(run.NowMilliseconds())
            : CustomerArrivalTimeline::TargetX(std::max(0, customer.PositionIndex));
        // Its place has been kept since it reacted.
        customers.push_back({{customer.ArrivalSequence, mood, x},
            customer.QueueSpaceAvailableAtMs - CustomerArrivalTimeline::PlaceKeptMilliseconds});
    }
    line.Update(run.NowMilliseconds(), customers);
}

void Truck0GameplayView::DrawOrders(const Canvas& screen, const Truck0GameplayController& run) {
    const auto& truck = run.Truck();
    for (const auto& customer : run.Rules().Customers()) {
        if (customer.State != BaseRamenCustomerState::Waiting || !customer.HasActiveDemand()) continue;
        const auto count = static_cast<int>(customer.Demands.size());
        const auto order =
            line.DrawOrder(screen, customer.ArrivalSequence, count, PatienceLeft(customer, run.NowMilliseconds()));
        for (int place = 0; place < count; ++place) DrawDemand(order, place, customer.Demands[place], truck);
    }
}

}  // namespace Pelmora::Truck0::Engine
