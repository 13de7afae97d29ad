/*
 * Registers samples of a running game and of the dialogs above it. Counter plays a scripted scene
 * of 24 seconds and serves as the background of each sample here. It derives the scene from the
 * sample clock alone, so a stopped clock gives a still picture. The other samples draw the counter
 * first and then their dialog, which thus lies on top.
 */
#include <memory>

#include "Pelmora.Core.Domain/Gameplay/CustomerArrivalTimeline.h"
#include "Pelmora.Gallery/Gallery.h"
#include "Pelmora.Presentation/Gameplay/GameplayFooterView.h"
#include "Pelmora.Presentation/Gameplay/GameplayModalView.h"
#include "Pelmora.Presentation/Gameplay/GameplayTipJarView.h"
#include "Pelmora.Presentation/Gameplay/GameplayUnlockPopupView.h"
#include "Pelmora.Presentation/Services/ServiceCardView.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"
#include "Pelmora.Presentation/Truck/TruckCustomerLine.h"

// Samples of the parts that all trucks have: customers, the tip jar, the bottom bar and the dialogs during a run.
namespace Pelmora::Gallery {

namespace {

using namespace Presentation;
using Core::Domain::CustomerArrivalTimeline;
using Mood = GameplayCustomerMood;

// The ramen truck with customers who come, wait, and are served or lose patience, in an endless loop.
class Counter {
public:
    void Draw(const Canvas& screen) {
        const std::int64_t now = Now() % 24'000;
        // The time jumps back to 0 after 23,999 ms. A new line forgets the customers of the last
        // round, who would otherwise meet the same indexes again.
        if (now < last) line = {};  // the loop begins again
        last = now;
        screen.Fill("window", PlayerColors::White);
        // DrawCustomers also moves the customers, which must happen only once per painted frame.
        if (Gui::IsRepaint()) DrawCustomers(screen, now);
        // Comes after the customers, so the truck's picture is painted over them.
        screen.Art("Truck0/gameplay/truck0-bg", {0, 0, 3840, 2560});
        // Rounding down gives the start of the current interval, so the jar bounces every 2
        // seconds and reminds every 5. At 5,300 ms, these times are 4,000 and 5,000.
        GameplayTipJarView::Draw(
            screen, {530, 920}, {.Coins = 4, .BouncedAt = now / 2000 * 2000, .RemindedAt = now / 5000 * 5000}, now);
        GameplayFooterView::Draw(screen, "Truck0",
            {.Money = "248",
                .Level = "12",
                .RemainingMilliseconds = 120'000 - now,
                .Satisfaction = 60,
                .Stars = 1,
                .TrashText = LocalizedTextRendering::Resolve("gameplay.trash")});
    }

private:
    // Works out from the time alone who is there and in which mood, then passes the whole list to
    // the line. The line must be updated before it draws.
    void DrawCustomers(const Canvas& screen, std::int64_t now) {
        std::vector<TruckCustomer> customers;
        int slot = 0;
        for (int index = 0; index < 8; ++index) {
            // Customers come every 1.8 seconds but react only every 2.5, so a queue builds up.
            // Customer 3 comes at 5,400 ms, reacts at 16,500 and is gone at 18,000. Customers 6
            // and 7 would react at 24,000 ms or later, so they wait until the loop begins again.
            const std::int64_t comesAt = index * 1800, reactsAt = 9000 + index * 2500;
            if (now < comesAt || now >= reactsAt + 1500) continue;
            // The slot is the number of earlier customers who have not reacted yet; places go from
            // 0 to 4. When customer 7 comes at 12,600 ms, five are ahead, so customers 6 and 7
            // share place 4 for a while.
            const CustomerArrivalTimeline walk(
                std::min(slot, 4), comesAt, CustomerArrivalTimeline::BaseWalkMilliseconds);
            const Mood inQueue = now < walk.ArrivalAtMilliseconds() ? Mood::WalkingIn : Mood::Waiting;
            // True for customers 2 and 5, who both react before the loop ends, so each round shows
            // both outcomes.
            const bool losesPatience = index % 3 == 2;
            const Mood reaction = losesPatience ? Mood::Failed : Mood::Served;
            const Mood mood = now >= reactsAt ? reaction : inQueue;
            // Falls from 1 to almost 0 every 9 seconds, for all customers alike: at 13,500 ms it
            // is 0.5. The remainder is a whole number; only the division by 9000.f makes it a
            // fraction.
            const float patience = 1 - now % 9000 / 9000.f;
            const int itemCount = 1 + index % 2;
            customers.push_back({{index, mood, walk.XAt(now)}, reactsAt, patience, itemCount});
            // Whoever has reacted no longer takes up a place, so those behind move up while that
            // customer is still visible for 1.5 seconds.
            if (now < reactsAt) ++slot;
        }
        line.Update(now, customers);
        constexpr const Core::Domain::TravelRunContext* NoTravel = nullptr;
        line.DrawBodies(screen, NoTravel);
        constexpr bool IsDelivered = true;  // draws a tick instead of a dish
        // Only the first item of an order gets the tick, so an order for two also shows one that
        // is still open.
        for (const auto& customer : customers)
            if (customer.Mood == Mood::Waiting) line.DrawOrder(screen, customer).Place(0, {}, IsDelivered);
    }

