/*
 * Runs a state machine that takes a simulated player through one mistake at a time. ChooseAction
 * or Perceive starts a mistake when the state is Clear, TryFollowup makes a press that is still
 * due, and CanPlan leads through discovery and rechecking back to Clear. They share one state and
 * one deadline, so a new mistake cannot start before the last one is corrected.
 */
#include "Pelmora.Research/Simulation/HumanBehaviorModel.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Core.Domain/Random/OrderRandomSampler.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Research {

using Core::Domain::OrderRandomSampler::ModuloChance;
using Platform::CheckedAdd;
using Platform::CheckedMultiply;

namespace {

auto Stream(std::uint64_t runSeed, const char* id) {
    return Core::Domain::DeterministicRandomStreamFactory::Shared().Create(runSeed, id);
}

}  // namespace

// The first target that differs becomes the wrong one: of a, b and c it is a if b was planned, and
// b if a was planned. `submit` is copied before it is moved, which relies on OmittedFollowup being
// declared before PrematureSubmit.
HumanSlips::HumanSlips(
    const HumanAction& planned, const std::vector<std::string>& targets, std::optional<HumanAction> submit)
    : OmittedFollowup(submit), PrematureSubmit(std::move(submit)) {
    const auto wrong = std::ranges::find_if(targets, [&](const auto& target) { return target != planned.TargetId; });
    if (wrong != targets.end()) WrongInput = {planned.Kind, *wrong};
}

// Each purpose has its own random stream, so a further draw for one does not shift the numbers of
// the others. Changing a stream's id changes the mistakes for every seed.
HumanBehaviorModel::HumanBehaviorModel(const HumanBehaviorProfile& habits, std::uint64_t runSeed,
    std::int64_t actionInterval, std::int64_t recognitionTime)
    : profile(habits), interval(Platform::RequireAtLeast(actionInterval, 1, "interval")),
      recognition(Platform::RequireAtLeast(recognitionTime, 0, "recognition")),
      readRandom(Stream(runSeed, "agent.human.read.v1")), actionRandom(Stream(runSeed, "agent.human.action.v1")),
      kindRandom(Stream(runSeed, "agent.human.kind.v1")), discoveryRandom(Stream(runSeed, "agent.human.discovery.v1")) {
    Record(0, "player.habit", profile.CaptureCanonical());
}

// The two steps stand in this order so that a recognition time of 0 discovers and recovers in one
// call. With 400, a mistake discovered at 5000 blocks the player until 5400. PendingFollowup is
// left only through TryFollowup.
bool HumanBehaviorModel::CanPlan(std::int64_t now) {
    if ((state == State::Misread || state == State::AwaitingDiscovery) && now >= deadline) {
        Record(now, "mistake.discovered", std::exchange(faultOrder, {}));
        Await(State::Rechecking, CheckedAdd(now, recognition));
        Record(now, "mistake.recheck", "duration-ms=" + std::to_string(recognition));
    }
    if (state == State::Rechecking && now >= deadline) {
        state = State::Clear;
        Record(now, "mistake.recovered");
    }
    // A player who has misread an order goes on working, but on the wrong dish.
    return state == State::Clear || state == State::Misread;
}

std::optional<HumanAction> HumanBehaviorModel::ChooseAction(
    std::int64_t now, const HumanAction& planned, const HumanSlips& slips) {
    // The state is tested first, so a player who is still misreading an order uses up no draw and
    // makes no second mistake.
    lastActionAltered = state == State::Clear && ModuloChance(*actionRandom, profile.ActionErrorPermille);
    if (!lastActionAltered) return planned;

    const std::string plannedKind(planned.Kind);
    const auto pressInstead = [&](const HumanAction& slip, const char* event, const std::string& detail) {
        Record(now, event, detail);
        Await(State::AwaitingDiscovery, DiscoveryAt(now));
        return slip;
    };
    enum Mistake { WrongTarget, OmittedStep, DoublePress, Hesitation, ServedTooEarly, MistakeCount };
    // The remainder selects the mistake by its place in the enum: a draw of 13 gives 3,
    // Hesitation. Reordering the names would change existing runs.
    switch (kindRandom->NextUInt64() % MistakeCount) {
        case WrongTarget:
            if (!slips.WrongInput) break;
            return pressInstead(*slips.WrongInput, "action.wrong-input",
                plannedKind + '/' + planned.TargetId + "->" + slips.WrongInput->TargetId);
        case OmittedStep:
            Record(now, "action.omitted", plannedKind);
            // The planned action is dropped for good; what follows an interval later is the next
            // press, if there is one.
            pending = slips.OmittedFollowup;
            if (pending) Await(State::PendingFollowup, CheckedAdd(now, interval));
            else Await(State::AwaitingDiscovery, DiscoveryAt(now));
            return std::nullopt;
        case DoublePress:
            Record(now, "action.duplicate", plannedKind);
            // The first press goes out now and the same one again later: at 1000 with an interval
            // of 250, it is due from 1250.
            pending = planned;
            Await(State::PendingFollowup, CheckedAdd(now, interval));
            return planned;
        case ServedTooEarly:
            if (!slips.PrematureSubmit) break;
            return pressInstead(*slips.PrematureSubmit, "action.premature-submit", plannedKind);
        default: break;
    }
    // The chosen mistake is hesitation, or is not possible now: the simulated player only waits.
    Record(now, "action.slow", plannedKind);
    Await(State::AwaitingDiscovery, DiscoveryAt(now));
    return std::nullopt;
}

std::optional<HumanAction> HumanBehaviorModel::TryFollowup(std::int64_t now) {
    if (state != State::PendingFollowup || now < deadline) return std::nullopt;
    // Discovery is timed from this second press, not from the original mistake.
    Await(State::AwaitingDiscovery, DiscoveryAt(now));
    Record(now, "action.followup", std::string(pending->Kind));
    return std::exchange(pending, std::nullopt);
}

void HumanBehaviorModel::ObserveResult(std::int64_t now, bool accepted) {
    Record(now, accepted ? "action.applied" : "action.rejected");
}

// The player can misread an order only when reading it for the first time.
bool HumanBehaviorModel::ReadsWrongly(const std::string& orderId) {
    // Returns before the order is noted, so an order first seen during another mistake can still
    // be misread later.
    if (state != State::Clear) return false;
    const bool isFirstReading = readOrders.insert(orderId).second;
    return isFirstReading && ModuloChance(*readRandom, profile.ReadErrorPermille);
}

// Perceive stores the wrong recipe before this call and returns it for `faultOrder` until CanPlan
// discovers the mistake.
void HumanBehaviorModel::BeginMisreading(std::int64_t now, const std::string& orderId, const char* event) {
    faultOrder = orderId;
    Await(State::Misread, DiscoveryAt(now));
    Record(now, event, orderId);
}

void HumanBehaviorModel::Await(State next, std::int64_t until) {
    state = next;
    deadline = until;
}

std::int64_t HumanBehaviorModel::DiscoveryAt(std::int64_t now) {
    // Gives 2 to 6 intervals: a draw of 13 makes 2 + 3 = 5, which is 1250 ms with an interval of
    // 250.
    const auto actions = static_cast<std::int64_t>(2 + discoveryRandom->NextUInt64() % 5);
    return CheckedAdd(now, CheckedMultiply(interval, actions));
}

void HumanBehaviorModel::Record(std::int64_t now, std::string eventKind, std::string detail) {
    events.push_back({now, std::move(eventKind), std::move(detail)});
}

}  // namespace Pelmora::Research
