/*
 * Plays rows of simulated players on one truck, adds up what happened in each row and prints the
 * sums as a table. Play hands out whole rows to parallel threads, PlayerRecord::Add takes in one
 * finished run at a time, and Format divides the sums by the number of runs. The records hold only
 * whole-number sums, and no row uses another's, so the result does not depend on which row is done
 * first.
 */
#include "Pelmora.Research/Runs/Comparison.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>
#include <numeric>

#include "Pelmora.Research/Runs/Players.h"

namespace Pelmora::Research {

using Core::Domain::RunMistakeKind;

constexpr std::int64_t MostTries = 5;

const char* const Comparison::Legend =
    R"(± says how sure a figure is: smaller differences may be chance, and more --runs make it surer. At the ramen truck, where
everybody meets the same customers, it covers only the players: other customers, of another --seed, may change much more.
Passes are runs with a star: they lead to the next level. Of the customers who had come to the window some were served, some
left out of patience, and some were still there when the time was up. Spoilt is what nobody wanted or the player threw away.
The player's time: acting, reading orders, away (slips, distractions, a look elsewhere), waiting for the kitchen, and free,
with nobody to serve.
)";

// Twice the standard error of the average, but not less than a floor. With 80 passes in 100 runs
// the variance is 0.8 - 0.64 = 0.16, and 2 * sqrt(0.16 / 99) gives about 0.08. With 100 passes the
// variance is 0, and the floor of 3 / 100 applies.
double Tally::MarginOfError(std::int64_t runs) const {
    if (runs < 2) return 0;
    const auto count = static_cast<double>(runs), average = Average(runs);
    // Rounding can take the difference just below 0, where sqrt would give no number.
    const auto variance = std::max(0., static_cast<double>(Squares) / count - average * average);
    // The "rule of three": if a result never occurred in `count` runs, its true frequency is below 3 / `count`, with a
    // certainty of 95%.
    const auto smallestMargin = 3 / std::max(count, 3.);
    return std::max(2 * std::sqrt(variance / (count - 1)), smallestMargin);
}

void PlayerRecord::Add(const TruckResearch& truck, const SimulatedRun& played) {
    const auto earned = played.Earned();
    const auto mistakes = truck.MistakesOf(*played.Run);
    RunCustomers customers;
    customers.Follow(played.Run->Session().Events());
    ++Runs;
    Stars.Add(earned.Stars);
    // Adds 0 or 1, so the average is the share of passed runs.
    Passes.Add(earned.AdvancesLevel());
    Coins.Add(earned.TotalCoins);
    Served += customers.Count(CustomerFate::Served);
    Left += customers.Count(CustomerFate::Left);
    StillThere += customers.Count(CustomerFate::StillThere);
    Spoilt += mistakes.Count(RunMistakeKind::UnmatchedDelivery) + mistakes.Count(RunMistakeKind::PlayerTrash);
    for (const auto& span : played.Time.Spans()) Time[static_cast<std::size_t>(span.Use)] += span.To - span.From;
}

void Comparison::Play(std::int64_t runs, const Progress& progress) {
    const auto play = [&](std::size_t row) {
        // These names refer to the row itself, so the record grows in place. It needs no lock, as
        // no other thread gets this row.
        auto& [first, record, remark] = Rows[row];
        const bool canRetry = Truck.CountsTries(first);
        auto choice = first;
        std::int64_t person = 1, tries = 0;
        for (std::int64_t run = 0; run < runs; ++run) {
            choice.PlayerId = Players::Number(first.PlayerId, person);
            // A player who fails may try the level again, with other customers: the seed then counts the tries.
            choice.Seed = first.Seed + (canRetry ? tries : run);
            const auto played = Truck.Play(choice);
            record.Add(Truck, played);
            ++tries;
            // With retries, the seeds start anew for each person: from a first.Seed of 1, somebody
            // who passes at the third try has played 1, 2 and 3, and the next person begins at 1.
            // A fifth failure also brings on the next person. `runs` counts tries, not persons.
            const bool triesAgain = canRetry && !played.Earned().AdvancesLevel() && tries < MostTries;
            if (triesAgain) continue;
            ++person;
            tries = 0;
        }
    };
    ForEachInParallel(Rows.size(), play, progress);
}

std::string Comparison::Format() const {
    std::string text =
        "level player      owns          stars       passes       coins       served  left there spoilt"
        "   acts reads  away waits  free\n";
    std::array<char, 300> line{};
    for (const auto& [choice, record, remark] : Rows) {
        const auto runs = record.Runs;
        const auto average = [&](std::int64_t sum) { return static_cast<double>(sum) / static_cast<double>(runs); };
        std::snprintf(line.data(), line.size(),
            "%5d %-11s %-9s %6.2f ±%4.2f  %4.0f%% ±%2.0f%%  %6.1f ±%4.1f   %6.1f %5.1f %5.1f %6.1f", choice.Level,
            choice.PlayerId.c_str(), choice.Owned.c_str(), record.Stars.Average(runs), record.Stars.MarginOfError(runs),
            100 * record.Passes.Average(runs), 100 * record.Passes.MarginOfError(runs), record.Coins.Average(runs),
            record.Coins.MarginOfError(runs), average(record.Served), average(record.Left), average(record.StillThere),
            average(record.Spoilt));
        text += line.data();
        const auto whole = std::reduce(record.Time.begin(), record.Time.end());
        // The shares come in the order of the array, which the heading must match. If no time was
        // recorded, `whole` is 0 and the loop prints nothing rather than divide by it.
        for (std::size_t use = 0; whole > 0 && use < record.Time.size(); ++use) {
            std::snprintf(line.data(), line.size(), " %4.0f%%",
                100. * static_cast<double>(record.Time[use]) / static_cast<double>(whole));
            text += line.data();
        }
        text += (remark.empty() ? "" : "  ") + remark + '\n';
    }
    return text;
}

}  // namespace Pelmora::Research
