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

// A command that a simulated player could send. `Kind` must be one of the truck's constants: its text is not copied.
struct HumanAction {
    std::string_view Kind;
    std::string TargetId;
    bool operator==(const HumanAction&) const = default;
};

// The mistakes that a player could make in place of the planned action; each is none if it is not possible now.
struct HumanSlips {
    std::optional<HumanAction> WrongInput;       // the planned action, but on another target
    std::optional<HumanAction> OmittedFollowup;  // the player's next press after forgetting the planned action
    std::optional<HumanAction> PrematureSubmit;  // serving a dish that is not ready

    // `targets` has the ids of everything that the player could press for this action, right or wrong. `submit` serves
    // the unfinished dish; none if there is no dish.
    HumanSlips(const HumanAction& planned, const std::vector<std::string>& targets, std::optional<HumanAction> submit);
};

struct HumanBehaviorEvent {
    std::int64_t AtMilliseconds;
    std::string Kind;
    std::string Detail;
    bool operator==(const HumanBehaviorEvent&) const = default;
};

// Makes a simulated player err like a person: misread an order, press the wrong control, forget a step, press twice,
// hesitate or serve too early. The player corrects each mistake some time later, before making another one.
// One random draw more or less changes all later mistakes of the run.
class HumanBehaviorModel {
public:
    HumanBehaviorModel(const HumanBehaviorProfile& profile, std::uint64_t runSeed, std::int64_t actionInterval,
        std::int64_t recognition);

    // At each decision, call TryFollowup. If it returns none, call CanPlan and, if that is true, ChooseAction.

    // Returns the press that completes an earlier mistake, such as the second of a double press; none if there is none.
    std::optional<HumanAction> TryFollowup(std::int64_t now);
    // Makes the player notice and correct an earlier mistake when the time for it has come. Returns whether the player
    // can continue to work; if not, the player is busy with the mistake.
    bool CanPlan(std::int64_t now);
    // Returns the planned action or, by mistake, another one or none.
    std::optional<HumanAction> ChooseAction(std::int64_t now, const HumanAction& planned, const HumanSlips& slips);

    // When the player can decide again after CanPlan has returned false or ChooseAction has returned none.
    std::int64_t NextDecisionAtMilliseconds() const { return deadline; }
    // Whether the player made a mistake in the last call of ChooseAction.
    bool LastActionAltered() const { return lastActionAltered; }
    // Records whether the run accepted an action that was a mistake.
    void ObserveResult(std::int64_t now, bool accepted);

    // Returns the recipe that the player reads in an order: `actual` or, by mistake, another customer's recipe
    // (`confusedOrder`, null if there is none) or one of `alternatives()`.
    template <class Recipe, class Alternatives>
    Recipe Perceive(std::int64_t now, const std::string& orderId, const Recipe& actual, const Recipe* confusedOrder,
        Alternatives&& alternatives) {
        if (state == State::Misread && faultOrder == orderId) return std::any_cast<const Recipe&>(wrongRecipe);
        if (!ReadsWrongly(orderId)) return actual;
        const std::vector<Recipe> misreadings = alternatives();
        if (misreadings.empty() && !confusedOrder) return actual;
        const bool prefersMisreading = !confusedOrder || kindRandom->NextUInt64() % 2 != 0;
        const bool isMisread = prefersMisreading && !misreadings.empty();
        const Recipe& recipe = isMisread ? misreadings[kindRandom->NextUInt64() % misreadings.size()] : *confusedOrder;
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
    const std::unique_ptr<Core::Domain::IRandomSource> readRandom, actionRandom, kindRandom, discoveryRandom;

    State state = State::Clear;
    std::int64_t deadline = 0;  // when the current state ends
    bool lastActionAltered = false;
    std::optional<HumanAction> pending;
    std::set<std::string> readOrders;
    std::string faultOrder;
    std::any wrongRecipe;  // recipe that the player makes by mistake; its type depends on the truck
    std::vector<HumanBehaviorEvent> events;
};

}  // namespace Pelmora::Research
