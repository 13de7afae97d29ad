/*
 * Keeps the list of mistakes and the sum of their debts. Record fixes the debt when the mistake
 * happens; Report copies list and sum and adds the rejected commands, which cost no debt here.
 */
#include "Pelmora.Core.Domain/Gameplay/RunMistakeLedger.h"

#include <algorithm>

#include "Pelmora.Core.Domain/Gameplay/SharedRunScoringPolicy.h"
#include "Platform.Base/Checked.h"

namespace Pelmora::Core::Domain {

using Platform::RequireAtLeast;
using Platform::RequireRange;

std::int32_t RunMistakeReport::Count(RunMistakeKind kind) const {
    return static_cast<std::int32_t>(std::ranges::count(Records, kind, &RunMistakeRecord::Kind));
}

RunMistakeLedger::RunMistakeLedger(ProductLossDebtMode lossMode, std::int32_t timeoutDebt)
    : mode(lossMode), timeoutDebtUnits(timeoutDebt) {
    Platform::RequireDefined(mode, "mode");
    RequireRange(timeoutDebtUnits, 0, 100, "timeoutDebtUnits");
}

std::int32_t RunMistakeLedger::Record(RunMistakeKind kind, std::string source) {
    if (source.empty()) throw Platform::ArgumentException("A source is required.", "source");
    Platform::RequireDefined(kind, "kind");
    std::int32_t debt = 0;
    // A timeout costs the configured units in both modes. The other kinds cost nothing under
    // TimeoutOnly, but are still recorded.
    if (kind == RunMistakeKind::Timeout) debt = timeoutDebtUnits;
    else if (mode == ProductLossDebtMode::LegacyPenalized) debt = SharedRunScoringPolicy::MistakeScoreDebtUnits;
    // Updated before the list grows, so if CheckedAdd throws, neither has changed.
    debtUnits = Platform::CheckedAdd(debtUnits, debt);
    records.push_back({kind, std::move(source), debt});
    return debt;
}

RunMistakeReport RunMistakeLedger::Report(const RunEventList& events, std::int32_t automaticWasteCount) const {
    RequireAtLeast(automaticWasteCount, 0, "automaticWasteCount");
    // RunSession emits this kind only when the rules reject a command, so envelope refusals are
    // not counted.
    const auto rejected = std::ranges::count(events, "command.rejected", &RunEvent::Kind);
    return {records, debtUnits, static_cast<std::int32_t>(rejected), automaticWasteCount};
}

}  // namespace Pelmora::Core::Domain
