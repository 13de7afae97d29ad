#pragma once

#include <string>
#include <vector>

#include "Pelmora.Research/Runs/ITruckResearch.h"

namespace Pelmora::Research {

// A truck whose runs depend on nothing but what its player has bought: the level only opens the shop.
class ShopTruckResearch : public ITruckResearch {
public:
    const Core::Application::TruckContent& Content() const final { return content; }

    std::unique_ptr<Core::Domain::TruckRun> Create(Core::Domain::RunSessionId id, std::uint64_t seed, std::int32_t,
        std::span<const std::string> purchasedItemIds) const final {
        return Create(std::move(id), seed, purchasedItemIds);
    }
    // With all that the shop has offered so far.
    BeginRun AtLevel(std::int32_t level, std::uint64_t seed) const final;
    std::unique_ptr<Core::Domain::TruckRun> Rebuild(const RunTrace& trace) const final;

protected:
    using PurchasedItems = std::span<const std::string>;

    explicit ShopTruckResearch(Core::Application::TruckContent content) : content(std::move(content)) {}

    virtual std::unique_ptr<Core::Domain::TruckRun> Create(
        Core::Domain::RunSessionId id, std::uint64_t seed, PurchasedItems items) const = 0;

private:
    const Core::Application::TruckContent content;
};

}  // namespace Pelmora::Research
