/*
 * Draws a truck kitchen in layers and handles its tip jar. ShowRun() resets what the previous run
 * left and sorts the scene's pictures into three lists. On a repaint, DrawScene() then asks the
 * derived class for the customers and paints them with the outside and inside pictures. Equipment
 * and tip jar come next, and the front pictures last. Run events reach the derived class through
 * OnRunEvent(), which first notes the time of a tip reminder for the jar.
 */
#include "Pelmora.Presentation/Truck/KitchenScreen.h"

#include <algorithm>

#include "Pelmora.Presentation/Gameplay/GameplayTipJarView.h"

namespace Pelmora::Presentation {

using namespace Core::Domain;

// `art` is declared before `serving` and `tipJarArt` in the class, and must stay so, because both
// are read from it. A presentation without a "serving" box makes the construction fail.
KitchenScreen::KitchenScreen(
    const TruckDescription& truck, TruckScreenHooks hooks, IPelmoraSfxPlayer& player, std::string tipJarId)
    : TruckGameplayScreen(truck, std::move(hooks), player), art(truck.Pictures), serving(art.Box("serving")),
      truckId(truck.Id()), tipJarId(std::move(tipJarId)), tipJarArt(art.Text("tipJar")) {}

// The subtraction is done in integers, so large times lose no precision before the division. With
// waitingSince 10000, patience 20000 and a current time of 25000, 5000 / 20000 gives 0.25. The
// clamp holds the result at 0 once the patience is used up. `patience` must be positive.
float KitchenScreen::PatienceLeft(std::int64_t waitingSince, std::int64_t patience) const {
    return std::clamp(static_cast<float>(waitingSince + patience - Now()) / static_cast<float>(patience), 0.f, 1.f);
}

void KitchenScreen::ListQueue(const QueuedKitchenRules& kitchen, Customers& list) const {
    for (const auto& customer : kitchen.Customers()) {
        const auto mood = MoodOf(customer.State);
        // The arrival timeline gives the position just while the customer walks in. In other moods
        // the customer is placed at the target of the slot.
        const float x = mood == GameplayCustomerMood::WalkingIn ? customer.Arrival.XAt(Now())
                                                                : CustomerArrivalTimeline::TargetX(customer.Slot);
        const float patience = PatienceLeft(customer.WaitingSince, kitchen.Patience());
        const int itemCount = customer.WantsSide ? 2 : 1;
        list.push_back({{customer.Sequence, mood, x}, customer.ReactionSince, patience, itemCount});
    }
}

bool KitchenScreen::Press(std::string_view kind, std::string target, bool silently) {
    // The sound must wait for the run's answer, so that a refused command stays silent.
    if (!Send(std::string(kind), std::move(target))) return false;
    if (!silently) Sounds().Play(PelmoraSfxCue::TapGame);
    return true;
}

bool KitchenScreen::DrawButton(const Canvas& screen, std::string_view picture, std::string_view control) const {
    art.Draw(screen, picture);
    return screen.Button(control, art.Area(picture));
}

void KitchenScreen::ShowRun(const std::vector<std::string>& purchasedItemIds) {
    line = {};
    // -1 means that it has not happened in this run.
    tipJarPressedAt = tipsRemindedAt = -1;
    outside.clear(), inside.clear(), front.clear();
    // "scene" lists the pictures from back to front, in three parts: outside the truck, inside (from "truckN-bg" on),
    // and in front of the tip jar (after "tip-jar").
    auto* pictures = &outside;
    for (const auto& picture : art.List("scene")) {
        const std::string name(*picture.AsText());
        const auto itemId = name.substr(name.rfind('-') + 1);  // "d3" for the decoration "deco/t0-d3"
        // The switch comes before the push below, so the background itself becomes the first
        // picture of `inside`. The name "tip-jar" is just a marker: it is stored in no list,
        // because DrawTipJar() draws the jar.
        if (name == truckId + "-bg") pictures = &inside;
        if (name == "tip-jar") pictures = &front;
        else if (!name.starts_with("deco/") || std::ranges::find(purchasedItemIds, itemId) != purchasedItemIds.end())
            pictures->push_back(name);
    }
}

void KitchenScreen::OnRunEvent(const RunEvent& event) {
    if (event.Kind == "tip-jar.reminder") tipsRemindedAt = event.OccurredAt.Milliseconds;
    OnKitchenEvent(event);
}

// Equipment and tip jar are called for other GUI events too, since they have to notice presses.
// Pure painting is limited to repaints.
void KitchenScreen::DrawKitchen(const Canvas& screen) {
    if (Gui::IsRepaint()) DrawScene(screen);
    DrawEquipment(screen);
    DrawTipJar(screen);
    if (Gui::IsRepaint()) DrawPictures(screen, front);
}

void KitchenScreen::DrawPictures(const Canvas& screen, const std::vector<std::string>& pictures) const {
    for (const auto& picture : pictures) art.Draw(screen, picture);
}

void KitchenScreen::DrawScene(const Canvas& screen) {
    customers.clear();
    ListCustomers(customers);
    // The line needs the current customers before it draws their bodies or orders.
    line.Update(Now(), customers);
    line.DrawBodies(screen, Travel());  // the run's location decides how the customers look
    DrawPictures(screen, outside);
    // Customers who are not waiting are skipped but still counted, because DrawOrder() takes the
    // index in the full list.
    for (std::size_t index = 0; index < customers.size(); ++index) {
        if (customers[index].Mood != GameplayCustomerMood::Waiting) continue;
        const auto emptyBubble = line.DrawOrder(screen, customers[index]);
        DrawOrder(emptyBubble, index);
    }
    // Drawn after the bubbles, so the truck's inside covers whatever part of them it overlaps.
    DrawPictures(screen, inside);
}

void KitchenScreen::DrawTipJar(const Canvas& screen) {
    constexpr Vec2 Place{530, 920};
    const GameplayTipJarState jar{PendingTips(), tipJarPressedAt, tipsRemindedAt};
    if (!GameplayTipJarView::Draw(screen, Place, jar, Now(), tipJarArt)) return;
    // The press is recorded even if the run refuses the command; the sound depends on its consent.
    tipJarPressedAt = Now();
    if (Send(truckId + ".tip.collect", tipJarId)) Sounds().Play(PelmoraSfxCue::MoneyEarn);
}

}  // namespace Pelmora::Presentation
