#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace Pelmora::Presentation {

enum class GameplayCustomerMood { WalkingIn, Waiting, Served, Failed };

// The state of a customer in the rules of a truck.
struct GameplayCustomer {
    std::int64_t Sequence;  // number of the customer, in the order of arrival
    GameplayCustomerMood Mood;
    float X;                // position in design units
};

// Calculates where customers stand on the screen. In a truck's rules, customers move up at once; on the screen, they
// walk. While a served or angry customer reacts, the customers behind stand still.
class GameplayCustomerQueue {
public:
    struct Pose {
        float X;
        int Frame;  // 0 and 1 walking, 2 waiting, 3 happy, 4 upset
    };

    // Call this once per painted frame, with the run's time and all visible customers in the order of the queue.
    void Update(std::int64_t nowMilliseconds, std::span<const GameplayCustomer> customers);
    Pose At(std::int64_t sequence) const;

    // New customers show their order for this time before they move up in the queue.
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
    std::vector<Walker> walkers;
    std::vector<Walker> next;  // only used inside Update(); kept to reuse its memory
};

}  // namespace Pelmora::Presentation
