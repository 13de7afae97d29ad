#pragma once

#include <memory>
#include <span>
#include <string>

#include "Pelmora.Core.Application/Commerce/ITruckShopPurchaseCatalog.h"
#include "Pelmora.Research/Runs/ITruckResearch.h"

namespace Pelmora::Research {

// A truck whose runs depend on nothing but what its player has bought.
class ShopTruckResearch : public ITruckResearch {
public:
    std::string_view TruckId() const final { return catalog->TruckId(); }

    // With all that the shop has offered so far.
    BeginRun AtLevel(std::int32_t level, std::uint64_t seed) const final;
    BeginRun AtRandom(std::uint64_t seed, Core::Domain::IRandomSource& random) const final;
    std::unique_ptr<Core::Domain::TruckRun> Rebuild(const RunTrace& trace) const final;

protected:
    using Catalog = Core::Application::ITruckShopPurchaseCatalog;
    using PurchasedItems = std::span<const std::string>;

    explicit ShopTruckResearch(std::shared_ptr<const Catalog> catalog) : catalog(std::move(catalog)) {}

    virtual std::unique_ptr<Core::Domain::TruckRun> Create(
        Core::Domain::RunSessionId id, std::uint64_t seed, PurchasedItems items) const = 0;

private:
    BeginRun Begin(const std::string& sessionId, std::uint64_t seed, std::vector<std::string> items) const;
    std::vector<std::string> PurchasesAt(std::int32_t level) const;

    const std::shared_ptr<const Catalog> catalog;
};

}  // namespace Pelmora::Research
