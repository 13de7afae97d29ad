/*
 * Turns a finished run into text for a reader. ListSteps collects lines from the session's events,
 * the customers, the player's use of time and the behavior events, and sorts them by time;
 * TellStory puts a clock time before each. TellEquipment and TellLosses do not use these steps:
 * they format reports that the truck's functions make from the run.
 */
#include "Pelmora.Research/Runs/RunStory.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <numeric>

#include "Pelmora.Core.Domain/Gameplay/EventData.h"

namespace Pelmora::Research {

using Core::Domain::EventData;
using Core::Domain::RunEvent;

namespace {

// Rounds to a tenth, while TimeOf cuts off the rest: 1,960 ms gives "2.0 s" here.
std::string Seconds(std::int64_t milliseconds) {
    std::array<char, 32> text{};
    std::snprintf(text.data(), text.size(), "%.1f s", static_cast<double>(milliseconds) / 1000);
    return text.data();
}

// Works in whole tenths of a second: 83,450 ms is 834 tenths, so 1 minute (834 / 600), 23 seconds
// (83 % 60) and 4 tenths, shown as "1:23.4".
std::string TimeOf(std::int64_t milliseconds) {
    std::array<char, 32> text{};
    const auto tenths = static_cast<int>(milliseconds / 100);
    std::snprintf(text.data(), text.size(), "%d:%02d.%d  ", tenths / 600, tenths / 10 % 60, tenths % 10);
    return text.data();
}

// Describes what the player pressed and, if it was refused, the reason.
std::string TellPress(const TruckResearch& truck, const RunEvent& event) {
    // Cuts off the truck's id and the one character after it, so the kind must start with them.
    auto text = std::string(EventData::Find(event.Data, "kind").value_or("")).substr(truck.Id().size() + 1);
    if (!event.SubjectId.empty()) text += ' ' + event.SubjectId;
    // The reason is what follows the last '=' in the data. Without a '=', rfind returns npos,
    // adding 1 wraps to 0, and the whole data is shown.
    if (event.Kind == "command.rejected") text += ": refused, " + event.Data.substr(event.Data.rfind('=') + 1);
    return "    " + text;
}

// Texts for the pauses of a player, by TimeUse; null for uses that are not reported.
constexpr const char* TimeUseNames[] = {
    nullptr, "reads for ", "is elsewhere for ", "waits for the kitchen for ", nullptr};
constexpr std::int64_t ShortestReportedPause = 500;

struct Step {
    std::int64_t Time;
    std::string Text;
};

std::vector<Step> ListSteps(const TruckResearch& truck, const SimulatedRun& played) {
    std::vector<Step> steps;
    for (const auto& event : played.Run->Session().Events()) {
        const auto now = event.OccurredAt.Milliseconds;
        if (event.Kind.ends_with("customer.waiting"))
            steps.push_back({now, event.SubjectId + " wants" + truck.OrderOf(*played.Run, event.SubjectId)});
        if (event.Kind == "command.accepted" || event.Kind == "command.rejected")
            steps.push_back({now, TellPress(truck, event)});
    }
    RunCustomers customers;
    customers.Follow(played.Run->Session().Events());
    for (const auto& customer : customers.All()) {
        if (customer.Fate == CustomerFate::StillThere) {
            // These customers have no WentAt, so the step gets the time at which the run stopped.
            steps.push_back({played.Run->NowMilliseconds(), customer.Id + " is still there"});
            continue;
        }
        const auto* const fate = customer.Fate == CustomerFate::Served ? " is served after " : " LEAVES after ";
        steps.push_back({customer.WentAt, customer.Id + fate + Seconds(customer.WentAt - customer.CameAt)});
    }
    // The TimeUse value is the index into TimeUseNames, so both must keep the same order. A use
    // with a null name or a pause of 499 ms adds no step; a named pause of 500 ms does.
    for (const auto& [use, from, to] : played.Time.Spans())
        if (const auto* const what = TimeUseNames[static_cast<std::size_t>(use)];
            what && to - from >= ShortestReportedPause)
            steps.push_back({from, "    (" + std::string(what) + Seconds(to - from) + ')'});
    for (const auto& event : played.BehaviorEvents)
        if (event.Kind != "player.habit")  // "player.habit" lists the player's error rates: not a step of the run
            steps.push_back(
                {event.AtMilliseconds, "    (" + event.Kind + (event.Detail.empty() ? "" : ' ' + event.Detail) + ')'});
    // The sort must be stable: steps with equal times keep the order in which they were added
    // above. If a press and a customer's service both have the time 5,000, the press is told
    // first.
    std::ranges::stable_sort(steps, {}, &Step::Time);
    return steps;
}

}  // namespace

std::string TellStory(const TruckResearch& truck, const SimulatedRun& played) {
    std::string text;
    for (const auto& step : ListSteps(truck, played)) text += TimeOf(step.Time) + step.Text + '\n';
    return text;
}

std::string TellEquipment(const TruckResearch& truck, const SimulatedRun& played) {
    if (!truck.EquipmentOf) return "";
    const auto equipment = truck.EquipmentOf(*played.Run);
    const auto whole = static_cast<double>(equipment.ObservedUntilMilliseconds);
    std::string text = "\nequipment     used  works  holds  recovers\n";
    std::array<char, 100> line{};
    for (const auto& unit : equipment.Units) {
        // Returns a percentage of the observed time: 45,000 ms of 180,000 give 25.
        const auto share = [&](std::int64_t milliseconds) { return 100 * static_cast<double>(milliseconds) / whole; };
        // The widths fit the heading above: each column ends under the last letter of its title,
        // so both must change together.
        std::snprintf(line.data(), line.size(), "%-12s %5d  %4.0f%%  %4.0f%%     %4.0f%%\n", unit.Id.c_str(),
            unit.StartedCount, share(unit.BusyMilliseconds), share(unit.ReadyWaitMilliseconds),
            share(unit.RecoveryMilliseconds));
        text += line.data();
    }
    return text +
        "One more pays where all work most of the time. What holds something finished waits for hands or for "
        "customers.\n";
}

std::string TellLosses(const TruckResearch& truck, const SimulatedRun& played) {
    const auto mistakes = truck.MistakesOf(*played.Run);
    const auto equipment = truck.EquipmentOf ? truck.EquipmentOf(*played.Run) : Core::Domain::EquipmentWorkloadReport();
    // The second count is part of the first, so the lines must not be added up. A missing stockout
    // count is taken as 0, and counts of 0 get no line.
    const std::pair<std::string, std::int32_t> losses[] = {{"Presses refused: ", mistakes.RejectedCommandCount},
        {"of these, for want of stock: ", equipment.TotalStockoutRejectedCount.value_or(0)},
        {"Thrown away by the equipment, for want of room: ", mistakes.AutomaticWasteCount}};
    std::string text;
    for (const auto& [what, count] : losses)
        if (count > 0) text += what + std::to_string(count) + '\n';
    return text;
}

}  // namespace Pelmora::Research
