#include "Pelmora.Research/Truck0/Truck0Studies.h"

#include "Pelmora.Core.Domain/Gameplay/CustomerArrivalTimeline.h"
#include "Pelmora.Research/Runs/LetteredNumbers.h"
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

Truck OwnedTruck(const RunChoice& choice) {
    return Truck(*Truck0ShopCatalog::Today(), choice.PurchasedItemIds);
}

Core::Application::TruckProgressState ProgressOf(const RunChoice& choice) {
    return {choice.Level, 0, choice.Seed - 1};
}

Run Begin(const RunChoice& choice, Fixture fixture, Truck truck) {
    // Whoever plays on their own truck meets the customers of the game.
    const auto seed = choice.DecidesItems() ? static_cast<std::uint64_t>(choice.Seed)
                                            : Truck0GameplayController::SeedAt(ProgressOf(choice));
    const Core::Domain::RunSessionId id("resolved-l" + std::to_string(choice.Level) + "-" +
        choice.PlayerId.substr(0, 100) + "-" + std::to_string(choice.Seed));
    return std::make_unique<Truck0GameplayController>(id, seed, std::move(fixture), std::move(truck));
}

// A run that says itself what there is to cook with.
Run BeginEquipped(const RunChoice& choice, Fixture fixture) {
    Truck truck(*Truck0ShopCatalog::Today(), {});
    if (const auto& recipes = fixture.RecipeLoadout()) truck.RecipeLoadout = recipes;
    return Begin(choice, std::move(fixture), std::move(truck));
}

// "o13.t15": the customers of the game, who count for more or less.
Run BeginScored(const RunChoice& choice, std::string_view scores) {
    const auto units = ReadLetteredNumbers(scores, '.', "ot");
    if (!units) return nullptr;
    const auto truck = OwnedTruck(choice);
    const auto unit = [&](std::size_t index) {
        return static_cast<std::int32_t>(std::min<std::uint64_t>((*units)[index], 1000));
    };
    return Begin(choice,
        Truck0GameplayController::FixtureAt(choice.Level, truck, Truck0::Engine::RuntimeBalance())
            .WithResearchScoring(unit(0), unit(1)),
        truck);
}

Run BeginEarly(const RunChoice& choice, bool isEquipped) {
    if (choice.Level > 5) return nullptr;
    const auto candidate = Truck0EarlyBalanceCandidate::OfLevel(choice.Level);
    if (isEquipped) return BeginEquipped(choice, candidate.CreateFixture());
    constexpr auto First = Core::Domain::CustomerArrivalTimeline::FirstArrivalAtMilliseconds;
    const auto truck = OwnedTruck(choice);
    return Begin(choice, candidate.CreateFixture(First, truck), truck);
}

Run BeginDocument(const RunChoice& choice) {
    if (!PlaytestEvidence::IsIn(choice.Document))
        return std::make_unique<Truck0GameplayController>(
            ProgressOf(choice), OwnedTruck(choice), Truck0RuntimeBalanceConfiguration::Parse(choice.Document));
    const auto scenario = PlaytestEvidence::FindScenario(choice);
    return Begin(choice, scenario.CreateFixture(), *scenario.GameplayLoadout);
}

// The levels of the older table, also at another pace.
Run BeginTable(const RunChoice& choice, const std::string& pace) {
    for (const std::string form : {"candidate", "timing", "phased", "compensated"})
        if (auto fixture = Truck0TraceFixtureRegistry::Find(
                "fixture.truck0.resolved-" + form + ".level-" + std::to_string(choice.Level) + pace + ".v1"))
            return BeginEquipped(choice, *std::move(fixture));
    return nullptr;
}

}  // namespace

Run Begin(const RunChoice& choice) {
    constexpr std::string_view Table = "study", Scored = "game.";
    const auto& balance = choice.Balance;
    if (choice.HasDocument()) return BeginDocument(choice);
    if (balance == "early" || balance == "game.early") return BeginEarly(choice, balance == "early");
    if (balance.starts_with(Scored)) return BeginScored(choice, std::string_view(balance).substr(Scored.size()));
    if (balance.starts_with(Table)) return BeginTable(choice, balance.substr(Table.size()));
    auto reference = Truck0TraceFixtureRegistry::Find(balance);
    return reference ? BeginEquipped(choice, *std::move(reference)) : nullptr;
}

std::string WriteFigures(const RunChoice& choice) {
    if (choice.HasDocument()) return choice.Document;
    return choice.DecidesItems() ? Truck0ResolvedLevelTable::CreateCandidateV1().Canonical() + '\n'
                                 : Truck0::Engine::RuntimeBalance().Serialize();
}

Study Open(const RunChoice& choice) {
    const bool isFigures = choice.HasDocument() && !PlaytestEvidence::IsIn(choice.Document);
    return {isFigures ? Truck0RuntimeBalanceConfiguration::Parse(choice.Document, true).Serialize() : choice.Document,
        *Truck0ShopCatalog::Today()};
}

}  // namespace Pelmora::Research::Truck0Studies
