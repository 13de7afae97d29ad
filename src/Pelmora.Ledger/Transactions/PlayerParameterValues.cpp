/*
 * Checks a set of player values and converts it to and from one exact JSON text. The constructor
 * enforces the ranges and brings the item ids into one fixed order. Parse reads the fields, builds
 * the object with that same constructor and then compares the text of ToCanonicalJson with its
 * input, so equal values have equal texts. This lets a ledger entry store the text, hash it and
 * compare it as a plain string. Matches answers a looser question, because a request may leave out
 * the items of a truck.
 */
#include "Pelmora.Ledger/Transactions/PlayerParameterValues.h"

#include <algorithm>

#include "Pelmora.Core.Application/Persistence/SaveGamePayloadDocument.h"
#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Sha256.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Ledger {

using Core::Application::CanonicalJson;
using Core::Application::JsonValue;
using Platform::ArgumentException;
using Platform::InvalidDataException;
using Platform::RequireData;

namespace {

constexpr std::string_view Coins = "coinBalance", Gems = "gemBalance", Trucks = "ownedTrucksMask",
                           Locations = "unlockedLocationsMask", Schema = "schemaVersion";
constexpr std::array<std::string_view, 3> Levels{"truck0Level", "truck1Level", "truck2Level"};
// The items of a truck are a JSON array that is itself stored as a string, so reading them takes a
// second parse in ReadItemIds. The position in these arrays is the truck's number, as in Levels.
constexpr std::array<std::string_view, 3> ItemLists{
    "truck0PurchasedItemsJson", "truck1PurchasedItemsJson", "truck2PurchasedItemsJson"},
    Fingerprints{"truck0CatalogFingerprint", "truck1CatalogFingerprint", "truck2CatalogFingerprint"};
constexpr std::int32_t Version = 1;
// With three trucks this is (1 << 3) - 1 = 7.
constexpr std::int32_t AllTrucks = (1 << PlayerParameterValues::TruckIds.size()) - 1;  // one bit for each truck

std::vector<std::string> ReadItemIds(std::string_view json) {
    constexpr auto NoArray = "Editor purchased IDs must be a valid array.";
    JsonValue list;
    try {
        // A syntax error becomes an InvalidDataException, so that Parse reports broken inner text
        // in the same way as other bad data. The original error stays attached.
        list = CanonicalJson::Parse(json);
    } catch (const Platform::JsonException&) {
        throw InvalidDataException(NoArray, std::current_exception());
    }
    RequireData(list.IsArray(), NoArray);
    std::vector<std::string> itemIds;
    for (const auto& item : list.Items()) {
        RequireData(item.AsText().has_value(), "Editor purchased IDs must be a string array.");
        itemIds.emplace_back(*item.AsText());
    }
    return itemIds;
}

}  // namespace

PlayerParameterValues::PlayerParameterValues(PlayerParameterFields fields) : PlayerParameterFields(std::move(fields)) {
    Platform::RequireAtLeast(CoinBalance, 0, "coinBalance");
    Platform::RequireAtLeast(GemBalance, 0, "gemBalance");
    Platform::RequireRange(OwnedTrucksMask, 1, AllTrucks, "ownedTrucksMask");
    Platform::RequireAtLeast(UnlockedLocationsMask, 0, "unlockedLocationsMask");
    // The range check is not enough: a mask of 6 lies between 1 and 7 but has only the bits of
    // trucks 1 and 2.
    if (!IsTruckUnlocked(0)) throw ArgumentException("Truck 0 must remain owned.", "ownedTrucksMask");
    for (const auto level : TruckLevels)
        if (level < 1 || level > 99)
            throw Platform::ArgumentOutOfRangeException("level", "Player levels start at 1 and end at 99.");
    for (auto& items : PurchasedItems) {
        // A truck without a list is skipped here and stays without one. An empty list is kept as a
        // list, which Matches treats differently.
        if (!items) continue;
        // Checks only the form of the fingerprint. Whether the configuration has such a catalog is
        // decided where the items are encoded.
        if (!Platform::IsSha256Hex(items->CatalogFingerprint))
            throw ArgumentException("A purchase snapshot requires its catalog SHA-256 fingerprint.");
        if (std::ranges::any_of(items->ItemIds, Platform::IsBlank))
            throw ArgumentException("Purchased item IDs cannot be empty.");
        // Sorting has to come first because unique removes only equal neighbours: b, a, b becomes
        // a, b, b and then a, b.
        std::ranges::sort(items->ItemIds, Platform::OrdinalLess());
        const auto repeated = std::ranges::unique(items->ItemIds);
        items->ItemIds.erase(repeated.begin(), repeated.end());
    }
}

