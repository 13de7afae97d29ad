/*
 * Tests how customers are shown, as opposed to where the rules of a run put them. The rules may
 * move a customer to a new place at once, and GameplayCustomerQueue turns that into steady walking
 * without overlaps. Each frame passes the current customers to Update, and At then gives the
 * position and picture of one of them by its sequence number. A small model of a truck feeds the
 * long random test, while the others use fixed times in milliseconds. The view's colours and
 * layout are checked by plain calculation.
 */
#include <algorithm>
#include <map>
#include <optional>
#include <vector>

#include <gtest/gtest.h>

#include "Pelmora.Presentation/Gameplay/GameplayCustomerQueue.h"
#include "Pelmora.Presentation/Gameplay/GameplayCustomerView.h"

namespace Pelmora::Presentation {
namespace {

using Mood = GameplayCustomerMood;

// Places are 421 apart, counted from the counter: 816, 1237, 1658 and so on.
constexpr float Place(int slot) {
    return 816.f + 421 * slot;
}

// Simplified rules of a truck: customers walk in, wait, react when they are served, and leave.
class Truck {
public:
    // ReactsSince is -1 until the customer is served. Slot is the place in the queue, with 0 at
    // the front.
    struct Customer {
        std::int64_t Sequence, StartedAt, ReactsSince = -1;
        int Slot;
    };
    std::vector<Customer> Customers;

    void Arrive(std::int64_t now) {
        // Customers who are reacting no longer count, so a newcomer may get a place while somebody
        // served still stands there.
        if (Queue() < 5) Customers.push_back({next++, now, -1, Queue()});
    }
    void Serve(int index, std::int64_t now) {
        auto& served = Customers[index];
        // Ignores customers who already react or are still walking. The exact comparison works
        // because X returns Place itself once the customer has arrived.
        if (served.ReactsSince >= 0 || X(served, now) != Place(served.Slot)) return;
        served.ReactsSince = now;
        // As in the game, the customers behind get their new positions at once, and then walk there.
        for (auto& other : Customers)
            if (other.Slot > served.Slot && other.ReactsSince < 0) --other.Slot;
    }
    std::vector<GameplayCustomer> Shown(std::int64_t now) {
        // A reaction lasts 1500 ms. Removing customers shifts the indexes that Serve takes, so an
        // index is good only until the next call.
        std::erase_if(
            Customers, [&](const auto& one) { return one.ReactsSince >= 0 && now >= one.ReactsSince + 1500; });
        std::vector<GameplayCustomer> shown;
        for (const auto& one : Customers) {
            const float x = X(one, now);
            const Mood inQueue = x > Place(one.Slot) ? Mood::WalkingIn : Mood::Waiting;
            shown.push_back({one.Sequence, one.ReactsSince >= 0 ? Mood::Served : inQueue, x});
        }
        return shown;
    }

private:
    static float X(const Customer& one, std::int64_t now) {
        // Walks 3144 units in 5500 ms, so the front place is reached after exactly that time: 3960
        // - 3144 = 816.
        return std::max(Place(one.Slot), 3960 - (now - one.StartedAt) * 3144.f / 5500);
    }
    int Queue() const {
        return static_cast<int>(std::ranges::count_if(Customers, [](const auto& one) { return one.ReactsSince < 0; }));
    }

