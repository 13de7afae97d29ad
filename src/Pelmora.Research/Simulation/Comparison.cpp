/*
 * Lets simulated players play runs with consecutive seeds and prints their averages as a table.
 * Play hands each row to a parallel task, which starts the runs one after another, lets the row's
 * player finish them and adds each outcome to the row's record. A task writes only to its own row,
 * so no lock is needed. Format divides the sums by the number of runs, so Play has to come first.
 */
#include "Pelmora.Research/Simulation/Comparison.h"

#include <array>
#include <cstdio>
#include <numeric>

#include "Pelmora.Research/Runs/Players.h"

namespace Pelmora::Research {

using Core::Domain::RunMistakeKind;

const char* const Comparison::Legend =
    R"(Passes are runs with a star: they lead to the next level. Of the customers who had come to the window some were
served, some left out of patience, and some were still there when the time was up. Spoilt is what nobody wanted or the
player threw away. The player's time: acting, reading orders, away (slips, distractions, a look elsewhere), waiting
for the kitchen, and free, with nobody to serve.
)";

// Expects a finished run, because it reads the settlement. The figures are whole-number sums, so
// no rounding builds up over many runs.
void PlayerRecord::Add(const TruckResearch& truck, const SimulatedRun& played) {
    const auto& earned = played.Run->Settlement().value();
    const auto mistakes = truck.MistakesOf(*played.Run);
    RunCustomers customers;
    customers.Follow(played.Run->Session().Events());
    ++Runs;
    Stars += earned.Stars;
    Passes += earned.AdvancesLevel();
    Coins += earned.TotalCoins;
    Served += customers.Count(CustomerFate::Served);
    Left += customers.Count(CustomerFate::Left);
    StillThere += customers.Count(CustomerFate::StillThere);
    Spoilt += mistakes.Count(RunMistakeKind::UnmatchedDelivery) + mistakes.Count(RunMistakeKind::PlayerTrash);
    // One use can have many spans, whose lengths add up: spans of 0 to 300 and 500 to 600 give
    // 400.
    for (const auto& span : played.Time.Spans()) Time[static_cast<std::size_t>(span.Use)] += span.To - span.From;
}

void Comparison::Play(std::int64_t runs, const Progress& progress) {
    const auto play = [&](std::size_t row) {
        // A copy, so that the row keeps its first seed: three runs from seed 5 play 5, 6 and 7,
        // and the row still says 5.
        auto choice = Rows[row].Choice;
        const auto player = Players::Require(Truck, choice.PlayerId);
        for (std::int64_t run = 0; run < runs; ++run, ++choice.Seed)
            Rows[row].Record.Add(Truck, player(Truck.Begin(choice), {}));
    };
    ForEachInParallel(Rows.size(), play, progress);
}

std::string Comparison::Format() const {
    std::string text =
        "level player           owns            stars passes  coins   served  left there spoilt"
        "   acts reads  away waits  free\n";
    std::array<char, 200> line{};
    for (const auto& [choice, record] : Rows) {
        const auto average = [&](std::int64_t sum) {
            return static_cast<double>(sum) / static_cast<double>(record.Runs);
        };
        std::snprintf(line.data(), line.size(), "%5d %-16s %-14s %6.2f %5.0f%% %6.1f   %6.1f %5.1f %5.1f %6.1f",
            choice.Level, choice.PlayerId.c_str(), choice.Owned.c_str(), average(record.Stars),
            100 * average(record.Passes), average(record.Coins), average(record.Served), average(record.Left),
            average(record.StillThere), average(record.Spoilt));
        text += line.data();
        // If no time was recorded, `whole` is 0 and the loop is skipped, which avoids a division
        // by zero.
        const auto whole = std::reduce(record.Time.begin(), record.Time.end());
        for (std::size_t use = 0; whole > 0 && use < record.Time.size(); ++use) {
            std::snprintf(line.data(), line.size(), " %4.0f%%",
                100. * static_cast<double>(record.Time[use]) / static_cast<double>(whole));
            text += line.data();
        }
        text += '\n';
    }
    return text;
}

}  // namespace Pelmora::Research
