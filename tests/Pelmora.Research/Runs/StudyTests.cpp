#include <gtest/gtest.h>

#include "Pelmora.Research/Runs/Purchases.h"
#include "Pelmora.Research/Truck2/Truck2ResearchProfile.h"
#include "Pelmora.Research/Trucks.h"
#include "Platform.Base/Failure.h"

// Balances that are not, or not any more, that of the game.
namespace Pelmora::Research {
namespace {

RunChoice Choose(const TruckResearch& truck) {
    return {.TruckId = truck.Id(), .Level = 20, .Seed = 5, .PurchasedItemIds = PurchasesAt(truck.Shop(), 20)};
}

std::string Refusal(const TruckResearch& truck, std::string document, std::string_view from, std::string_view to) {
    const auto at = document.find(from);
    EXPECT_NE(at, std::string::npos) << from;
    auto choice = Choose(truck);
    choice.Balance = "study.json";
    choice.Document = document.replace(at, from.size(), to);
    return Platform::FailureOf([&] { truck.Begin(choice); });
}

TEST(Studies, PlayByTheFiguresOfADocument) {
    for (const char* id : {"truck2", "truck3"}) {
        SCOPED_TRACE(id);
        const auto& truck = Trucks::Require(id);
        auto choice = Choose(truck);
        const auto play = [&] {
            const auto run = truck.Begin(choice);
            run->Session().AdvanceBy(run->Session().RemainingMilliseconds());
            return run->Session().Events().size();
        };
        const auto ofTheGame = play();
        choice.Document = truck.WriteFigures(choice);
        choice.Balance = "figures.json";
        EXPECT_EQ(play(), ofTheGame);
        ++choice.Seed;
        EXPECT_NE(play(), ofTheGame);
    }
}

TEST(Studies, RefuseWhatWasChangedByHand) {
    const auto &burgers = Trucks::Require("truck2"), &cakes = Trucks::Require("truck3");
    const auto burger = burgers.WriteFigures(Choose(burgers)), cake = cakes.WriteFigures(Choose(cakes));
    EXPECT_EQ(Refusal(burgers, burger, "\"seed\": 5", "\"seed\": 6"),
        "Burger research fingerprint does not match its contents.");
    EXPECT_EQ(Refusal(burgers, burger, "\"seed\"", "\"Seed\""), "Invalid Burger research document.");
    EXPECT_EQ(Refusal(burgers, burger, "\"e2-0\"", "\"e2-1\""), "Invalid Burger research parameters or ownership.");
    EXPECT_EQ(Refusal(burgers, burger, "profile.v3", "profile.v1"),
        "Burger research source/schema does not match this catalog.");
    EXPECT_EQ(
        Refusal(cakes, cake, "[6,6,0,2", "[6,6,0,2.5"), "Bundt Cake prices require fourteen integer half-coin units.");
    EXPECT_EQ(
        Refusal(cakes, cake, "independent30", "independent40"), "Bundt Cake research source or policy does not match.");
    EXPECT_EQ(
        Refusal(cakes, cake, "\"level\": 20", "\"level\": 10"), "Invalid Bundt Cake research values or ownership.")
        << "not for sale yet";
}

TEST(Studies, AreAskedForByName) {
    const auto refusal = [](const char* truckId, const char* balance) {
        return Platform::FailureOf([&] { Trucks::Require(truckId).Begin({.Level = 12, .Balance = balance}); });
    };
    EXPECT_EQ(refusal("truck0", "study.a6500.p15000.d20"), "none");
    EXPECT_EQ(refusal("truck0", "early"), "The ramen truck has no balance of that name for level 12.");
    EXPECT_EQ(refusal("truck1", "study"), "The ice-cream truck has no balance of that name for level 12.");
}

TEST(Studies, KnowTheBurgerTruckOfOld) {
    using namespace Truck2::Application;
    using Truck2::Domain::BurgerArrivalMode;
    for (const auto mode : {BurgerArrivalMode::LegacyFixed, BurgerArrivalMode::ConservedTriplet}) {
        const Truck2ResearchProfile old(
            {30, 9, {"e2", "e0-0"}}, BurgerRuntimeParameters(7500, 20'000, 15, 24, {}, mode, true));
        const auto again = Truck2ResearchProfile::ImportJson(old.ExportJson());
        EXPECT_EQ(again.Fingerprint(), old.Fingerprint());
        EXPECT_EQ(again.EffectiveLoadout().ArrivalMode, mode);
    }
}

}  // namespace
}  // namespace Pelmora::Research
