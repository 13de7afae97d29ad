#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace Pelmora::Presentation {

enum class GameplayCustomerMood { WalkingIn, Waiting, Served, Failed };

// A customer as the rules of a truck see it.
struct GameplayCustomer {
    std::int64_t Sequence;  // counts up in the order of arrival
    GameplayCustomerMood Mood;
    float X;                // its place in the queue, or how far it has walked
};

// Where customers stand on the screen. The rules decide who belongs where, at once; here everybody walks there, keeps
// their distance to the one ahead, and stands still to show joy or anger. Whoever waits behind looks on until that is
// over. Nobody jumps or passes through another.
class GameplayCustomerQueue {
public:
    struct Pose {
        float X;
        int Frame;  // 0 and 1 walking, 2 waiting, 3 happy, 4 upset
    };

    // Once per painted frame, with the customers to be shown, the first in the queue first, and the time of the run.
    void Update(std::int64_t nowMilliseconds, std::span<const GameplayCustomer> customers);
    Pose At(std::int64_t sequence) const;

    // How long an order is on show before its customer first moves up.
    static constexpr std::int64_t OrderRevealMilliseconds = 300;

private:
    struct Walker {
        std::int64_t Sequence;
        float X, FirstPlace;
        GameplayCustomerMood Mood;
        std::int64_t WalkingSince = -1;  // while it moves
        std::int64_t OrderShownAt = -1;
        bool CameWalking;
    };

    std::int64_t now = 0;
    std::vector<Walker> walkers, next;  // the second is for the next update
};

}  // namespace Pelmora::Presentation
