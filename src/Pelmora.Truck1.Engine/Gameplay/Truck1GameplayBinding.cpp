/*
 * Shows the kitchen of the ice-cream truck and turns presses into commands for the rules of the
 * run. ShowRun() must come before any drawing, since it creates the dish pictures and the counter
 * from the truck's loadout. Drawing then reads the state of the rules each time: moving pictures
 * are calculated from the end of a phase and the current time, so no animation state is kept here.
 * Sounds that belong to a command start only if Press() reports success.
 */
#include "Pelmora.Truck1.Engine/Gameplay/Truck1GameplayBinding.h"

#include <algorithm>

#include "Pelmora.Truck1.Domain/Gameplay/Truck1Ids.h"
#include "Pelmora.Truck1.Engine/Gameplay/Truck1GameplayArtwork.h"
#include "Pelmora.Truck1.Engine/Truck1Description.h"

namespace Pelmora::Truck1::Engine {

using namespace Domain;
using namespace Domain::Truck1CommandKinds;

namespace {

// Returns the picture of a cone maker: 0 is empty, 1 to 12 show it baking, 13 the finished cone.
std::size_t ConeMakerFrame(const Truck1ConeMaker& maker, std::int64_t duration, std::int64_t now) {
    if (maker.State == Truck1ConeMakerState::Idle) return 0;
    if (maker.State == Truck1ConeMakerState::Presenting) return 13;
    // Once `now` has passed the end of the phase, the time left counts as 0, so the picture stays
    // at 12 until the state changes.
    const auto cooked = duration - std::max<std::int64_t>(0, maker.PhaseEndsAtMilliseconds - now);
    // With a duration of 4000 and 1000 left, 3000 * 11 / 4000 gives 8, so picture 9 is shown.
    // Picture 12 appears only when the whole time is over.
    return static_cast<std::size_t>(1 + cooked * 11 / duration);
}

// Returns the picture of a cone below its outlet, from 0 (empty) to 12 (full).
std::size_t SoftserveFrame(const Truck1SoftserveOutlet& outlet, std::int64_t now) {
    constexpr auto Duration = Truck1GameplayRules::SoftserveMilliseconds;
    if (outlet.State == Truck1SoftserveState::Ready) return 12;
    const auto filled = Duration - std::max<std::int64_t>(0, outlet.PhaseEndsAtMilliseconds - now);
    // Multiplying by 13 gives each of the 13 pictures an equal share of the time: halfway, 6.5 is
    // cut to picture 6. At the very end the result would be 13, so it is limited to 12.
    return static_cast<std::size_t>(std::min<std::int64_t>(12, filled * 13 / Duration));
}

}  // namespace

Truck1GameplayBinding::Truck1GameplayBinding(
    Presentation::TruckScreenHooks hooks, Presentation::IPelmoraSfxPlayer& player)
    : KitchenScreen(Truck1Description(), std::move(hooks), player, Truck1TargetIds::TipJar),
      coneMakerCorners(Art().Places("coneMakers", 2)), dishCorner(Art().Place("assembly")) {
    for (std::size_t frame = 0; frame < coneMakerArt.size(); ++frame)
        coneMakerArt[frame] = "smalldish/conemaker/conemaker-" + std::to_string(frame);
    for (const auto corner : Art().Places("outlets", 3)) {
        // The number of outlets added so far numbers the next one, so the order of the places
        // decides the flavor: the second place gets "softserve1" with the controls
        // "softserve1/start" and "softserve1/submit".
        const auto number = std::to_string(outlets.size()), flavor = "softserve" + number;
        const auto lever = "smalldish/switch" + number;
        auto& outlet = outlets.emplace_back(
            Outlet{flavor, flavor + "/start", flavor + "/submit", corner, {}, lever + "-off", lever + "-on"});
        // Frame 0 shows the empty cone, so all flavors use the same picture for it.
        for (std::size_t frame = 0; frame < outlet.Art.size(); ++frame)
            outlet.Art[frame] =
                "smalldish/softserve/" + (frame == 0 ? "softserve0" : flavor) + "-" + std::to_string(frame);
    }
}

void Truck1GameplayBinding::ShowRun(const std::vector<std::string>& purchasedItemIds) {
    KitchenScreen::ShowRun(purchasedItemIds);
    // Pictures and counter depend on the owned parts and their tiers, so both are built anew for
    // each run.
    dishes.emplace(Art(), Truck());
    counter.clear();
    constexpr bool HasTiers = true;
    // Adds a control for each owned part. The name of a picture ends with the tier only if the
    // family has a picture per tier, as in "main/main1-1" but "side/side0". A tub without an
    // outline makes this throw here, before the player can press it.
    const auto offer = [&](const Truck1Menu& menu, const char* folder, bool hasTiers, const char* command) {
        const bool isTub = &menu == &Truck().Mains;  // tubs overlap, so each accepts presses only inside its outline
        for (const auto& [id, tier] : menu)
            counter.push_back({id, folder + id + (hasTiers ? "-" + std::to_string(tier) : ""), command,
                isTub ? &Truck1GameplayArtwork::MainHitRegion(id, tier) : nullptr});
    };
    offer(Truck().Mains, "main/", HasTiers, AddScoop);
    offer(Truck().Sides, "side/", !HasTiers, AddSide);
    offer(Truck().Addons, "addon/", !HasTiers, AddAddon);
    offer(Truck().Bowls, "bowl/", HasTiers, PlaceBowl);
}

// Throws away the bowl. Without a bowl, throws away a finished soft serve.
void Truck1GameplayBinding::Discard() {
    // The bowl goes first even if a soft serve is ready, so throwing away both takes two calls.
    if (Rules().Assembly().HasBowl()) {
        Press(DiscardMainDish, Truck1TargetIds::Assembly);
        return;
    }
    const auto& machines = Rules().SoftserveOutlets();
    // Takes the first finished soft serve only; others stay where they are. If there is none, only
    // a sound is played.
    const auto ready = std::ranges::find_if(
        machines, [](const auto& machine) { return machine.second.State == Truck1SoftserveState::Ready; });
    if (ready != machines.end()) Press(DiscardSoftserve, ready->first);
    else Sounds().Play(Presentation::PelmoraSfxCue::TapGame);
}

// Customers

void Truck1GameplayBinding::ListCustomers(Customers& list) const {
    using Core::Domain::CustomerArrivalTimeline;
    // The customers are added in the order of the rules, since DrawOrder() uses its index to look
    // them up there again.
    for (const auto& it : Rules().Customers()) {
        const auto mood = Presentation::MoodOf(it.State);
        // Only a customer who is walking in moves with the time. All others are shown at the place
        // of their station.
        const float x = mood == Presentation::GameplayCustomerMood::WalkingIn
            ? it.ArrivalTimeline.XAt(Now())
            : CustomerArrivalTimeline::TargetX(it.StationSlot);
        // Counts the dishes ordered, not those still missing. A delivered dish keeps its place in
        // the bubble.
        const int dishCount = it.Order.WantsSoftserve() ? 2 : 1;
        list.push_back({{it.Sequence, mood, x}, it.ReactionStartedAtMilliseconds,
            PatienceLeft(it.WaitingAtMilliseconds, Truck().CustomerPatienceMilliseconds), dishCount});
    }
}

void Truck1GameplayBinding::DrawOrder(const Order& bubble, std::size_t customerIndex) const {
    const auto& customer = Rules().Customers()[customerIndex];
    // The names follow the order of the members in Truck1Order: first the main dish, then the soft
    // serve.
    const auto& [dish, softserveId] = customer.Order;
    // The small bowl fills only the lower middle of its picture, so the picture is drawn larger and higher.
    const bool isSmall = dish.Scoops.size() == 1;
    const float zoom = isSmall ? 0.7f : 0.55f;
    // The lift is added only when the dish is drawn, so it does not affect the place that the
    // bubble assigns.
    const Vec2 lift{0, isSmall ? -24.f : 0};
    // Place() returns none for a delivered dish: the bubble shows a tick instead.
    if (const auto corner = bubble.Place(0, Art().Size("maindish/bowl0-0") * zoom, customer.MainDishDelivered))
        dishes->Draw(bubble.Canvas, *corner + lift, zoom, dish);
    // Without a soft serve, ListCustomers() has announced only one dish, so there is no second
    // place to ask for.
    if (!customer.Order.WantsSoftserve()) return;
    constexpr float ConeZoom = 0.55f;
    if (const auto corner = bubble.Place(1, Art().Size(dishes->ConeArt()) * ConeZoom, customer.SoftserveDelivered))
        dishes->DrawCone(bubble.Canvas, *corner, ConeZoom, softserveId);
}

// The kitchen

// Draws pictures from back to front, then adds controls from front to back. If two controls overlap, the one in front
// gets the press.
void Truck1GameplayBinding::DrawEquipment(const Canvas& screen) {
    for (const auto& ingredient : counter) Art().Draw(screen, ingredient.Art);
    constexpr float FullSize = 1;
    dishes->Draw(screen, dishCorner, FullSize, Rules().Assembly());
    DrawCones(screen);
    DrawSoftserve(screen);
    // Drawn last, so that it covers parts of the equipment behind it.
    Art().Draw(screen, "truck1-bgcover");

    TouchSoftserve(screen);
    static constexpr std::pair<std::string_view, const char*> ConeMakers[] = {
        {"maker.0/start", "maker-0"}, {"maker.1/start", "maker-1"}};
    // A loadout has at most two cone makers, which is why the table above has two entries.
    for (std::size_t maker = 0; maker < Rules().ConeMakers().size(); ++maker) {
        const auto& [control, id] = ConeMakers[maker];
        // All pictures in `coneMakerArt` have the same size, so the first one gives the button's area.
        const bool isPressed = screen.Button(control, Art().Area(coneMakerArt[0], coneMakerCorners[maker]));
        // The sound gets the same duration as the cooking, so it must use the same upgrade
        // setting.
        if (isPressed && Press(StartConeMaker, id))
            PlayFor(Truck().ConeMakersUpgraded ? FastCone : SlowCone, Truck().ConeCookingMilliseconds());
    }
    // The button exists only while there is a bowl, so an empty counter leaves nothing to serve.
    if (Rules().Assembly().HasBowl() && ServingButton(screen, "assembly/submit"))
        Press(SubmitMainDish, Truck1TargetIds::Assembly);
    for (const auto& [id, art, command, shape] : counter) {
        const auto& area = Art().Area(art);
        // Only tubs have a shape. The other parts accept presses in the whole area of their
        // picture.
        const bool isPressed = shape ? shape->Button(screen, id, area) : screen.Button(id, area);
        if (isPressed && Press(command, id) && command == AddScoop) Sounds().Play(Scoop);
    }
}

void Truck1GameplayBinding::DrawCones(const Canvas& screen) const {
    const auto& makers = Rules().ConeMakers();
    for (std::size_t maker = 0; maker < makers.size(); ++maker) {
        const auto frame = ConeMakerFrame(makers[maker], Truck().ConeCookingMilliseconds(), Now());
        Art().Draw(screen, coneMakerArt[frame], coneMakerCorners[maker]);
        // The cover marks an upgraded cone maker and must be drawn after the picture below it.
        if (Truck().ConeMakersUpgraded)
            Art().Draw(screen, "smalldish/conemaker/conemaker-cover", coneMakerCorners[maker]);
    }
    constexpr Vec2 Step{0, -40};  // from one stacked cone to the next
    const auto cone = Truck().ConeUpgrade == 0 ? "smalldish/stacked-cone0" : "smalldish/stacked-cone1";
    // The stack grows upwards from the picture's own place: the third cone is drawn 80 higher,
    // over the ones before it.
    for (std::int32_t index = 0; index < Rules().ConeInventory(); ++index)
        Art().Draw(screen, cone, Art().Area(cone).Position() + Step * static_cast<float>(index));
}

// The screen has a place for each of the three flavors, but the rules may have no outlet for some
// of them. The result is then null, and the callers skip that place.
const Truck1SoftserveOutlet* Truck1GameplayBinding::MachineOf(const Outlet& outlet) const {
    const auto machine = Rules().SoftserveOutlets().find(outlet.FlavorId);
    return machine == Rules().SoftserveOutlets().end() ? nullptr : &machine->second;
}

void Truck1GameplayBinding::DrawSoftserve(const Canvas& screen) const {
    for (const auto& outlet : outlets) {
        const auto* machine = MachineOf(outlet);
        if (!machine) continue;
        if (machine->State != Truck1SoftserveState::Idle) {
            // The order of the layers matters: the cone hides the lower part of the ice cream, and
            // the dispenser and its lever lie in front of both.
            Art().Draw(screen, outlet.Art[SoftserveFrame(*machine, Now())], outlet.Corner);
            Art().Draw(screen, dishes->ConeArt(), outlet.Corner);
        }
        Art().Draw(screen, "smalldish/softserve/dispenser", outlet.Corner);
        // The lever is shown pulled only while ice cream flows. It is back up once the portion is
        // ready, though the cone is still there.
        const bool isPulled = machine->State == Truck1SoftserveState::Dispensing;
        Art().Draw(screen, isPulled ? outlet.PulledLeverArt : outlet.LeverArt);
    }
}

void Truck1GameplayBinding::TouchSoftserve(const Canvas& screen) {
    for (const auto& outlet : outlets) {
        const auto* machine = MachineOf(outlet);
        if (!machine) continue;
        const auto serve = [&] {
            // The area comes from the picture of the empty cone, so it stays the same while the
            // cone is being filled.
            if (screen.Button(outlet.Cone, Art().Area(outlet.Art[0], outlet.Corner)))
                Press(SubmitSoftserve, outlet.FlavorId);
        };
        // The lever overlaps the cone. A press there serves a finished soft serve; without one, it pulls the lever.
        const bool isReady = machine->State == Truck1SoftserveState::Ready;
        if (isReady) serve();
        if (screen.Button(outlet.Lever, Art().Area(outlet.LeverArt)) && Press(StartSoftserve, outlet.FlavorId))
            PlayFor(Softserve, Truck1GameplayRules::SoftserveMilliseconds);
        if (!isReady) serve();
    }
}

}  // namespace Pelmora::Truck1::Engine
