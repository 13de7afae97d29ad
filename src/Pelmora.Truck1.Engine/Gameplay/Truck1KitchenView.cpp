/*
 * Shows the counter, cone makers, soft-serve machine and tip jar, and turns presses on them into
 * commands for the callback. The constructor works out once which ingredients and outlets the
 * loadout offers, with their picture paths, so drawing only picks frames from the run's current
 * state. Draw first paints, then asks the controls in the opposite order, so that overlapping
 * areas go to the one in front. Nothing here changes the run directly; the tip jar's animation
 * times are the only state that run events update.
 */
#include "Pelmora.Truck1.Engine/Gameplay/Truck1KitchenView.h"

#include <algorithm>

#include "Pelmora.Truck1.Domain/Gameplay/Truck1Ids.h"
#include "Pelmora.Truck1.Engine/Gameplay/Truck1GameplayArtwork.h"
#include "Pelmora.Truck1.Engine/Gameplay/Truck1KitchenLayout.h"

namespace Pelmora::Truck1::Engine {

using namespace Domain;
using namespace Domain::Truck1CommandKinds;
using namespace Truck1KitchenLayout;

namespace {

const std::string Folder = "Truck1/gameplay/";

// Picks one of 14 pictures: 0 is idle, 13 the finished cone, and 1 to 12 follow the cooking time.
// With a duration of 4000 and 1000 left, cooked is 3000 and the frame is 1 + 33000 / 4000 = 9.
std::size_t ConeMakerFrame(const Truck1ConeMaker& maker, std::int64_t duration, std::int64_t now) {
    if (maker.State == Truck1ConeMakerState::Idle) return 0;
    if (maker.State == Truck1ConeMakerState::Presenting) return 13;
    // Once the end has passed, the time left counts as 0, so the frame stays at 12 until the state
    // changes.
    const auto cooked = duration - std::max<std::int64_t>(0, maker.PhaseEndsAtMilliseconds - now);
    return static_cast<std::size_t>(1 + cooked * 11 / duration);
}

// Expects an outlet that is not idle; DrawSoftserve checks this first. Halfway through, 13 / 2
// rounds down to frame 6.
std::size_t SoftserveFrame(const Truck1SoftserveOutlet& outlet, std::int64_t now) {
    constexpr auto Duration = Truck1GameplayRules::SoftserveMilliseconds;
    if (outlet.State == Truck1SoftserveState::Ready) return 12;
    const auto filled = Duration - std::max<std::int64_t>(0, outlet.PhaseEndsAtMilliseconds - now);
    // At the very end the division gives 13, one past the last picture, hence the limit of 12.
    return static_cast<std::size_t>(std::min<std::int64_t>(12, filled * 13 / Duration));
}

}  // namespace

// The dishes read the loadout through the member run, so run has to stay declared before dishes in
// the class.
Truck1KitchenView::Truck1KitchenView(const Truck1Run& playedRun, Press pressed)
    : run(playedRun), press(std::move(pressed)), dishes(run.Rules().Loadout()) {
    const auto& truck = run.Rules().Loadout();
    // Adds one menu to the counter. Each id in a menu needs an entry in the layout's Counter,
    // because the search result is used without a check. Only menus with tiers get the tier in the
    // picture's name.
    const auto offer = [&](const Truck1Menu& menu, const char* folder, bool hasTiers, const char* command) {
        for (const auto& [id, tier] : menu)
            counter.push_back({id, Folder + folder + id + (hasTiers ? "-" + std::to_string(tier) : ""),
                std::ranges::find(Counter, id, &Place::Id)->Area, command,
                &menu == &truck.Mains ? &Truck1GameplayArtwork::MainHitRegion(id, tier) : nullptr});
    };
    // The order of these calls is both the painting order and the order in which the counter is
    // asked for presses.
    offer(truck.Mains, "main/", true, AddScoop);
    offer(truck.Sides, "side/", false, AddSide);
    offer(truck.Addons, "addon/", false, AddAddon);
    offer(truck.Bowls, "bowl/", true, PlaceBowl);
    for (std::size_t place = 0; place < Outlets.size(); ++place) {
        const std::string id(Outlets[place].Id);
        // Flavors that are not owned leave a gap, so each outlet remembers its place. With only
        // softserve2 owned, outlets has one element, whose Place is 2.
        if (!truck.Softserves.contains(id)) continue;
        const auto lever = Folder + "smalldish/switch" + std::to_string(place);
        auto& outlet = outlets.emplace_back(Outlet{id, {}, lever + "-off", lever + "-on", place});
        // An empty cone is the same under every flavour.
        for (std::size_t frame = 0; frame < outlet.Art.size(); ++frame)
            outlet.Art[frame] =
                Folder + "smalldish/softserve/" + (frame == 0 ? "softserve0" : id) + "-" + std::to_string(frame);
    }
    for (std::size_t frame = 0; frame < coneMakerArt.size(); ++frame)
        coneMakerArt[frame] = Folder + "smalldish/conemaker/conemaker-" + std::to_string(frame);
}

// Only notes when something happened; the tip jar's view gets these times together with the
// current time on the next draw.
void Truck1KitchenView::OnRunEvent(const Core::Domain::RunEvent& event) {
    if (event.Kind == "tip.collected") tipJar.BouncedAt = event.OccurredAt.Milliseconds;
    if (event.Kind == "tip-jar.reminder") tipJar.RemindedAt = event.OccurredAt.Milliseconds;
}

// The pictures from back to front, then the controls from front to back: what the player sees takes the press.
void Truck1KitchenView::Draw(const Canvas& screen) {
    const auto& assembly = run.Rules().Assembly();
    for (const auto& ingredient : counter) screen.Art(ingredient.Art, ingredient.Area);
    dishes.Draw(screen, AssembledDish.Position(), 1, assembly);
    DrawCones(screen);
    DrawSoftserve(screen);
    screen.Art("Truck1/gameplay/truck1-bgcover", GlassFront);

    // Has to be set before the jar is drawn, which reads the same state.
    tipJar.Coins = run.Rules().Tips().PendingCount();
    if (Presentation::GameplayTipJarView::Draw(
            screen, TipJar, tipJar, run.NowMilliseconds(), "Truck1/gameplay/tipjar/tipjar-cover"))
        press(CollectTipJar, Truck1TargetIds::TipJar);
    // Asked before the cone makers, the dish and the counter, since it is painted after them.
    TouchSoftserve(screen);
    for (std::size_t maker = 0; maker < run.Rules().ConeMakers().size(); ++maker)
        if (const auto& [id, area] = ConeMakers[maker]; screen.Button(id, area)) press(StartConeMaker, std::string(id));
    // Without a bowl there is no button, so an empty place cannot be submitted.
    if (assembly.HasBowl() && screen.Button("assembly", AssembledDish))
        press(SubmitMainDish, Truck1TargetIds::Assembly);
    for (const auto& [id, art, area, command, shape] : counter)
        if (shape ? shape->Button(screen, id, area) : screen.Button(id, area)) press(command, id);
}

void Truck1KitchenView::DrawCones(const Canvas& screen) const {
    const auto& truck = run.Rules().Loadout();
    const auto& makers = run.Rules().ConeMakers();
    for (std::size_t maker = 0; maker < makers.size(); ++maker) {
        const auto frame = ConeMakerFrame(makers[maker], truck.ConeCookingMilliseconds(), run.NowMilliseconds());
        screen.Art(coneMakerArt[frame], ConeMakers[maker].Area);
        if (truck.ConeMakersUpgraded)
            screen.Art("Truck1/gameplay/smalldish/conemaker/conemaker-cover", ConeMakers[maker].Area);
    }
    // A copy that moves up by ConeStep per cone: the third one is at Y 1130 - 80 = 1050. Later
    // cones are painted over earlier ones.
    auto area = FirstCone;
    for (std::int32_t cone = 0; cone < run.Rules().ConeInventory(); ++cone, area.Y -= ConeStep)
        screen.Art(truck.ConeUpgrade == 0 ? "Truck1/gameplay/smalldish/stacked-cone0"
                                          : "Truck1/gameplay/smalldish/stacked-cone1",
            area);
}

void Truck1KitchenView::DrawSoftserve(const Canvas& screen) const {
    for (const auto& outlet : outlets) {
        const auto& area = Outlets[outlet.Place].Area;
        // Relies on the rules having an outlet for every flavor in the loadout, as the result is
        // used unchecked.
        const auto& machine = run.Rules().SoftserveOutlets().find(outlet.FlavorId)->second;
        if (machine.State != Truck1SoftserveState::Idle) {
            screen.Art(outlet.Art[SoftserveFrame(machine, run.NowMilliseconds())], area);
            screen.Art(dishes.ConeArt(), area);
        }
        // Painted after the cone so that the machine covers it; an idle outlet shows only this and
        // the lever.
        screen.Art("Truck1/gameplay/smalldish/softserve/dispenser", area);
        const bool isPulled = machine.State == Truck1SoftserveState::Dispensing;
        screen.Art(isPulled ? outlet.PulledLeverArt : outlet.LeverArt, Levers[outlet.Place].Area);
    }
}

// The areas of lever and cone overlap: lever0 reaches down to 1387 + 290 = 1677, while its cone
// begins at 1628. The order of the two buttons decides who gets a press in between. A ready cone
// is asked first; otherwise the lever is.
void Truck1KitchenView::TouchSoftserve(const Canvas& screen) const {
    for (const auto& [flavorId, art, leverArt, pulledLeverArt, place] : outlets) {
        const auto serve = [&] {
            if (screen.Button(flavorId, Outlets[place].Area)) press(SubmitSoftserve, flavorId);
        };
        // The lever ends before the cone. Only one that can be served is meant there.
        const bool isReady = run.Rules().SoftserveOutlets().find(flavorId)->second.State == Truck1SoftserveState::Ready;
        if (isReady) serve();
        if (const auto& [id, area] = Levers[place]; screen.Button(id, area)) press(StartSoftserve, flavorId);
        // The cone still takes presses when it is not ready, so the command is sent then too, and
        // the rules decide what it means.
        if (!isReady) serve();
    }
}

}  // namespace Pelmora::Truck1::Engine
