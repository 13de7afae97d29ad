#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace Pelmora::Presentation {

enum class GameplayCustomerMood { WalkingIn, Waiting, Served, Failed };

// The state of a customer in the rules of a truck.
struct GameplayCustomer {
    std::int64_t Sequence;  // counts up in the order of arrival
    GameplayCustomerMood Mood;
    float X;                // position in the queue, or on the way there
};

// Calculates where customers stand on the screen. In the rules, customers change their positions at once; on the
// screen, they walk there and keep their distance from the customer ahead. A served or angry customer stands still to
// react, and the customers behind wait until the reaction is over.
class GameplayCustomerQueue {
public:
    struct Pose {
        float X;
        int Frame;  // 0 and 1 walking, 2 waiting, 3 happy, 4 upset
    };

    // Call this once per painted frame, with the run's time and all visible customers in the order of the queue.
    void Update(std::int64_t nowMilliseconds, std::span<const GameplayCustomer> customers);
    Pose At(std::int64_t sequence) const;

    // A new customer does not move up in the queue before the order has been visible for this time.
    static constexpr std::int64_t OrderRevealMilliseconds = 300;

private:
    struct Walker {
        std::int64_t Sequence;
        float X;
        GameplayCustomerMood Mood;
        std::int64_t WalkingSince = -1;  // -1 while the customer stands still
        std::int64_t OrderShownAt = -1;  // when the customer's order appeared; -1 before that
        float OrderShownX = 0;           // the customer's position when the order appeared
        bool CameWalking;
    };

    std::int64_t now = 0;
    std::vector<Walker> walkers, next;  // Update() fills `next` and then swaps both
};

}  // namespace Pelmora::Presentation
