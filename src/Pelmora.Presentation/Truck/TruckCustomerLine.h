#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "Pelmora.Presentation/Gameplay/GameplayCustomerQueue.h"
#include "Pelmora.Presentation/Gameplay/GameplayCustomerView.h"

namespace Pelmora::Presentation {

struct TruckCustomer : GameplayCustomer {
    std::int64_t ReactedAt = 0;  // when it was served or lost its patience
    float Patience = 1;          // that is left while it waits, from 0 to 1
    int ItemCount = 1;           // that it ordered
};

// What a customer in one of these states of a truck's rules is like.
template <class State>
GameplayCustomerMood MoodOf(State state) {
    switch (state) {
        case State::WalkingIn: return GameplayCustomerMood::WalkingIn;
        case State::Waiting: return GameplayCustomerMood::Waiting;
        case State::TimedOut: return GameplayCustomerMood::Failed;
        default: return GameplayCustomerMood::Served;
    }
}

// The customers in front of a truck during one run. Those who are done show it for a moment; then they are gone, and a
// little later the queue moves up.
class TruckCustomerLine {
public:
    // Once per painted frame, with all customers of the run, the first in the queue first, and the time of the run.
    void Update(std::int64_t nowMilliseconds, std::span<const TruckCustomer> customers);

    // `travel` is where the run takes place; null without travel.
    void DrawBodies(const Canvas& screen, const Core::Domain::TravelRunContext* travel);

    struct Order {
        Presentation::Canvas Canvas;
        GameplayOrderBubble Bubble;

        // Where the upper left corner of something that was ordered lies. What is delivered has a tick there instead.
        std::optional<Vec2> Place(int item, Vec2 size, bool isDelivered) const;
    };
    // An empty bubble over a customer.
    Order DrawOrder(const Canvas& screen, const TruckCustomer& customer);

private:
    std::vector<GameplayCustomer> queueing;
    std::vector<std::int64_t> seen;
    GameplayCustomerQueue queue;
    GameplayCustomerView view;
    std::map<std::int64_t, std::array<std::string, 5>> art;  // by customer and frame
};

}  // namespace Pelmora::Presentation
