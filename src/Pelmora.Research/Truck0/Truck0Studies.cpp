/*
 * Turns a RunChoice into a run that is ready to play. The public Begin() looks for a document
 * first and then at the form of the balance's name, and hands over to the helper for that form.
 * The helpers settle two things, the fixture with the level's rules and the truck with its items,
 * and put both into a Truck0GameplayController. A name or level without a run gives null.
 * WriteFigures() and Open() read the same choice, and for them, too, a document comes before the
 * name.
 */
#include "Pelmora.Research/Truck0/Truck0Studies.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Gameplay/CustomerArrivalTimeline.h"
#include "Pelmora.Research/Runs/LetteredNumbers.h"
#include "Pelmora.Research/Runs/Purchases.h"
#include "Pelmora.Research/Truck0/PlaytestEvidence.h"
#include "Pelmora.Research/Truck0/Truck0EarlyBalanceCandidate.h"
#include "Pelmora.Research/Truck0/Truck0ResolvedLevelTable.h"
#include "Pelmora.Research/Truck0/Truck0TraceFixtureRegistry.h"
#include "Pelmora.Truck0.Application/Gameplay/Truck0GameplayController.h"
#include "Pelmora.Truck0.Engine/Truck0Description.h"

namespace Pelmora::Research::Truck0Studies {

using namespace Truck0::Application;
using Fixture = Truck0::Domain::BaseRamenRunFixture;
using Truck = Truck0ShopGameplayLoadout;
using Run = std::unique_ptr<Core::Domain::TruckRun>;

namespace {

constexpr std::string_view Variant = "game.";  // begins the names of variants of the game's balance

Truck OwnedTruck(const RunChoice& choice) {
    return Truck(*Truck0ShopCatalog::Newest(), choice.PurchasedItemIds);
}

Run Begin(const RunChoice& choice, Fixture fixture, Truck truck) {
    // As in the game, the player's progress decides the seed. But for a balance that also sets the player's items, the
    // seed is choice.Seed itself.
    const auto seed = choice.DecidesItems() ? static_cast<std::uint64_t>(choice.Seed)
                                            : Truck0GameplayController::SeedAt(choice.Progress());
    // Shortens the simulated player's id, because a session id has at most 128 characters.
    const Core::Domain::RunSessionId id("resolved-l" + std::to_string(choice.Level) + "-" +
        choice.PlayerId.substr(0, 100) + "-" + std::to_string(choice.Seed));
    return std::make_unique<Truck0GameplayController>(id, seed, std::move(fixture), std::move(truck));
}

bool HasWholeKitchen(const Fixture& fixture) {
    const auto& recipes = fixture.RecipeLoadout();
    // Asks for the id as a bowl, a side and an add-on, so that Parts can be one mixed list. It
    // dereferences `recipes`, so it may only be called after the null check in the return
    // statement.
    const auto has = [&](const char* id) {
        return recipes->IsBowlUnlocked(id) || recipes->IsSideUnlocked(id) || recipes->IsAddonUnlocked(id);
    };
    static constexpr const char* Parts[] = {
        "bowl0", "bowl1", "side0", "side1", "side2", "addon0", "addon1", "addon2", "addon3"};
    return recipes && std::ranges::all_of(Parts, has) && fixture.UnlockedNoodleStationCount() == 4 && fixture.Tea() &&
        fixture.Tea()->UnlockedCupCount == 3;
}

// Starts a run with the equipment and ingredients that `fixture` contains, and with all decorations.
Run BeginEquipped(const RunChoice& choice, Fixture fixture) {
    const auto& shop = *Truck0ShopCatalog::Newest();
    Truck truck(shop, DecorationsOf(shop));
    // The bool becomes tier 1 for a whole kitchen and tier 0 otherwise. This line and the next
    // read `fixture`, so they must stay before the move into Begin().
    truck.TeaSetTier = HasWholeKitchen(fixture);
    if (const auto& recipes = fixture.RecipeLoadout()) truck.RecipeLoadout = recipes;
    return Begin(choice, std::move(fixture), std::move(truck));
}

// For a name such as "game.p18000", returns the game's balance with 18 seconds of patience. None for other names.
std::optional<Truck0RuntimeBalanceConfiguration> FindDevelopmentTable(std::string_view balance) {
    // For "game.p18000" the prefix is cut off and "p18000" gives the single number 18000.
    const auto patience =
        balance.starts_with(Variant) ? ReadLetteredNumbers(balance.substr(Variant.size()), '.', "p") : std::nullopt;
    if (!patience) return std::nullopt;
    return Truck0RuntimeBalanceConfiguration::CreateDevelopmentV2(
        static_cast<std::int64_t>(std::min<std::uint64_t>(patience->front(), 1'000'000)),
        [](std::int32_t level) { return Truck0ResolvedLevelTable::CreateCandidateRow(level).TimeoutPenalty; });
}

// The caller has already checked that the name begins with Variant, so cutting off the prefix is
// valid. The forms are tried in turn: patience, older rules, points. A name that fits none of them
// gives null.
Run BeginVariant(const RunChoice& choice) {
    const auto truck = OwnedTruck(choice);
    if (const auto table = FindDevelopmentTable(choice.Balance))
        return std::make_unique<Truck0GameplayController>(choice.Progress(), truck, *table);
    const auto name = std::string_view(choice.Balance).substr(Variant.size());
    const auto fixture = [&](Truck0RunRules rules) {
        return Truck0GameplayController::FixtureAt(choice.Level, truck, Truck0::Engine::RuntimeBalance(), rules);
    };
    // The balances "game.v3", "game.v2" and "game.v1" are runs with the game's older rules.
    if (name == "v3") return Begin(choice, fixture(Truck0RunRules::PreBR100526), truck);
    if (name == "v2") return Begin(choice, fixture(Truck0RunRules::PreD172), truck);
    if (name == "v1") return Begin(choice, fixture(Truck0RunRules::Legacy), truck);
    const auto points = ReadLetteredNumbers(name, '.', "ot");  // such as "o13.t15"
    if (!points) return nullptr;
    constexpr std::uint64_t TooMany = 1000;  // WithResearchScoring refuses this, too
    // "o13.t15" gives 13 for `perOrder` and 15 for `perLostCustomer`. Without the limit,
    // 4294967309 would shrink to 13 in the cast and pass as a valid figure; with it, the number
    // becomes 1000 and is refused.
    const auto perOrder = static_cast<std::int32_t>(std::min(points->front(), TooMany));
    const auto perLostCustomer = static_cast<std::int32_t>(std::min(points->back(), TooMany));
    return Begin(choice, fixture(Truck0RunRules::Current).WithResearchScoring(perOrder, perLostCustomer), truck);
}

// "early" and "game.early" share the candidate's figures but not the truck: the first takes the
// equipment from the fixture, the second takes the items that the player has bought. There is no
// candidate run above level 5.
Run BeginEarly(const RunChoice& choice, bool hasFixedItems) {
    if (choice.Level > 5) return nullptr;
    const auto candidate = Truck0EarlyBalanceCandidate::OfLevel(choice.Level);
    if (hasFixedItems) return BeginEquipped(choice, candidate.CreateFixture());
    constexpr auto First = Core::Domain::CustomerArrivalTimeline::FirstArrivalAtMilliseconds;
    const auto truck = OwnedTruck(choice);
    return Begin(choice, candidate.CreateFixture(First, truck), truck);
}

Run BeginDocument(const RunChoice& choice) {
    // A document that isn't playtest evidence is read as a balance configuration and played with
    // the player's own progress and items.
    if (!PlaytestEvidence::IsIn(choice.Document))
        return std::make_unique<Truck0GameplayController>(
            choice.Progress(), OwnedTruck(choice), Truck0RuntimeBalanceConfiguration::Parse(choice.Document));
    const auto scenario = PlaytestEvidence::FindScenario(choice);
    // A scenario belongs to one level, so a choice of another level gives null. Otherwise the
    // scenario's own loadout is used, not the items in `choice`.
    if (scenario.Level != choice.Level) return nullptr;
    return Begin(choice, scenario.CreateFixture(), *scenario.GameplayLoadout);
}

// Starts a level of Truck0ResolvedLevelTable. `pace` is empty or changes the level's figures: ".a6500.p15000.d20"
// means 6500 ms between two customers and 15,000 ms of patience. The number after "d" no longer has an effect.
Run BeginTable(const RunChoice& choice, const std::string& pace) {
    // The first form with a matching fixture wins, so the order matters if several have one. For
    // level 3 and the pace ".a6500.p15000.d20", the first name tried is
    // "fixture.truck0.resolved-candidate.level-3.a6500.p15000.d20.v1".
    for (const std::string form : {"candidate", "timing", "phased", "compensated"})
        if (auto fixture = Truck0TraceFixtureRegistry::Find(
                "fixture.truck0.resolved-" + form + ".level-" + std::to_string(choice.Level) + pace + ".v1"))
            return BeginEquipped(choice, *std::move(fixture));
    return nullptr;
}

}  // namespace

Run Begin(const RunChoice& choice) {
    constexpr std::string_view Table = "study";
    const auto& balance = choice.Balance;
    if (choice.HasDocument()) return BeginDocument(choice);
    const bool hasFixedItems = balance == "early";
    // This must come before the test for Variant, because "game.early" begins with "game." as well
    // and would end up in BeginVariant(), which doesn't know it.
    if (hasFixedItems || balance == "game.early") return BeginEarly(choice, hasFixedItems);
    if (balance.starts_with(Variant)) return BeginVariant(choice);
    // What follows "study" is the pace: "study" alone leaves it empty, and "study.a6500" leaves
    // ".a6500".
    if (balance.starts_with(Table)) return BeginTable(choice, balance.substr(Table.size()));
    auto reference = Truck0TraceFixtureRegistry::Find(balance);
    return reference ? BeginEquipped(choice, *std::move(reference)) : nullptr;
}

std::string WriteFigures(const RunChoice& choice) {
    if (choice.HasDocument()) return choice.Document;
    if (choice.DecidesItems()) return Truck0ResolvedLevelTable::CreateCandidateV1().Canonical() + '\n';
    // Names without a patience figure, such as "game.v2" or "game.o13.t15", have no table of their
    // own here, so the text is that of the game's current balance.
    return FindDevelopmentTable(choice.Balance).value_or(Truck0::Engine::RuntimeBalance()).Serialize();
}

Study Open(const RunChoice& choice) {
    const auto& shop = *Truck0ShopCatalog::Newest();
    if (!choice.HasDocument()) return {"", shop};
    if (PlaytestEvidence::IsIn(choice.Document)) {
        const auto scenario = PlaytestEvidence::FindScenario(choice);
        // For playtest evidence, the level and the purchased items come from the scenario, and
        // only the seed is taken directly from `choice`.
        return {choice.Document, shop,
            ResearchSubject(scenario.Level, choice.Seed, scenario.GameplayLoadout->PurchasedItemIds),
            scenario.PlaytestLabel};
    }
    constexpr bool WasEdited = true;
    // The study keeps the text that Serialize() writes after parsing, not the text as it was
    // entered.
    return {Truck0RuntimeBalanceConfiguration::Parse(choice.Document, WasEdited).Serialize(), shop};
}

}  // namespace Pelmora::Research::Truck0Studies
