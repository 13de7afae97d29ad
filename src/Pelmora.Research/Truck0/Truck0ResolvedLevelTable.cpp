/*
 * Generates the 99 levels of a balance and accepts a table only if it fits them. The constructor
 * compares each row with a freshly generated candidate, collects the rows as text and hashes that
 * text into the fingerprint. CreateCandidateV1 goes through the same constructor. For a table with
 * its own pace, CreateTimingCandidateRow gives rows with matching unlocks.
 */
#include "Pelmora.Research/Truck0/Truck0ResolvedLevelTable.h"

#include <algorithm>
#include <array>
#include <tuple>

#include "Pelmora.Core.Domain/Gameplay/CustomerArrivalTimeline.h"
#include "Pelmora.Core.Domain/Gameplay/EventData.h"
#include "Pelmora.Core.Domain/Gameplay/RunProtocol.h"
#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Research {

using Row = Truck0ResolvedLevelRow;
using Table = Truck0ResolvedLevelTable;

namespace {

struct Unlock {
    std::int32_t Level;
    const char* ItemId;
};
// Keep both lists sorted by level. Rows list their items in this order, and the constructor
// compares the lists element by element.
constexpr std::array Sides{Unlock{14, "side0"}, Unlock{42, "side1"}, Unlock{67, "side2"}};
constexpr std::array Addons{Unlock{19, "addon0"}, Unlock{48, "addon1"}, Unlock{73, "addon2"}, Unlock{90, "addon3"}};

// An item counts from its own level on: level 48 has addon0 and addon1, while level 13 has no side
// yet.
std::vector<std::string> UnlockedBy(std::int32_t level, const auto& unlocks) {
    std::vector<std::string> ids;
    for (const auto& unlock : unlocks)
        if (unlock.Level <= level) ids.emplace_back(unlock.ItemId);
    return ids;
}

// Returns how many of `levels` a player at `level` has reached.
std::int32_t CountReached(std::int32_t level, std::initializer_list<std::int32_t> levels) {
    return static_cast<std::int32_t>(std::ranges::count_if(levels, [&](auto needed) { return needed <= level; }));
}

// The tuple refers to the row's fields, so the row must outlive it. Together with PaceOf and the
// separate test of Level, this covers the whole row; a new field must join one of the two, or the
// table will not check it.
auto UnlocksOf(const Row& row) {
    return std::tie(row.NoodleStationCount, row.TeaCupCount, row.TeaPermille, row.Bowl0Tier, row.Bowl1Tier,
        row.UnlockedSideIds, row.UnlockedAddonIds);
}

auto PaceOf(const Row& row) {
    return std::tie(
        row.MainArrivalMeanMilliseconds, row.WalkingInMilliseconds, row.PatienceMilliseconds, row.TimeoutPenalty);
}

}  // namespace

Table::Truck0ResolvedLevelTable(std::vector<Row> rows) : levels(std::move(rows)) {
    const auto require = [](bool condition, const char* message, const char* parameter) {
        if (!condition) throw Platform::ArgumentException(message, parameter);
    };
    require(levels.size() == 99, "Exactly 99 resolved level rows are required.", "levels");
    // The versions of the run protocol and the random generator are part of the hashed text, so a
    // new version changes the fingerprint even when all rows stay equal.
    canonical = Core::Domain::EventData("schema", "truck0-resolved-levels.v1", "status", "candidate-not-approved",
        "generator", "truck0-resolved-generator.v1", "balance", "truck0-structural-candidate.v1", "domain",
        Core::Domain::RunProtocol::Version, "rng", Core::Domain::DeterministicRandomStreamFactory::Version,
        "source-early", SourceEarlyFingerprint, "economy", "deferred-shop-prices-and-permanent-wallet",
        "activation-eligible", "false");
    for (std::int32_t level = 1; const auto& row : levels) {
        require(row.Level == level, "Resolved level rows must be non-null and sequential from 1 through 99.", "levels");
        // From level 6, a table may have its own customer times and penalty. All other values must equal those of
        // CreateCandidateV1.
        const auto candidate = CreateCandidateRow(level);
        require(UnlocksOf(row) == UnlocksOf(candidate), "Resolved row does not match the v1 candidate unlock skeleton.",
            "row");
        require(level > 5 || PaceOf(row) == PaceOf(candidate),
            "Lv.1-5 must preserve the source early candidate inputs exactly.", "row");
        canonical += '\n' + row.CaptureCanonical();
        ++level;
    }
    fingerprint = Platform::Sha256Hex(canonical);
}

Table Table::CreateCandidateV1() {
    std::vector<Row> rows;
    for (std::int32_t level = 1; level <= 99; ++level) rows.push_back(CreateCandidateRow(level));
    return Table(std::move(rows));
}

// Level 5 already has the fast pace: the mean interval halves from 9000 to 4500 ms at the level
// that brings the second noodle station.
Row Table::CreateCandidateRow(std::int32_t level) {
    const bool isEarly = level < 5;
    return CreateTimingCandidateRow(level, isEarly ? 9000 : 4500, isEarly ? 22'000 : 28'000, isEarly ? 20 : 26);
}

Row Table::CreateTimingCandidateRow(std::int32_t level, std::int64_t mainArrivalMeanMilliseconds,
    std::int64_t patienceMilliseconds, std::int32_t timeoutPenalty) {
    Platform::RequireRange(level, 1, 99, "level");
    // At level 40, the stations of levels 5 and 36 are reached, which gives 1 + 2 = 3. Of the tea
    // cups, that of level 24 is reached, which gives 1 + 1 = 2.
    const auto noodleStations = 1 + CountReached(level, {5, 36, 79});
    const auto teaCups = 1 + CountReached(level, {24, 61});
    // One, two and three cups give 300, 500 and 700 of 1000 customers who want tea.
    const auto teaPermille = 100 + 200 * teaCups;
    const auto bowl0Tier = CountReached(level, {10, 85});
    // The first step unlocks the bowl and the others improve it, so the tier is one less than the
    // count: none at level 29, then 0 from level 30, 1 from 55 and 2 from 95.
    const auto bowl1Tiers = CountReached(level, {30, 55, 95});
    return {level, noodleStations, teaCups, teaPermille, mainArrivalMeanMilliseconds,
        Core::Domain::CustomerArrivalTimeline::BaseWalkMilliseconds, patienceMilliseconds, timeoutPenalty, bowl0Tier,
        bowl1Tiers == 0 ? std::nullopt : std::optional(bowl1Tiers - 1), UnlockedBy(level, Sides),
        UnlockedBy(level, Addons)};
}

const Row& Table::RequireLevel(std::int32_t level) const {
    // The constructor has made sure that the row of level n is at index n - 1. The range check
    // runs before the subtraction, so level 0 throws and does not become a huge index.
    return levels[static_cast<std::size_t>(Platform::RequireRange(level, 1, 99, "level") - 1)];
}

}  // namespace Pelmora::Research
