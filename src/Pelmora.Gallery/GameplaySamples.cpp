#include <memory>

#include "Pelmora.Gallery/Gallery.h"
#include "Pelmora.Presentation/Gameplay/GameplayCustomerQueue.h"
#include "Pelmora.Presentation/Gameplay/GameplayCustomerView.h"
#include "Pelmora.Presentation/Gameplay/GameplayFooterView.h"
#include "Pelmora.Presentation/Gameplay/GameplayModalView.h"
#include "Pelmora.Presentation/Gameplay/GameplayTipJarView.h"
#include "Pelmora.Presentation/Gameplay/GameplayUnlockPopupView.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"

// What all trucks share, before the counter of the ramen truck.
namespace Pelmora::Gallery {

namespace {

using namespace Presentation;
using Mood = GameplayCustomerMood;

std::int64_t Now() {
    return EngineUnscaledSessionClock::Shared().Now().Milliseconds;
}

// Customers that come, wait, are served or lose their patience, over and over.
class Counter {
public:
    void Draw(const Canvas& screen) {
        const std::int64_t now = Now() % 24'000;
        if (now < last) queue.Clear();
        last = now;
        screen.Fill("window", PlayerColors::White);
        if (Gui::IsRepaint()) DrawCustomers(screen, now);
        screen.Art("Truck0/gameplay/truck0-bg", {0, 0, 3840, 2560});
        GameplayTipJarView::Draw(screen, {565, 906}, {.Coins = 4, .BouncedAt = now / 2000 * 2000, .RemindedAt = now / 5000 * 5000}, now);
        GameplayFooterView::Draw(screen, "Truck0", {.Money = "248", .Level = "12", .RemainingMilliseconds = 120'000 - now,
            .Satisfaction = 60, .Stars = 1, .TrashText = "TRASH"});
    }

private:
    void DrawCustomers(const Canvas& screen, std::int64_t now) {
        std::vector<GameplayCustomer> customers;
        int place = 0;
        for (int index = 0; index < 8; ++index) {
            const std::int64_t came = index * 1800, served = 9000 + index * 2500;
            if (now < came || now >= served + 1500) continue;
            const float target = 816.f + 421 * std::min(place, 4);
            const float x = std::max(target, 3960 - (now - came) * 0.5716f);
            const Mood mood = now >= served ? index % 3 == 2 ? Mood::Failed : Mood::Served : x > target ? Mood::WalkingIn : Mood::Waiting;
            customers.push_back({index, mood, x});
            if (now < served) ++place;
        }
        queue.Update(now, customers);
        const Canvas canvas = GameplayCustomerView::CustomerCanvas(screen);
        for (const auto& customer : customers) {
            const auto pose = queue.At(customer.Sequence);
            GameplayCustomerView::DrawBody(canvas, nullptr, customer.Sequence, pose.X, pose.Frame);
            if (customer.Mood != Mood::Waiting) continue;
            const auto bubble = view.DrawBubble(canvas, pose.X, 1 + customer.Sequence % 2, 1 - now % 9000 / 9000.f);
            GameplayCustomerView::DrawTick(canvas, bubble.Item(0, {}, true));
        }
    }

    GameplayCustomerQueue queue;
    GameplayCustomerView view;
    std::int64_t last = 0;
};

const AddSample counter("counter", [] {
    return [counter = std::make_shared<Counter>()](const Canvas& screen) { counter->Draw(screen); };
});

const AddSample pause("pause", [] {
    return [counter = std::make_shared<Counter>()](const Canvas& screen) {
        static const PopupOpeningAnimation opening;
        counter->Draw(screen);
        GameplayModalView::DrawPause(screen, opening, LocalizedTextRendering::Resolve("gameplay.resume", "RESUME"));
    };
});

const AddSample leave("leave", [] {
    return [counter = std::make_shared<Counter>()](const Canvas& screen) {
        static const PopupOpeningAnimation opening;
        counter->Draw(screen);
        GameplayModalView::DrawReturn(screen, opening, LocalizedTextRendering::Resolve("gameplay.exit-confirmation",
            "Are you sure you want to exit the game? The current progress will be lost."),
            LocalizedTextRendering::Resolve("gameplay.exit", "EXIT GAME"));
    };
});

}  // namespace

}  // namespace Pelmora::Gallery