    std::int64_t next = 1;
};

TEST(GameplayCustomerQueueTests, CustomersNeitherJumpNorOverlap) {
    int reactions = 0;
    for (int run = 0; run < 40; ++run) {
        Truck truck;
        GameplayCustomerQueue queue;
        std::map<std::int64_t, float> lastPositions;
        // The seed depends on the run alone, so a failure can be repeated. The unsigned arithmetic
        // may wrap, and the shift by 8 keeps the value positive as an int.
        unsigned random = run * 7919 + 1;
        const auto roll = [&](int below) {
            return static_cast<int>((random = random * 1664525 + 1013904223) >> 8) % below;
        };
        std::int64_t last = 0, nextArrival = 0, nextService = 4000;
        // A frame takes 15 to 18 ms, so the steps are uneven as in a real game.
        for (std::int64_t now = 0; now < 120'000; now += 15 + roll(4)) {
            if (now >= nextArrival) {
                truck.Arrive(now);
                nextArrival = now + 738 + roll(4000);
            }
            if (now >= nextService && !truck.Customers.empty()) {
                truck.Serve(roll(static_cast<int>(truck.Customers.size())), now);
                ++reactions;
                nextService = now + 300 + roll(3000);
            }
            const auto customers = truck.Shown(now);
            queue.Update(now, customers);

            std::optional<float> ahead;
            for (const auto& customer : customers) {
                const float x = queue.At(customer.Sequence).X;
                // Customers come in order of arrival, the front one first. Neighbours must stay a
                // whole place of 421 apart, less a little for rounding.
                if (ahead) ASSERT_GE(x - *ahead, 420.9f) << "run " << run << " at " << now;
                if (const auto known = lastPositions.find(customer.Sequence); known != lastPositions.end()) {
                    ASSERT_LE(x, known->second);
                    // Moving up is the fastest walk, 421 / 650 = 0.648 per ms, and 0.67 leaves
                    // some room. A larger step would look like a jump.
                    ASSERT_GE(x, known->second - 0.67f * (now - last));
                    if (customer.Mood == Mood::Served) ASSERT_EQ(x, known->second);
                }
                lastPositions[customer.Sequence] = x;
                ahead = x;
            }
            last = now;
        }
    }
    EXPECT_GT(reactions, 1000);
}

TEST(GameplayCustomerQueueTests, ShowsCustomersWalkingWaitingAndReacting) {
    GameplayCustomerQueue queue;
    const auto frame = [&](std::int64_t now, Mood mood, float x) {
        const GameplayCustomer customer{7, mood, x};
        queue.Update(now, {&customer, 1});
        return queue.At(7).Frame;
    };
    frame(1000, Mood::WalkingIn, 1300);
    // The walk alternates between pictures 0 and 1. Picture 2 is for waiting, 3 for served and 4
    // for failed.
    EXPECT_EQ(frame(1016, Mood::WalkingIn, 1290), 0);
    EXPECT_EQ(frame(1200, Mood::WalkingIn, 1270), 0);
    EXPECT_EQ(frame(1320, Mood::WalkingIn, 1250), 1);
    EXPECT_EQ(frame(1320, Mood::WalkingIn, 1250), 1) << "a run that stands still changes nothing";
    frame(1345, Mood::Waiting, 1237);
    EXPECT_EQ(frame(1400, Mood::Waiting, 1237), 2);
    // The order appeared at 1345 ms. The customer shows it for 300 ms and moves up only then.
    EXPECT_EQ(frame(1639, Mood::Waiting, 816), 2);
    EXPECT_EQ(queue.At(7).X, 1237);
    // The 300 ms end at 1645, between this frame and the one before.
    frame(1660, Mood::Waiting, 816);
    EXPECT_LT(queue.At(7).X, 1237);
    EXPECT_EQ(frame(1700, Mood::Served, 816), 3);
    EXPECT_EQ(frame(1700, Mood::Failed, 816), 4);
}

TEST(GameplayCustomerQueueTests, CustomersMoveUpOnlyWhenTheServedCustomerHasLeft) {
    GameplayCustomerQueue queue;
    const auto last = [&](std::int64_t now, std::vector<GameplayCustomer> customers) {
        queue.Update(now, customers);
        return queue.At(3).X;
    };
    last(0, {{1, Mood::Waiting, Place(0)}, {2, Mood::Waiting, Place(1)}, {3, Mood::Waiting, Place(2)}});
    // 325 ms are half of the 650 for one place, so half of 421 is left to walk.
    last(325, {{2, Mood::Waiting, Place(0)}, {3, Mood::Waiting, Place(1)}});
    EXPECT_NEAR(queue.At(3).X, Place(1) + 210.5f, 0.1f) << "a place takes 650 ms";
    // Customer 3 stands still between two places, although 1675 ms have passed, because the one
    // ahead is reacting.
    EXPECT_NEAR(last(2000, {{2, Mood::Served, Place(0)}, {3, Mood::Waiting, Place(1)}}), Place(1) + 210.5f, 0.1f);
    // The rest is 210.5 + 421 = 631.5 units, which takes 975 of the 1000 ms.
    EXPECT_EQ(last(3000, {{3, Mood::Waiting, Place(0)}}), Place(0));
}

TEST(GameplayCustomerViewTests, PatienceRunsOutClockwiseAndTurnsRed) {
    const Color cream = Color::Bytes(245, 239, 228), light = Color::Bytes(224, 174, 155),
                red = Color::Bytes(225, 125, 111);
    const auto pie = GameplayCustomerView::PieColor;
    EXPECT_EQ(pie(100, 0.1f, 0.9f), cream);
    EXPECT_EQ(pie(50, 0.5f, 0.5f), light) << "the right half is spent";
    EXPECT_EQ(pie(50, -0.5f, 0.5f), cream);
    // The spent part changes from light to red somewhere between 50 and 25 percent.
    EXPECT_EQ(pie(25, 0.5f, 0.5f), red);
    EXPECT_EQ(pie(0, -0.1f, 0.9f), red);
    // This point is 1.27 from the centre and so outside the circle, where the colour is
    // transparent.
    EXPECT_EQ(pie(50, 0.9f, 0.9f).A, 0);
}

TEST(GameplayCustomerViewTests, PlacesOrderedItemsInsideTheBubble) {
    const GameplayOrderBubble one({100, 460, 430, 341}, 1), two({100, 460, 430, 341}, 2);
    // A single item is centred on the bubble: 100 + 430 / 2 - 200 / 2 = 215. With two, the centres
    // move to 260 and 425. The small version measures 84 by 85 but keeps its centre at the same
    // height, 606.5.
    EXPECT_EQ(one.Item(0, {200, 180}), (Rect{215, 516.5f, 200, 180}));
    EXPECT_EQ(two.Item(0, {200, 180}), (Rect{160, 516.5f, 200, 180}));
    EXPECT_EQ(two.Item(1, {200, 180}, true), (Rect{383, 564, 84, 85}));
    // The twelve guests take turns: 9 + 2 gives c11, and 10 + 2 = 12 wraps round to c0. The last
    // number is the picture from the queue.
    EXPECT_EQ(GameplayCustomerView::BodyArt(nullptr, 9, 2), "Truck0/customer/c11-2");
    EXPECT_EQ(GameplayCustomerView::BodyArt(nullptr, 10, 2), "Truck0/customer/c0-2");
}

}  // namespace
}  // namespace Pelmora::Presentation
