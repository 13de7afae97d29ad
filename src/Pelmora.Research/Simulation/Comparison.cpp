#include "Pelmora.Research/Simulation/Comparison.h"

#include <algorithm>
#include <array>
#include <cstdio>

#include "Pelmora.Research/Runs/Purchases.h"
#include "Pelmora.Research/Truck0/Truck0Research.h"
#include "Pelmora.Research/Truck0/Truck0SimulationAgentRegistry.h"
#include "Pelmora.Research/Truck0/Truck0SimulationAgentRunner.h"
#include "Pelmora.Research/Truck1/Truck1SimulationAgent.h"
#include "Pelmora.Truck0.Application/Shop/Truck0ShopCatalog.h"
#include "Pelmora.Truck1.Application/Shop/Truck1ShopGameplayResolver.h"

namespace Pelmora::Research {

namespace {

constexpr std::size_t NameWidth = 12, PlayerWidth = 24;

// Lets each player play each row so many times, on all cores.
void Play(Comparison& comparison, std::uint64_t runs, const Progress& progress,
    const std::function<SimulatedRun(std::size_t row, std::size_t player, std::uint64_t seed)>& play) {
    const auto playerCount = comparison.Players.size();
    for (auto& row : comparison.Rows) row.Records.resize(playerCount);
    const auto playPiece = [&](std::size_t piece) {
        const auto row = piece / playerCount, player = piece % playerCount;
        auto& record = comparison.Rows[row].Records[player];
        for (std::uint64_t seed = 0; seed < runs; ++seed) record.Add(play(row, player, seed));
    };
    ForEachInParallel(comparison.Rows.size() * playerCount, playPiece, progress);
}

// Fills a line up to a column, or goes on in the next when it is already further.
void GoToColumn(std::string& text, std::size_t column) {
    const auto length = text.size() - (text.rfind('\n') + 1);
    if (length >= column) text += '\n' + std::string(column, ' ');
    else text.append(column - length, ' ');
}

// The average run, and how many of the customers were lost.
std::string Print(const PlayerRecord& record) {
    const auto share = [](std::int64_t part, std::int64_t whole) {
        return whole == 0 ? 0 : static_cast<double>(part) / static_cast<double>(whole);
    };
    std::array<char, 64> text{};
    std::snprintf(text.data(), text.size(), "%5.2f  %6.1f  %4.0f%%", share(record.Stars, record.Runs),
        share(record.Coins, record.Runs),
        100 * share(record.LostCustomers, record.ServedCustomers + record.LostCustomers));
    return text.data();
}

}  // namespace

void PlayerRecord::Add(const SimulatedRun& run) {
    const auto count = [&](std::string_view kind) {
        return std::ranges::count(run.Run->Session().Events(), kind, &Core::Domain::RunEvent::Kind);
    };
    const auto& earned = run.Run->Settlement().value();
    ++Runs;
    Stars += earned.Stars;
    Coins += earned.TotalCoins;
    ServedCustomers += count("order.completed");
    LostCustomers += count("customer.timed-out");
}

Comparison Comparison::OfRamenLevels(std::vector<std::string> playerIds, std::uint64_t runs, const Progress& progress) {
    std::vector<Truck0SimulationAgentProfile> players;
    for (const auto& id : playerIds) players.push_back(Truck0SimulationAgentRegistry::Require(id));
    std::vector<Truck0::Domain::BaseRamenRunFixture> levels;
    Comparison comparison{"level", std::move(playerIds), {}};
    const auto catalog = Truck0::Application::Truck0ShopCatalog::CreateV1();
    for (std::int32_t level = 1; level <= 99; ++level) {
        levels.push_back(Truck0Research::CreateFixture(level, PurchasesAt(*catalog, level)));
        comparison.Rows.push_back({std::to_string(level), {}});
    }
    Play(comparison, runs, progress, [&](std::size_t row, std::size_t player, std::uint64_t seed) {
        return Truck0SimulationAgentRunner::RunOwnershipJourneyFixture(
            levels[row], static_cast<std::int32_t>(row) + 1, players[player], seed);
    });
    return comparison;
}

Comparison Comparison::OfIceCreamTrucks(
    std::vector<std::string> playerIds, std::uint64_t runs, const Progress& progress) {
    std::vector<HumanLatencyProfile> players;
    for (const auto& id : playerIds) players.push_back(HumanLatencyProfile::Find(id).value());
    const auto catalog = Truck1::Application::Truck1ShopCatalog::CreateV1();
    using Truck1::Application::Truck1ShopGameplayResolver::Resolve;
    const Truck1::Domain::Truck1Loadout trucks[] = {Resolve(*catalog, {}), Resolve(*catalog, catalog->ItemIds())};
    Comparison comparison{"bought", std::move(playerIds), {{"nothing", {}}, {"everything", {}}}};
    Play(comparison, runs, progress, [&](std::size_t row, std::size_t player, std::uint64_t seed) {
        return Truck1SimulationAgent::RunWithHumanLatency(seed, trucks[row], players[player]);
    });
    return comparison;
}

std::string Comparison::Format() const {
    std::string text;
    for (std::size_t i = 0; i < Players.size(); ++i) {
        GoToColumn(text, NameWidth + i * PlayerWidth);
        text += Players[i];
    }
    text += '\n' + RowKind;
    for (std::size_t i = 0; i < Players.size(); ++i) {
        GoToColumn(text, NameWidth + i * PlayerWidth);
        text += "stars   coins   lost";
    }
    for (auto row = Rows.begin(); row != Rows.end();) {
        const auto next =
            std::find_if(row, Rows.end(), [&](const auto& other) { return other.Records != row->Records; });
        text += '\n' + row->Name + (next - row > 1 ? '-' + std::prev(next)->Name : "");
        for (std::size_t i = 0; i < Players.size(); ++i) {
            GoToColumn(text, NameWidth + i * PlayerWidth);
            text += Print(row->Records[i]);
        }
        row = next;
    }
    return text + '\n';
}

}  // namespace Pelmora::Research
