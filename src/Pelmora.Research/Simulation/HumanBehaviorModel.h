#pragma once

#include <any>
#include <cstdint>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Domain/Random/IRandomSource.h"
#include "Pelmora.Research/Simulation/HumanBehaviorProfile.h"

namespace Pelmora::Research {

// Something that a player does: a kind of command, which is one of the truck's constants, and its target.
struct HumanAction {
    std::string_view Kind;
    std::string TargetId;
    bool operator==(const HumanAction&) const = default;
};

// What could happen to somebody in place of what they planned; none where nothing suits.
struct HumanSlips {
    std::optional<HumanAction> WrongInput;       // the same kind of action on another target
    std::optional<HumanAction> OmittedFollowup;  // the step after the planned one, which was forgotten
    std::optional<HumanAction> PrematureSubmit;  // serving a dish that is not ready

    // Somebody could press any of these targets, and serve what they have begun, if anything.
    HumanSlips(const HumanAction& planned, const std::vector<std::string>& targets, std::optional<HumanAction> submit);
};

struct HumanBehaviorEvent {
    std::int64_t AtMilliseconds;
    std::string Kind;
    std::string Detail;
    bool operator==(const HumanBehaviorEvent&) const = default;
};

// Lets a simulated player err like a person during one run: misread an order, press the wrong thing, forget a step,
// press twice, hesitate, serve too early. They notice only some time later, look again, and go on cleanly. There is
// never more than one such incident at a time.
// A draw more or less would change all that follows, so each happens only where it decides something.
class HumanBehaviorModel {
public:
    HumanBehaviorModel(const HumanBehaviorProfile& profile, std::uint64_t runSeed, std::int64_t actionInterval,
        std::int64_t recognition);

    // To be asked in this order at each decision. Whoever gets no action waits at least until the next decision.
    std::optional<HumanAction> TryFollowup(std::int64_t now);
    bool CanPlan(std::int64_t now);
    std::optional<HumanAction> ChooseAction(std::int64_t now, const HumanAction& planned, const HumanSlips& slips);
    std::int64_t NextDecisionAtMilliseconds() const { return deadline; }
    // Whether the last choice was not what the player had planned.
    bool LastActionAltered() const { return lastActionAltered; }
    // How the run answered to an action that was not planned.
    void ObserveResult(std::int64_t now, bool accepted);

    // What the player believes an order asks for that they have just recognised. It may be confused with that of
    // another customer, or else misread; alternatives() lists how, and is asked only when that happens.
    template <class Recipe, class Alternatives>
    Recipe Perceive(std::int64_t now, const std::string& orderId, const Recipe& actual, const Recipe* confusedOrder,
        Alternatives&& alternatives) {
        if (state == State::Misread && faultOrder == orderId) return std::any_cast<const Recipe&>(wrongRecipe);
        if (!ReadsWrongly(orderId)) return actual;
        const std::vector<Recipe> misreadings = alternatives();
        if (misreadings.empty() && !confusedOrder) return actual;
        const bool isMisread = (!confusedOrder || kind->NextUInt64() % 2 != 0) && !misreadings.empty();
        const Recipe& recipe = isMisread ? misreadings[kind->NextUInt64() % misreadings.size()] : *confusedOrder;
        wrongRecipe = recipe;
        BeginMisreading(now, orderId, isMisread ? "order.misread" : "order.confused");
        return recipe;
    }

    const std::vector<HumanBehaviorEvent>& Events() const { return events; }

private:
    enum class State { Clear, Misread, PendingFollowup, AwaitingDiscovery, Rechecking };

    bool ReadsWrongly(const std::string& orderId);
    void BeginMisreading(std::int64_t now, const std::string& orderId, const char* event);
    void Await(State next, std::int64_t until);
    std::int64_t DiscoveryAt(std::int64_t now);
    void Record(std::int64_t now, std::string eventKind, std::string detail = {});

    const HumanBehaviorProfile profile;
    const std::int64_t interval, recognition;
    const std::unique_ptr<Core::Domain::IRandomSource> read, action, kind, discovery;

    State state = State::Clear;
    std::int64_t deadline = 0;  // of what the state waits for
    bool lastActionAltered = false;
    std::optional<HumanAction> pending;
    std::set<std::string> readOrders;
    std::string faultOrder;
    std::any wrongRecipe;  // of whichever type the truck's recipes have
    std::vector<HumanBehaviorEvent> events;
};

}  // namespace Pelmora::Research