    TruckCustomerLine line;
    std::int64_t last = 0;
};

const AddSample counter(
    "counter", [] { return [counter = std::make_shared<Counter>()](const Canvas& screen) { counter->Draw(screen); }; });

const AddSample pause("pause", [] {
    return [counter = std::make_shared<Counter>()](const Canvas& screen) {
        // Static, so the opening animation is created at the first draw and not started again in
        // each frame.
        static const PopupOpeningAnimation opening;
        counter->Draw(screen);
        GameplayModalView::DrawPause(screen, opening, LocalizedTextRendering::Resolve("gameplay.resume"));
    };
});

// Stands in for an advertisement by drawing a banner into the slot that the dialog reports. It
// holds only a reference to the canvas, so it must be created anew for each draw.
struct Banner final : IPauseMrecSlot {
    explicit Banner(const Canvas& screen) : Screen(screen) {}
    const Canvas& Screen;
    bool HasBanner() override { return true; }
    void ReportVisible(const Rect& slot) override { ServiceCardView::DrawBanner(Screen, "woodland", slot); }
};

const AddSample pauseWithBanner("pause-with-banner", [] {
    return [counter = std::make_shared<Counter>()](const Canvas& screen) {
        static const PopupOpeningAnimation opening;
        Banner banner(screen);
        counter->Draw(screen);
        GameplayModalView::DrawPause(screen, opening, LocalizedTextRendering::Resolve("gameplay.resume"), &banner);
    };
});

const AddSample leave("leave", [] {
    return [counter = std::make_shared<Counter>()](const Canvas& screen) {
        static const PopupOpeningAnimation opening;
        counter->Draw(screen);
        GameplayModalView::DrawReturn(screen, opening, LocalizedTextRendering::Resolve("gameplay.exit-confirmation"),
            LocalizedTextRendering::Resolve("gameplay.exit"));
    };
});

// The popup that shows the player a new customer or background.
const AddSample unlock("unlock", [] {
    // The popup's state is prepared when the sample is created. All draws share it, so once the
    // popup is closed, only the counter remains.
    auto unlocks = std::make_shared<GameplayUnlockPopupPresentation>();
    const auto catalog = Core::Domain::TravelCatalog::Newest();
    constexpr int Woodland = 1;
    // Finds the first day that unlocks something.
    for (int day = 1; !unlocks->IsActive(); ++day)
        unlocks->Bind(std::make_shared<const Core::Domain::TravelRunContext>(
            *catalog, "run-" + std::to_string(day), "truck0", Woodland, day));
    return [counter = std::make_shared<Counter>(), unlocks, view = std::make_shared<GameplayUnlockPopupView>()](
               const Canvas& screen) {
        counter->Draw(screen);
        // Draw returns true when the popup should close.
        if (view->Draw(screen, *unlocks)) unlocks->Close();
    };
});

}  // namespace

}  // namespace Pelmora::Gallery
