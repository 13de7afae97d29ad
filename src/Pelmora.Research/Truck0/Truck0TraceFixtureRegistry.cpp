/*
 * Finds a configuration in two stages. Find first compares the id with a short list of ready-made
 * setups, then passes it to FindResolvedLevel, which understands ids that carry their own figures.
 * There, ReadNumbers takes the figures out of the text, and the level table builds a configuration
 * from them. Nothing is stored between calls, so the same id leads through the same steps each
 * time. Begin adds the seed and the session id from the recording.
 */
#include "Pelmora.Research/Truck0/Truck0TraceFixtureRegistry.h"

#include <string>
#include <vector>

#include "Pelmora.Research/Runs/LetteredNumbers.h"
#include "Pelmora.Research/Truck0/BaseRamenReferenceFixtures.h"
#include "Pelmora.Research/Truck0/Truck0ResolvedLevelTable.h"

namespace Pelmora::Research::Truck0TraceFixtureRegistry {

using namespace Truck0::Application;
using namespace Truck0::Domain;

namespace {

using Fixture = BaseRamenRunFixture;
using Table = Truck0ResolvedLevelTable;

// Returns the end of the id of a run's setup: "full-unlock.v2" for "fixture.m3ch.full-unlock.v2".
std::string_view NameOf(const Fixture& fixture) {
    // The search starts behind "fixture.", so it finds the dot after the second part: for
    // "fixture.m3ch.full-unlock.v2" that is position 12, and the name starts at 13. Without such a
    // dot, npos + 1 wraps to 0 and the whole id is returned.
    constexpr std::string_view Prefix = "fixture.";
    const std::string_view id = fixture.FixtureId();
    return id.substr(id.find('.', Prefix.size()) + 1);
}

// Returns the numbers of an id such as "fixture.truck0.resolved-timing.level-12.a4500.p28000.d26.v1": the level, then
// one number for each of `letters`, here "apd". None if the id has another form.
std::optional<std::vector<std::int64_t>> ReadNumbers(
    std::string_view id, std::string_view form, const std::string& letters) {
    const auto prefix = "fixture.truck0.resolved-" + std::string(form) + ".level-";
    constexpr std::string_view Suffix = ".v1";
    // The prefix ends in "-" and the suffix starts with ".", so they cannot overlap in an id that
    // passes both tests. The length calculated below therefore cannot fall below zero.
    if (!id.starts_with(prefix) || !id.ends_with(Suffix)) return std::nullopt;
    const auto text = id.substr(prefix.size(), id.size() - prefix.size() - Suffix.size());
    // In a text such as "12.a4500.p28000.d26", the level 12 has no letter. ReadLetteredNumbers expects a space for it.
    const auto numbers = ReadLetteredNumbers(text, '.', ' ' + letters);
    if (!numbers) return std::nullopt;
    for (std::size_t i = 0; i < numbers->size(); ++i) {
        // The level, which comes first, and the penalty for lost customers, such as "d26", must fit into 32 bits.
        const bool isSmall = i == 0 || letters[i - 1] == 'd';
        // The numbers are still unsigned here. They must be checked before the conversion at the
        // end, which would turn a value that is too large into a negative one.
        const std::uint64_t number = (*numbers)[i];
        const bool fits = isSmall ? std::in_range<std::int32_t>(number) : std::in_range<std::int64_t>(number);
        if (!fits) return std::nullopt;
    }
    return std::vector<std::int64_t>(numbers->begin(), numbers->end());
}

std::optional<Fixture> FindResolvedLevel(std::string_view id) {
    // Loses nothing for the level and the penalty, the only numbers it is used for, because
    // ReadNumbers has refused those that need more than 32 bits.
    const auto small = [](std::int64_t number) { return static_cast<std::int32_t>(number); };
    if (const auto numbers = ReadNumbers(id, "candidate", "")) {
        const auto level = numbers->front();
        if (level < 1 || level > 99) return std::nullopt;
        return Table::CreateCandidateRow(small(level)).CreateRepresentativeSimulationFixture();
    }
    if (const auto numbers = ReadNumbers(id, "timing", "apd")) {
        const auto& n = *numbers;
        const auto level = small(n[0]), penalty = small(n[3]);
        const auto arrivalMean = n[1], patience = n[2];
        // The configuration is given the id that was asked for, as the table row alone does not
        // know it.
        return Table::CreateTimingCandidateRow(level, arrivalMean, patience, penalty)
            .CreateRepresentativeSimulationFixture(std::string(id));
    }
    auto numbers = ReadNumbers(id, "phased", "wmfpd");
    // The zeros take the places of "c" and "t", so that both forms can be read with the same
    // indices below. For example, level 12 with w5000, m4500, f4000, p28000 and d26 becomes 12,
    // 5000, 4500, 4000, 28000, 26, 0, 0.
    if (numbers) numbers->insert(numbers->end(), {0, 0});  // without patience bonuses
    else numbers = ReadNumbers(id, "compensated", "wmfpdct");
    if (!numbers) return std::nullopt;
    const auto& n = *numbers;
    const auto level = small(n[0]), penalty = small(n[5]);
    const auto warmupMean = n[1], mainMean = n[2], finaleMean = n[3], patience = n[4], recipeBonus = n[6],
               teaBonus = n[7];
    const Truck0ResolvedTimingProfile timing(warmupMean, mainMean, finaleMean, patience, penalty);
    // The row takes only the mean of the main phase. Those of the warm-up and the finale reach the
    // configuration through `timing`.
    return Table::CreateTimingCandidateRow(level, mainMean, patience, penalty)
        .CreateRepresentativeSimulationFixture(std::string(id), timing, recipeBonus, teaBonus);
}

}  // namespace

std::optional<Fixture> Find(std::string_view fixtureId) {
    using namespace BaseRamenReferenceFixtures;
    // Each setup is created just to compare its id, and the first match wins. Only these setups
    // can be found by their short name; the ids with figures must be complete.
    for (const auto create : {CreateDefault, CreateDynamicTestFixture, CreateFullOrderTeaTestFixture,
             CreateFullOrderTeaTestFixturePreBR100526ForReplay, CreateRecipeTipSettlementTestFixture,
             CreateFullUnlockAcceptanceFixture, CreateFullUnlockAcceptanceFixturePreBR100526ForReplay})
        if (auto fixture = create(); fixture.FixtureId() == fixtureId || NameOf(fixture) == fixtureId) return fixture;
    return FindResolvedLevel(fixtureId);
}

std::unique_ptr<Truck0BaseRamenRun> Begin(const RunTrace& trace) {
    const auto fixture = Find(trace.Provenance.ConfigFixtureId);
    if (!fixture) throw Platform::InvalidOperationException("Trace fixture is not registered in this build.");
    return std::make_unique<Truck0BaseRamenRun>(
        Core::Domain::RunSessionId(trace.SessionId), trace.Provenance.RunSeed, *fixture);
}

}  // namespace Pelmora::Research::Truck0TraceFixtureRegistry
