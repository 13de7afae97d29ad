#include "Pelmora.Truck0.Application/Gameplay/Truck0GameplayController.h"

#include "Pelmora.Truck0.Application/Simulation/Truck0EarlyBalanceCandidate.h"
#include "Pelmora.Truck0.Application/Simulation/Truck0ResolvedLevelTable.h"
#include "Platform.Base/Checked.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Truck0::Application {

using Domain::BaseRamenRunFixture;
using Platform::ArgumentNullException;
using Controller = Truck0GameplayController;

namespace {

constexpr auto FirstArrivalAtMs = Core::Domain::CustomerArrivalTimeline::FirstArrivalAtMilliseconds;

Truck0EarlyBalanceCandidate CreateGrayboxCandidate(std::int32_t level) {
    const auto row = Truck0ResolvedLevelTable::CreateCandidateRow(level);
    return {"candidate.truck0.early-v1.level-" + std::to_string(level) + ".a" +
                std::to_string(row.MainArrivalMeanMilliseconds) + ".p" + std::to_string(row.PatienceMilliseconds) +
                ".d" + std::to_string(row.TimeoutPenalty),
        level, row.NoodleStationCount, row.MainArrivalMeanMilliseconds, row.PatienceMilliseconds, row.TimeoutPenalty};
}

// A run whose configuration is known by the fingerprint of its own fixture.
Controller::Configuration FromFixture(BaseRamenRunFixture fixture, std::string_view status,
    Truck0ShopGameplayLoadoutPtr loadout) {
    auto fingerprint = fixture.Fingerprint();
    return {std::move(fixture), std::move(fingerprint), std::string(status), std::move(loadout)};
}

void RequireLoadout(const Truck0ShopGameplayLoadoutPtr& loadout) {
    if (!loadout) throw ArgumentNullException("gameplayLoadout");
}

}  // namespace

Controller::Truck0GameplayController(std::int32_t runLevel, std::uint64_t seed, const std::string& sessionId,
    Configuration configuration)
    : level(runLevel), candidateFingerprint(std::move(configuration.Fingerprint)),
      configurationStatus(std::move(configuration.Status)),
      shopGameplayLoadout(std::move(configuration.ShopGameplayLoadout)), tutorial(configuration.TutorialEnabled) {
    Platform::RequireRange(level, 1, 99, "level");
    if (Platform::IsBlank(sessionId)) throw Platform::ArgumentException("A session ID is required.", "sessionId");
    run = std::make_unique<Domain::Truck0BaseRamenRun>(
        Core::Domain::RunSessionId(sessionId + "-level-" + std::to_string(level)), seed,
        std::move(configuration.Fixture));
}

Controller Controller::CreatePersistent(std::int32_t level, std::uint64_t seed, const std::string& sessionId,
    Truck0ShopGameplayLoadoutPtr gameplayLoadout, const Truck0RuntimeBalanceConfiguration& runtimeConfiguration) {
    RequireLoadout(gameplayLoadout);
    auto fixture = runtimeConfiguration.RequireLevel(level).CreateFixture(*gameplayLoadout);
    return {level, seed, sessionId,
        {std::move(fixture), runtimeConfiguration.Fingerprint(), std::string(runtimeConfiguration.Status),
            std::move(gameplayLoadout)}};
}

Controller Controller::CreateTutorialPersistent(std::int32_t level, std::uint64_t seed, const std::string& sessionId,
    Truck0ShopGameplayLoadoutPtr gameplayLoadout, const Truck0RuntimeBalanceConfiguration& runtimeConfiguration) {
    if (level != 1) throw Platform::ArgumentOutOfRangeException("level", "Tutorial applies only to Truck 0 Lv.1.");
    RequireLoadout(gameplayLoadout);
    auto fixture = runtimeConfiguration.RequireLevel(1).CreateFixture(*gameplayLoadout).WithTutorialPatience();
    auto configuration =
        FromFixture(std::move(fixture), Domain::Truck0TutorialConstants::Version, std::move(gameplayLoadout));
    configuration.TutorialEnabled = true;
    return {level, seed, sessionId, std::move(configuration)};
}

Controller Controller::CreateGraybox(std::int32_t level, std::uint64_t seed, const std::string& sessionId) {
    const auto candidate = CreateGrayboxCandidate(level);
    return {level, seed, sessionId,
        {candidate.CreateFixture(FirstArrivalAtMs), candidate.Fingerprint(), "candidate-not-approved"}};
}

Controller Controller::CreatePersistent(std::int32_t level, std::uint64_t seed, const std::string& sessionId,
    Truck0ShopGameplayLoadoutPtr gameplayLoadout) {
    RequireLoadout(gameplayLoadout);
    auto fixture = CreateGrayboxCandidate(level).CreateFixture(FirstArrivalAtMs, *gameplayLoadout);
    return {level, seed, sessionId,
        FromFixture(std::move(fixture), "candidate-not-approved-ownership-driven", std::move(gameplayLoadout))};
}

Controller Controller::CreateMechanismGraybox(std::int32_t level, std::uint64_t seed, const std::string& sessionId) {
    Platform::RequireRange(level, 1, 5, "level");
    return {level, seed, sessionId,
        FromFixture(BaseRamenRunFixture::CreateFullUnlockAcceptanceFixture(),
            "debug-mechanism-fixture-not-balance-approved", nullptr)};
}

Controller Controller::CreateResearchPersistent(std::int32_t level, std::uint64_t seed, const std::string& sessionId,
    Truck0ShopGameplayLoadoutPtr gameplayLoadout, const Truck0RuntimeBalanceConfiguration& runtimeConfiguration,
    const Truck0ResearchFixtureTransform& researchFixtureTransform) {
    RequireLoadout(gameplayLoadout);
    if (!researchFixtureTransform) throw ArgumentNullException("researchFixtureTransform");
    auto fixture = researchFixtureTransform(runtimeConfiguration.RequireLevel(level).CreateFixture(*gameplayLoadout),
        *gameplayLoadout);
    return {level, seed, sessionId,
        FromFixture(std::move(fixture), "editor-research-not-activated", std::move(gameplayLoadout))};
}

Controller Controller::CreateRepresentativePlaytest(const Truck0RepresentativePlaytestScenario& scenario,
    std::uint64_t seed, const std::string& sessionId) {
    return {scenario.Level, seed, sessionId,
        {scenario.CreateFixture(), scenario.CandidateFingerprint, scenario.Status, scenario.GameplayLoadout}};
}

Core::Domain::CommandResult Controller::Dispatch(std::string kind, std::string targetId, std::string data) {
    auto result = run->Session.Command(std::move(kind), std::move(targetId), std::move(data));
    ShowEventsToTutorial();
    return result;
}

void Controller::AdvanceBy(std::int64_t elapsedMilliseconds) {
    run->Session.AdvanceBy(elapsedMilliseconds);
    ShowEventsToTutorial();
}

std::vector<Core::Domain::RunEvent> Controller::DrainEvents() {
    const auto& events = Events();
    const auto first = events.begin() + static_cast<std::ptrdiff_t>(nextUnreadEventIndex);
    nextUnreadEventIndex = events.size();
    return {first, events.end()};
}

void Controller::ShowEventsToTutorial() {
    if (!tutorial.Enabled()) return;
    const auto& events = Events();
    while (nextTutorialEventIndex < events.size()) tutorial.Observe(events[nextTutorialEventIndex++]);
}

}  // namespace Pelmora::Truck0::Application
