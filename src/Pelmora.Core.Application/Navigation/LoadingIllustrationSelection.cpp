/*
 * Picks the keys of one character and two different foods and shuffles them. The version with a
 * seed only creates a random stream for the other version, which makes all five draws in a fixed
 * order.
 */
#include "Pelmora.Core.Application/Navigation/LoadingIllustrationSelection.h"

#include <utility>

#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Core::Application {

std::vector<std::string> LoadingIllustrationSelection::Create(std::uint64_t seed) {
    const auto random =
        Domain::DeterministicRandomStreamFactory::Shared().Create(seed, "navigation.loading-illustrations.v1");
    return Create([&](int count) { return Domain::OrderRandomSampler::RejectionIndex(*random, count); });
}

std::vector<std::string> LoadingIllustrationSelection::Create(const std::function<int(int)>& nextIndex) {
    // Checks each index from the callback, because a wrong one could name an unknown picture or
    // reach outside `keys`.
    const auto draw = [&](int count) {
        const int index = nextIndex(count);
        if (index < 0 || index >= count)
            throw Platform::InvalidOperationException("The loading illustration random index is out of range.");
        return index;
    };
    const int character = draw(CharacterCount);
    const int food = draw(FoodCount);
    // Draws from one food fewer. If `food` is 3, a draw of 2 stays 2 and a draw of 3 becomes 4.
    int otherFood = draw(FoodCount - 1);
    if (otherFood >= food) ++otherFood;  // skips `food`, so that the two dishes differ

    std::vector<std::string> keys{
        "load-c" + std::to_string(character), "load-f" + std::to_string(food), "load-f" + std::to_string(otherFood)};
    for (int last = 2; last > 0; --last) std::swap(keys[last], keys[draw(last + 1)]);  // shuffles the keys
    return keys;
}

}  // namespace Pelmora::Core::Application