PlayerParameterValues PlayerParameterValues::Parse(std::string_view json) {
    constexpr auto Invalid = "The Editor player parameter request is invalid.";
    const auto document = Core::Application::SaveGamePayloadDocument::Parse(json);
    const auto& root = document.Root();
    const auto number = [&](std::string_view name, std::int64_t least, std::int64_t most) {
        const auto value = root.ReadInteger(name);
        // A result without a value fails in the same way as a number outside the limits.
        RequireData(value && *value >= least && *value <= most, Invalid);
        return *value;
    };
    const auto number32 = [&](std::string_view name, std::int32_t least, std::int32_t most) {
        // The cast loses nothing, because number has already kept the value within limits that are
        // 32-bit themselves.
        return static_cast<std::int32_t>(number(name, least, most));
    };

    number32(Schema, Version, Version);  // throws if the text has another version
    PlayerParameterFields fields{
        .CoinBalance = number(Coins, 0, INT64_MAX),
        .GemBalance = number(Gems, 0, INT64_MAX),
        .OwnedTrucksMask = number32(Trucks, 1, AllTrucks),
        .UnlockedLocationsMask = number32(Locations, 0, INT32_MAX),
    };
    RequireData(fields.OwnedTrucksMask & 1, Invalid);
    std::ranges::transform(Levels, fields.TruckLevels.begin(), [&](auto name) { return number32(name, 1, 99); });
    std::size_t count = 5 + Levels.size();  // the five numbers above and the levels
    for (std::size_t i = 0; i < ItemLists.size(); ++i) {
        const auto *items = root.Find(ItemLists[i]), *fingerprint = root.Find(Fingerprints[i]);
        // The list and the fingerprint must be both present or both absent.
        RequireData(!items == !fingerprint, Invalid);
        if (!items) continue;
        count += 2;
        RequireData(items->AsText() && fingerprint->AsText(),
            "Editor purchases require both an item snapshot and a catalog fingerprint.");
        fields.PurchasedItems[i] = {ReadItemIds(*items->AsText()), std::string(*fingerprint->AsText())};
    }
    // Rejects members that were not read above. A text without items has 8 members, and each truck
    // with items adds 2, so the largest has 14.
    RequireData(root.Members().size() == count, Invalid);
    try {
        PlayerParameterValues values(std::move(fields));
        // The constructor has sorted the ids by now, so a text that lists b before a gives a
        // different text here and is rejected, as is one with a repeated id.
        RequireData(
            values.ToCanonicalJson() == json, "Player parameters must use their exact canonical representation.");
        return values;
    } catch (const ArgumentException&) {
        // The constructor reports bad values as argument errors. Here the values come from a text,
        // so the error becomes one about data.
        throw InvalidDataException("Editor purchase snapshots are invalid.", std::current_exception());
    }
}

std::string PlayerParameterValues::ToCanonicalJson() const {
    auto request = JsonValue::Object({{Schema, Version}, {Coins, CoinBalance}, {Gems, GemBalance},
        {Trucks, OwnedTrucksMask}, {Locations, UnlockedLocationsMask}});
    for (std::size_t i = 0; i < Levels.size(); ++i) request.Set(Levels[i], TruckLevels[i]);
    for (std::size_t i = 0; i < ItemLists.size(); ++i) {
        if (!PurchasedItems[i]) continue;
        const auto& ids = PurchasedItems[i]->ItemIds;
        // The array is turned into text first and set as a string, which is the form that
        // ReadItemIds expects.
        request.Set(ItemLists[i], CanonicalJson::Serialize(JsonValue::Array({ids.begin(), ids.end()})));
        request.Set(Fingerprints[i], PurchasedItems[i]->CatalogFingerprint);
    }
    return CanonicalJson::Serialize(request);
}

// The two sides are not interchangeable: this object is the request and `current` is the state of
// the player. A truck without a list in the request matches whatever the player has, but a
// requested list needs an equal one in `current`.
bool PlayerParameterValues::Matches(const PlayerParameterValues& current) const {
    const auto areAsAsked = [](const std::optional<Items>& asked, const std::optional<Items>& present) {
        return !asked ||
            (present && asked->ItemIds == present->ItemIds && asked->CatalogFingerprint == present->CatalogFingerprint);
    };
    return CoinBalance == current.CoinBalance && GemBalance == current.GemBalance &&
        OwnedTrucksMask == current.OwnedTrucksMask && UnlockedLocationsMask == current.UnlockedLocationsMask &&
        TruckLevels == current.TruckLevels && std::ranges::equal(PurchasedItems, current.PurchasedItems, areAsAsked);
}

}  // namespace Pelmora::Ledger
