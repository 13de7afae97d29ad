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
    std::int64_t ReactedAt = 0;  // when the customer was served or lost patience
    float Patience = 1;          // remaining patience, from 0 to 1
    int ItemCount = 1;           // number of ordered items
};

// Converts a customer's state in the rules of a truck to the mood that the screen shows.
template <class State>
GameplayCustomerMood MoodOf(State state) {
    switch (state) {
        case State::WalkingIn: return GameplayCustomerMood::WalkingIn;
        case State::Waiting: return GameplayCustomerMood::Waiting;
        case State::TimedOut: return GameplayCustomerMood::Failed;
        default: return GameplayCustomerMood::Served;
    }
}

// The customers in front of a truck. A customer who was served or lost patience reacts and disappears; then the others
// move up.
class TruckCustomerLine {
public:
    // Call this once per painted frame, with the run's time and all customers who have come, in the order of the queue.
    void Update(std::int64_t nowMilliseconds, std::span<const TruckCustomer> customers);

    // Draws the customers without their orders. `travel` has the run's location; null if the game has no travel.
    void DrawBodies(const Canvas& screen, const Core::Domain::TravelRunContext* travel);

    struct Order {
        Presentation::Canvas Canvas;
        GameplayOrderBubble Bubble;

        // Returns the upper left corner for an ordered item. If it is delivered, draws a tick instead and returns none.
        std::optional<Vec2> Place(int item, Vec2 size, bool isDelivered) const;
    };
    // Draws an empty order bubble above a customer.
    Order DrawOrder(const Canvas& screen, const TruckCustomer& customer);

private:
    std::vector<GameplayCustomer> queueing;
    std::vector<std::int64_t> visible;
    GameplayCustomerQueue queue;
    GameplayCustomerView view;
    std::map<std::int64_t, std::array<std::string, 5>> art;  // paths of pictures, by customer and frame
};

}  // namespace Pelmora::Presentation
