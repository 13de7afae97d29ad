/*
 * Holds the price list of one truck's shop and checks it once, in the constructor, so the lookups
 * can rely on its rules. The constructor also computes the fingerprint from the table's name and
 * each item in shelf order. Require finds a single item, and RequireOwned builds on it to turn
 * saved ids into a checked list. Both translate old ids with CanonicalOwnedItemId first.
 */
#pragma once

#include <algorithm>
#include <concepts>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Commerce/ITruckShopPurchaseCatalog.h"
#include "Pelmora.Core.Application/Commerce/TruckShopItem.h"
#include "Pelmora.Core.Domain/Configuration/TablesOf.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Core::Application {

// The unique name of a TruckShopCatalog: the three fields joined. New catalogs need only Start. The names of older ones
// also contain the SHA-256 of their price list.
struct ShopTableName {
    std::string Start;
    std::string SourceSha256 = {};
    std::string End = {};
};

// All items that a truck's shop sells: first equipment, then decorations. A new version of the catalog must still
// contain all items of the older versions, because players may own them.
template <std::derived_from<TruckShopItem> Item>
class TruckShopCatalog : public ITruckShopPurchaseCatalog {
public:
    using Shelf = std::vector<Item>;

    const std::string& TruckId() const final { return truckId; }
    const std::string& Fingerprint() const final { return fingerprint; }
    const std::vector<std::string>& ItemIds() const final { return itemIds; }
    const Shelf& Items() const { return items; }
    const std::string& SourceSha256() const { return sourceSha256; }

    const Item& Require(std::string_view itemId) const {
        // The result refers to an element of items, so it is valid only as long as the catalog
        // exists.
        const auto item = std::ranges::find(items, CanonicalOwnedItemId(itemId), &Item::ItemId);
        if (item == items.end())
            throw Platform::KeyNotFoundException("Unknown " + shopName + " shop item: " + std::string(itemId));
        return *item;
    }
    const TruckShopPurchaseDefinition& RequirePurchase(std::string_view itemId) const final { return Require(itemId); }

    // Returns the player's items in the order of the shop. Throws if an item is unknown or its prerequisite is missing.
    std::vector<const Item*> RequireOwned(std::span<const std::string> purchasedItemIds) const {
        std::vector<const Item*> owned;
        for (const auto& itemId : purchasedItemIds) owned.push_back(&Require(itemId));
        // All pointers lead into the same vector, so sorting by address gives the shelf order.
        std::ranges::sort(owned);
        // An old and a new id of one item lead to the same pointer. Sorting puts such duplicates
        // side by side, which unique needs.
        owned.erase(std::ranges::unique(owned).begin(), owned.end());
        for (const Item* item : owned) {
            const auto& needed = item->PrerequisiteItemId;
            const bool isMissing = !needed.empty() && std::ranges::find(owned, needed, &Item::ItemId) == owned.end();
            if (isMissing)
                throw Platform::InvalidOperationException(
                    "Purchased ownership is missing prerequisite " + needed + " for " + item->ItemId + ".");
        }
        return owned;
    }

protected:
    TruckShopCatalog(std::string truck, std::string shop, const ShopTableName& name, Shelf shelf)
        : truckId(std::move(truck)), shopName(std::move(shop)), items(std::move(shelf)),
          sourceSha256(name.SourceSha256) {
        if (!sourceSha256.empty() && !Platform::IsSha256Hex(sourceSha256))
            throw Platform::ArgumentException("A " + truckId + " shop table has the SourceSha256 \"" + sourceSha256 +
                    "\". Expected: 64 characters 0-9 and a-f, or none for a new table.",
                "name");
        // Any change to the name, an item's canonical text or the order of the items gives another
        // fingerprint, and recorded purchases contain the old one.
        auto canonical = name.Start + name.SourceSha256 + name.End;
        const auto require = [](const Item& item, bool fulfilled, const char* rule) {
            if (!fulfilled) throw Platform::ArgumentException(rule, item.ItemId);
        };
        for (const auto& item : items) {
            require(item, std::ranges::find(itemIds, item.ItemId) == itemIds.end(), "Shop item IDs must be unique.");
            // Looks only at the item before: in the order e1, d1, e2 the check fails at e2,
            // because d1 precedes it.
            require(item, itemIds.empty() || item.IsDecoration() || itemIds.back().front() != 'd',
                "All equipment must precede decorations in shelf order.");
            // Added after the check for uniqueness, or each item would find itself.
            itemIds.push_back(item.ItemId);
            canonical += "\n" + item.CaptureCanonical();
        }
        // Needs a second pass, because only the complete list can tell an unknown prerequisite
        // from one that comes too late.
        for (const auto& item : items) {
            if (item.PrerequisiteItemId.empty()) continue;
            const auto needed = std::ranges::find(itemIds, item.PrerequisiteItemId);
            require(item, needed != itemIds.end(), "Every prerequisite must reference an earlier source row.");
            // An item that names itself fails too, since both positions are equal. As each step
            // leads to an earlier item, chains can't form a circle.
            require(item, needed < std::ranges::find(itemIds, item.ItemId),
                "Prerequisite chains must be acyclic and ordered.");
        }
        fingerprint = Platform::Sha256Hex(canonical);
    }

private:
    std::string truckId, shopName;
    Shelf items;
    // The ids of items in the same order, kept so that ItemIds can return a reference.
    std::vector<std::string> itemIds;
    std::string sourceSha256, fingerprint;
};

}  // namespace Pelmora::Core::Application
