/*
 * Checks the tools that set a player's values directly: all values in one step, or the items of
 * one truck. Both sort the item ids and remove duplicates, and both refuse items whose
 * prerequisite is missing. Both also recognise a repeated operation id and refuse a new id with an
 * old revision. The last test covers the text form of the values, which must match the canonical
 * JSON exactly.
 */
#include "Pelmora.Ledger/Support/LedgerFixture.h"
#include "Pelmora.Ledger/Transactions/PlayerParameterValues.h"

namespace Pelmora::Ledger {

TEST_F(LedgerFixture, DevelopmentToolsSetAllValuesOfAPlayerInOneStep) {
    Give(900);
    const auto before = Await(Ledger.LoadPlayerParameterModuleAsync());
    // Setting the values the player already has is no change and leaves the revision at 0, so
    // set.1 can still expect 0.
    EXPECT_EQ(Await(Ledger.ApplyPlayerParameterModuleAsync("set.0", 0, before.Values)).Status,
        PlayerParameterCommitStatus::NoChange);
    // The masks hold one bit for each index: 3 is bits 0 and 1, so truck0 and truck1 are owned,
    // and 2 is bit 1, so only location 1 is unlocked. The item ids are unsorted and contain a
    // duplicate on purpose.
    const PlayerParameterValues values({.CoinBalance = 100,
        .GemBalance = 7,
        .OwnedTrucksMask = 3,
        .UnlockedLocationsMask = 2,
        .TruckLevels = {9, 4, 1},
        .PurchasedItems = {PlayerParameterFields::Items{{"e0-0", "d0", "e0-0"}, Fingerprint}}});
    const auto set = Await(Ledger.ApplyPlayerParameterModuleAsync("set.1", 0, values));
    EXPECT_EQ(set.Status, PlayerParameterCommitStatus::Applied);
    EXPECT_TRUE(values.Matches(set.Snapshot.Values));
    EXPECT_EQ(Await(Ledger.ApplyPlayerParameterModuleAsync("set.1", 0, values)).Status,
        PlayerParameterCommitStatus::AlreadyApplied);
    EXPECT_EQ(Await(Ledger.ApplyPlayerParameterModuleAsync("set.2", 0, values)).Status,
        PlayerParameterCommitStatus::StaleExpectedRevision);

    // A newly opened ledger shows that the values were saved and are not just held in memory.
    const auto now = Await(Open(Save).LoadAsync());
    EXPECT_EQ(now.CoinBalance, 100);
    EXPECT_EQ(now.OwnedTruckIds, (std::vector<std::string>{"truck0", "truck1"}));
    EXPECT_EQ(now.PurchasedItemIdsForTruck("truck0"), (std::vector<std::string>{"d0", "e0-0"}));
    EXPECT_TRUE(Await(Ledger.LoadTravelAsync()).State->IsLocationUnlocked(1));
    auto locked = static_cast<PlayerParameterFields>(values);
    // The mask 3 leaves out truck2, so its level has to stay at 1.
    locked.TruckLevels[2] = 5;
    EXPECT_EQ(
        Failure([&] { return Ledger.ApplyPlayerParameterModuleAsync("set.3", 1, PlayerParameterValues(locked)); }),
        "Unlock truck2 before changing its level.");

    auto impossible = static_cast<PlayerParameterFields>(values);
    // This replaces the whole list, so e0-0 is gone and e0-1 lacks the item it builds on.
    impossible.PurchasedItems[0]->ItemIds = {"e0-1"};
    EXPECT_EQ(
        Failure([&] { return Ledger.ApplyPlayerParameterModuleAsync("set.3", 1, PlayerParameterValues(impossible)); }),
        "Debug ownership is missing prerequisite e0-0 for e0-1.");
}

TEST_F(LedgerFixture, DevelopmentToolsReplaceTheItemsOfATruck) {
    const auto set = [&](const char* id, std::int64_t revision, std::vector<std::string> items) {
        return Ledger.SetDebugPurchasedItemsAsync(id, revision, "truck0", std::move(items), Fingerprint);
    };
    const std::vector<std::string> owned{"d0", "e0-0"};
    const auto first = Await(set("own.1", 0, {"e0-0", "d0", "e0-0"}));
    EXPECT_EQ(first.Snapshot.PurchasedItemIdsForTruck("truck0"), owned);
    // The list is compared after sorting and removing duplicates, so this shorter list counts as
    // the same request as the first.
    EXPECT_EQ(Await(set("own.1", 0, owned)).Status, Status::AlreadyApplied);
    EXPECT_EQ(Await(set("own.2", 0, {})).Status, Status::StaleExpectedRevision);
    EXPECT_EQ(Failure([&] { return set("own.1", 1, {"d0"}); }),
        "Debug ownership replay does not match its durable ledger entry.");
    // Revision 0 is out of date here, yet the missing prerequisite is reported, so the items are
    // checked before the revision.
    EXPECT_EQ(
        Failure([&] { return set("own.2", 0, {"e0-1"}); }), "Debug ownership is missing prerequisite e0-0 for e0-1.");
    // An empty list is valid and takes away the items the truck had.
    EXPECT_TRUE(Await(set("own.2", 1, {})).Snapshot.PurchasedItemIdsForTruck("truck0").empty());
}

TEST(PlayerParameterValues, ParseRefusesInvalidOrReformattedText) {
    // The first truck has no item list and the second has an unsorted one. In the text below, the
    // first has no item fields at all and the second has its ids in order.
    const PlayerParameterValues values(
        {.PurchasedItems = {std::nullopt, PlayerParameterFields::Items{{"b", "a"}, std::string(64, '0')}}});
    const auto json = values.ToCanonicalJson();
    EXPECT_EQ(json,
        R"({"coinBalance":0,"gemBalance":0,"ownedTrucksMask":1,"schemaVersion":1,"truck0Level":1,)"
        R"("truck1CatalogFingerprint":")" +
            std::string(64, '0') +
            R"(","truck1Level":1,"truck1PurchasedItemsJson":"[\"a\",\"b\"]","truck2Level":1,"unlockedLocationsMask":0})");
    EXPECT_EQ(PlayerParameterValues::Parse(json).ToCanonicalJson(), json);

    // Each case names a part of the valid text, its replacement and the expected message. The
    // first adds just a space, which is still the same JSON but not the canonical text. In the
    // last, mask 2 leaves out truck0.
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {R"(\"a\",)", R"(\"a\", )", "Player parameters must use their exact canonical representation."},
        {R"("[\"a\",\"b\"]")", R"("[")", "Editor purchased IDs must be a valid array."},
        {R"(\"b\")", "1", "Editor purchased IDs must be a string array."},
        {R"("truck1CatalogFingerprint")", R"("other")", "The Editor player parameter request is invalid."},
        {R"("ownedTrucksMask":1)", R"("ownedTrucksMask":2)", "The Editor player parameter request is invalid."},
    };
    for (const auto& [part, by, message] : cases) {
        auto changed = json;
        changed.replace(changed.find(part), std::string_view(part).size(), by);
        try {
            PlayerParameterValues::Parse(changed);
            // Reached only if Parse accepted the changed text.
            ADD_FAILURE() << changed;
        } catch (const Platform::InvalidDataException& failure) {
            EXPECT_STREQ(failure.what(), message);
        }
    }
}

}  // namespace Pelmora::Ledger
