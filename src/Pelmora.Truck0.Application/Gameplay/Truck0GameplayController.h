#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "Pelmora.Truck0.Application/Configuration/Truck0RuntimeBalanceConfiguration.h"
#include "Pelmora.Truck0.Application/Gameplay/Truck0RepresentativePlaytestScenario.h"
#include "Pelmora.Truck0.Application/Shop/Truck0ShopGameplayLoadout.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0BaseRamenRun.h"
#include "Pelmora.Truck0.Domain/Gameplay/Truck0Tutorial.h"

namespace Pelmora::Truck0::Application {

using Truck0ShopGameplayLoadoutPtr = std::shared_ptr<const Truck0ShopGameplayLoadout>;

// Changes a level's run for a study.
using Truck0ResearchFixtureTransform =
    std::function<Domain::BaseRamenRunFixture(Domain::BaseRamenRunFixture, const Truck0ShopGameplayLoadout&)>;

// One ramen run as a screen drives it: commands and frame time go in, each event comes out once.
class Truck0GameplayController {
public:
    // What a run is played with, and where that comes from.
    struct Configuration {
        Domain::BaseRamenRunFixture Fixture;
        std::string Fingerprint;
        std::string Status;
        Truck0ShopGameplayLoadoutPtr ShopGameplayLoadout = nullptr;  // none in development runs
        bool TutorialEnabled = false;
    };
    Truck0GameplayController(std::int32_t level, std::uint64_t seed, const std::string& sessionId,
        Configuration configuration);

    // The player's runs; the first level's teaches how to play.
    static Truck0GameplayController CreatePersistent(std::int32_t level, std::uint64_t seed,
        const std::string& sessionId, Truck0ShopGameplayLoadoutPtr gameplayLoadout,
        const Truck0RuntimeBalanceConfiguration& runtimeConfiguration);
    static Truck0GameplayController CreateTutorialPersistent(std::int32_t level, std::uint64_t seed,
        const std::string& sessionId, Truck0ShopGameplayLoadoutPtr gameplayLoadout,
        const Truck0RuntimeBalanceConfiguration& runtimeConfiguration);

    // Runs for development, on early balances of the first five levels or on figures under study.
    static Truck0GameplayController CreateGraybox(std::int32_t level, std::uint64_t seed,
        const std::string& sessionId);
    static Truck0GameplayController CreatePersistent(std::int32_t level, std::uint64_t seed,
        const std::string& sessionId, Truck0ShopGameplayLoadoutPtr gameplayLoadout);
    static Truck0GameplayController CreateMechanismGraybox(std::int32_t level, std::uint64_t seed,
        const std::string& sessionId);
    static Truck0GameplayController CreateResearchPersistent(std::int32_t level, std::uint64_t seed,
        const std::string& sessionId, Truck0ShopGameplayLoadoutPtr gameplayLoadout,
        const Truck0RuntimeBalanceConfiguration& runtimeConfiguration,
        const Truck0ResearchFixtureTransform& researchFixtureTransform);
    static Truck0GameplayController CreateRepresentativePlaytest(const Truck0RepresentativePlaytestScenario& scenario,
        std::uint64_t seed, const std::string& sessionId);

    std::int32_t Level() const { return level; }
    const std::string& SessionId() const { return run->Session.SessionId().Value; }
    const std::string& CandidateFingerprint() const { return candidateFingerprint; }
    const std::string& ConfigurationStatus() const { return configurationStatus; }
    const Truck0ShopGameplayLoadoutPtr& ShopGameplayLoadout() const { return shopGameplayLoadout; }
    const Domain::Truck0BaseRamenRules& Rules() const { return run->Rules; }
    const Domain::Truck0Tutorial& Tutorial() const { return tutorial; }
    Domain::Truck0TutorialStep TutorialStep() const { return tutorial.CurrentStep(run->Rules); }
    std::int64_t NowMilliseconds() const { return run->Session.Now().Milliseconds; }
    std::int64_t RemainingMilliseconds() const { return run->Session.RemainingMilliseconds(); }
    Core::Domain::RunStatus Status() const { return run->Session.Status(); }
    // The whole history, for replays and reports.
    const Core::Domain::RunEventList& Events() const { return run->Session.Events(); }

    Core::Domain::CommandResult Dispatch(std::string kind, std::string targetId = {}, std::string data = {});
    void AdvanceBy(std::int64_t elapsedMilliseconds);
    bool Pause() { return run->Session.TryPause(); }
    bool Resume() { return run->Session.TryResume(); }
    // What has happened since the last call.
    std::vector<Core::Domain::RunEvent> DrainEvents();
    std::string OutcomeHash() const { return run->Session.CreateReplayDigest().OutcomeHash; }

private:
    void ShowEventsToTutorial();

    std::int32_t level;
    std::string candidateFingerprint;
    std::string configurationStatus;
    Truck0ShopGameplayLoadoutPtr shopGameplayLoadout;
    Domain::Truck0Tutorial tutorial;
    std::unique_ptr<Domain::Truck0BaseRamenRun> run;
    std::size_t nextUnreadEventIndex = 0;
    std::size_t nextTutorialEventIndex = 0;
};

}  // namespace Pelmora::Truck0::Application
