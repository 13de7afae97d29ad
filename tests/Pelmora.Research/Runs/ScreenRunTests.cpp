/*
 * Plays a run of each truck with a simulated player, then repeats its commands as presses on a
 * truck stage and expects the same coins and level. The trace of the first play is the script of
 * the second: a command's kind is looked up in a table, its target fills the placeholder, and the
 * stage's clock is moved to the command's time before the press. Both plays must start with the
 * same level, purchases and seed, or the presses would meet other customers and other work.
 */
#include <map>
#include <set>

#include <gtest/gtest.h>

#include "Pelmora.Bootstrap/Support/TruckStage.h"
#include "Pelmora.Research/Player/MemoryPlayer.h"
#include "Pelmora.Research/Runs/Purchases.h"
#include "Pelmora.Research/Trucks.h"

namespace Pelmora::Research {

namespace {

// The control that the player presses for each command. "*" stands for the command's target, "#" for its last digit.
const std::map<std::string_view, std::string_view> Controls{
    {"truck0.noodle.start", "noodle.*"},
    {"truck0.noodle.take", "noodle.*"},
    {"truck0.bowl.place", "bowl.*"},
    {"truck0.broth.add", "broth"},
    {"truck0.side.add", "ingredient.*"},
    {"truck0.addon.add", "ingredient.*"},
    {"truck0.plate.submit", "assembly.plate"},
    {"truck0.plate.discard", "hud.trash"},
    {"truck0.tea.start", "tea.machine"},
    {"truck0.tea.submit", "tea.cup-#"},
    {"truck0.tip.collect", "tip-jar"},
    {"truck1.bowl.place", "*"},
    {"truck1.scoop.add", "*"},
    {"truck1.side.add", "*"},
    {"truck1.addon.add", "*"},
    {"truck1.maindish.submit", "assembly/submit"},
    {"truck1.maindish.discard", "hud.trash"},
    {"truck1.conemaker.start", "maker.#/start"},
    {"truck1.softserve.start", "*/start"},
    {"truck1.softserve.submit", "*/submit"},
    {"truck1.tip.collect", "tip-jar"},
    {"truck2.patty.cook", "ingredient.main"},
    {"truck2.patty.cheese", "ingredient.addon0"},
    {"truck2.lettuce", "ingredient.addon1"},
    {"truck2.tomato", "ingredient.addon2"},
    {"truck2.patty.take", "grill.*"},
    {"truck2.bun", "bun.*"},
    {"truck2.submit", "assembly.submit"},
    {"truck2.discard", "hud.trash"},
    {"truck2.fry", "fryer.start"},
    {"truck2.fries.serve", "fries.serve.0"},
    {"truck2.tip.collect", "tip-jar"},
    {"truck3.pan.fill", "ingredient.main*"},
    {"truck3.pan.bake", "bake.*"},
    {"truck3.cake.take", "take.*"},
    {"truck3.cake.cream", "ingredient.side"},
    {"truck3.cake.addon", "ingredient.addon*"},
    {"truck3.cake.submit", "assembly.submit"},
    {"truck3.cake.discard", "hud.trash"},
    {"truck3.cup.fill", "ingredient.cup"},
    {"truck3.cup.addon", "ingredient.drink-addon*"},
    {"truck3.cup.serve", "serve.*"},
    {"truck3.tip.collect", "tip-jar"},
};

// Fills the first placeholder only, so a pattern may hold just one. "maker.#/start" with a target
// that ends in 2 gives "maker.2/start", while "tip-jar" is returned as it is. A pattern with "#"
// needs a target that is not empty, and a kind that is not in the table makes at() throw.
std::string ControlOf(const TraceCommand& command) {
    std::string control(Controls.at(command.Kind));
    if (const auto place = control.find_first_of("*#"); place != std::string::npos)
        control.replace(
            place, 1, control[place] == '*' ? command.TargetId : command.TargetId.substr(command.TargetId.size() - 1));
    return control;
}

}  // namespace

// A simulated player plays without a screen. The test then presses the same controls on the game's screen.
TEST(SimulatedRun, EarnsTheSameWhenPlayedOnTheGameScreen) {
    for (const auto* truck : Trucks::All()) {
        SCOPED_TRACE(truck->Name);
        RunChoice choice{.Level = 12, .PurchasedItemIds = PurchasesAt(truck->Shop(), 12), .PlayerId = "casual"};
        if (truck->Id() != "truck0") choice.Seed = 42;  // the seed that TruckStage uses
        const auto played = truck->Play(choice);
        // Collects all the missing kinds before it fails, so that one failure names them all. The
        // assertion ends the test before ControlOf could throw for one of them.
        std::set<std::string> unknown;
        for (const auto& command : played.Trace.Commands)
            if (!Controls.contains(command.Kind)) unknown.insert(command.Kind);
        ASSERT_EQ(unknown, std::set<std::string>()) << "Add these commands to Controls, above.";

        // Starts from the same level and purchases as the simulated run. The opening balance is
        // kept because only the coins gained on the stage are compared.
        const MemoryPlayer player(truck->Truck.Content, choice.Level, choice.PurchasedItemIds);
        const auto coins = player.Wallet().CoinBalance;

        // The stage pays into this player's wallet and progress, which are read again after the
        // run.
        Bootstrap::TruckStage stage(
            truck->Truck, {.Player = {player.Progress(), player.Wallet(), player.Truck(), nullptr}});
        std::int64_t now = 0;
        for (const auto& command : played.Trace.Commands) {
            // Moves the clock in steps of at most 500 ms: from 0 to a command at 1200 it passes
            // 500, 500 and 200. Commands issued at the same moment are pressed with no time
            // between them.
            while (now < command.IssuedAtMs) {
                const auto frame = std::min<std::int64_t>(command.IssuedAtMs - now, 500);
                // Many thousandths have no exact double, and a millisecond could get lost when
                // seconds are turned back into whole milliseconds. The addition is a
                // hundred-thousandth of a millisecond, and "now" counts without it.
                constexpr double AgainstRoundingDown = 1e-8;
                stage.Pass(static_cast<double>(frame) / 1000 + AgainstRoundingDown);
                now += frame;
            }
            stage.Press(ControlOf(command));  // does nothing if there is no control
        }
        // The last command need not be the end of the run, so the rest must pass before coins and
        // level are compared.
        stage.PlayToEnd();
        EXPECT_EQ(player.Wallet().CoinBalance - coins, played.Run->Settlement()->TotalCoins);
        EXPECT_EQ(player.Progress().State.TruckLevel, played.Run->Settlement()->AdvancesLevel() ? 13 : 12);
    }
}

}  // namespace Pelmora::Research
