/*
 * Draws a truck whose rules are QueuedKitchenRules, reading the customers straight from those
 * rules. ShowRun() must come first, because it sets the run that the clock, the customers and the
 * tips are read from. On a repaint, DrawKitchen() paints customers and orders, then the truck's
 * background and the decorations bought. Equipment and tip jar follow on top and also handle
 * input.
 */
#include "Pelmora.Presentation/Truck/QueuedKitchenScreen.h"

#include <algorithm>

#include "Pelmora.Presentation/Gameplay/GameplayTipJarView.h"

namespace Pelmora::Presentation {

using namespace Core::Domain;

namespace {

constexpr Vec2 TipJarPlace{545, 920};

}  // namespace

// The initializers build on `truckId` and `art`, so these two must stay declared first. substr(5)
// keeps what follows the first five characters of the id: "truck2" gives "deco/t2-". A truck
// without its own "tipjar-cover" borrows the picture of Truck0.
QueuedKitchenScreen::QueuedKitchenScreen(
    const TruckDescription& truck, TruckScreenHooks hooks, IPelmoraSfxPlayer& player, OrderPart dish, OrderPart side)
    : TruckGameplayScreen(truck, std::move(hooks), player), truckId(truck.Id()), art(truck.Pictures),
      scene(truckId + "-bg"), decoration("deco/t" + truckId.substr(5) + "-"),
      tipJarCover(art.Find("tipjar-cover") ? art.Require("tipjar-cover").Path : "Truck0/gameplay/tipjar/tipjar-cover"),
      dishPart(dish), sidePart(side) {}

const QueuedKitchenRules& QueuedKitchenScreen::Kitchen() const {
    // The cast is unchecked: a derived screen may only be used with a run whose rules are
    // QueuedKitchenRules.
    return static_cast<const QueuedKitchenRules&>(run->Rules());
}

void QueuedKitchenScreen::ShowRun(const TruckRun& next, const std::vector<std::string>& purchasedItemIds) {
    // Just the address is kept, so the run must outlive its use by this screen.
    run = &next;
    line = {};
    tipsTakenAt = tipsRemindedAt = -1;
    decorations.clear();
    // Counts d0, d1, d2 and so on until the artwork has no such picture. The numbers must
    // therefore have no gap: with d0, d1 and d3, the search ends at d2 and d3 is not found.
    for (int number = 0; art.Find(decoration + "d" + std::to_string(number)); ++number)
        if (const auto itemId = "d" + std::to_string(number);
            std::ranges::find(purchasedItemIds, itemId) != purchasedItemIds.end())
            decorations.push_back(decoration + itemId);
}

void QueuedKitchenScreen::Press(const char* kind, std::string target, bool silently) {
    if (Send(kind, std::move(target)) && !silently) Sounds().Play(PelmoraSfxCue::TapGame);
}

void QueuedKitchenScreen::OnRunEvent(const RunEvent& event) {
    const std::string_view kind = event.Kind;
    // Only the end of the kind is compared, so whatever precedes it does not matter.
    if (kind.ends_with(".unmatched") || kind.ends_with(".assembly.discarded")) ShowTrash();
    else if (kind == "tip-jar.reminder") tipsRemindedAt = event.OccurredAt.Milliseconds;
    OnKitchenEvent(event);
}

void QueuedKitchenScreen::DrawKitchen(const Canvas& screen) {
    if (Gui::IsRepaint()) {
        DrawCustomers(screen);
        art.Draw(screen, scene);
        for (const auto& picture : decorations) art.Draw(screen, picture);
    }
    DrawEquipment(screen);
    const GameplayTipJarState jar{Kitchen().Tips().PendingCount(), tipsTakenAt, tipsRemindedAt};
    if (!GameplayTipJarView::Draw(screen, TipJarPlace, jar, Now(), tipJarCover)) return;
    // If the run refuses to collect, neither the time nor the sound changes.
    if (!Send(truckId + ".tip.collect", {})) return;
    tipsTakenAt = Now();
    Sounds().Play(PelmoraSfxCue::MoneyEarn);
}

// Works in two passes, because the line must know the whole queue and draw the bodies before the
// bubbles go on top of them.
void QueuedKitchenScreen::DrawCustomers(const Canvas& screen) {
    customers.clear();
    for (const auto& customer : Kitchen().Customers()) {
        const auto mood = MoodOf(customer.State);
        const float x = mood == GameplayCustomerMood::WalkingIn ? customer.Arrival.XAt(Now())
                                                                : CustomerArrivalTimeline::TargetX(customer.Slot);
        customers.push_back({{customer.Sequence, mood, x}, customer.ReactionSince});
    }
    line.Update(Now(), customers);
    line.DrawBodies(screen, Travel());

    for (const auto& customer : Kitchen().Customers()) {
        if (customer.State != QueuedCustomerState::Waiting) continue;
        // This share can exceed 1, so the remainder is clamped below. A customer who has waited
        // 6000 of 24000 milliseconds has used 0.25 and has 0.75 left.
        const auto waited =
            static_cast<float>(Now() - customer.WaitingSince) / static_cast<float>(Kitchen().Patience());
        const auto order =
            line.DrawOrder(screen, customer.Sequence, customer.WantsSide ? 2 : 1, std::clamp(1 - waited, 0.f, 1.f));
        // The place is computed from the size after zooming. If Place() returns no corner, the
        // dish is not drawn.
        if (const auto corner = order.Place(0, dishPart.Size * dishPart.Zoom, customer.DishDelivered))
            DrawDish(order.Canvas, *corner, dishPart.Zoom, customer);
        // The side takes place 1 in the bubble, which exists only if the order was drawn for two
        // items.
        if (!customer.WantsSide) continue;
        if (const auto corner = order.Place(1, sidePart.Size * sidePart.Zoom, customer.SideDelivered))
            DrawSide(order.Canvas, *corner, sidePart.Zoom, customer);
    }
}

}  // namespace Pelmora::Presentation
