#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "Pelmora.Core.Domain/Gameplay/RunReplayDigest.h"
#include "Platform.Base/EnumNames.h"

namespace Pelmora::Core::Domain {

// With TimeoutOnly, satisfaction drops only when a customer leaves unserved, not when a dish is wasted.
enum class ProductLossDebtMode : std::int32_t { LegacyPenalized, TimeoutOnly };

constexpr auto EnumMembers(ProductLossDebtMode) {
    return std::array{Platform::EnumMember{ProductLossDebtMode::LegacyPenalized, "LegacyPenalized"},
        Platform::EnumMember{ProductLossDebtMode::TimeoutOnly, "TimeoutOnly"}};
}

enum class RunMistakeKind : std::int32_t { Timeout, UnmatchedDelivery, PlayerTrash };

constexpr auto EnumMembers(RunMistakeKind) {
    return std::array{Platform::EnumMember{RunMistakeKind::Timeout, "Timeout"},
        Platform::EnumMember{RunMistakeKind::UnmatchedDelivery, "UnmatchedDelivery"},
        Platform::EnumMember{RunMistakeKind::PlayerTrash, "PlayerTrash"}};
}

struct RunMistakeRecord {
    RunMistakeKind Kind;
    std::string Source;
    std::int32_t DebtUnits;
};

// The player's mistakes in a run so far.
struct RunMistakeReport {
    std::vector<RunMistakeRecord> Records;
    std::int32_t DebtUnits;
    std::int32_t RejectedCommandCount;
    std::int32_t AutomaticWasteCount;

    std::int32_t Count(RunMistakeKind kind) const;
};

// Records the player's mistakes in a run and the satisfaction that they cost.
class RunMistakeLedger {
public:
    RunMistakeLedger(ProductLossDebtMode mode, std::int32_t timeoutDebtUnits);

    // Records a mistake. Returns its cost in score units; 2 units are 1 percent of satisfaction.
    std::int32_t Record(RunMistakeKind kind, std::string source);
    RunMistakeReport Report(const RunEventList& events, std::int32_t automaticWasteCount) const;

    std::int32_t DebtUnits() const { return debtUnits; }
    std::int32_t MistakeCount() const { return static_cast<std::int32_t>(records.size()); }
    const std::vector<RunMistakeRecord>& Records() const { return records; }

private:
    ProductLossDebtMode mode;
    std::int32_t timeoutDebtUnits;
    std::int32_t debtUnits = 0;
    std::vector<RunMistakeRecord> records;
};

}  // namespace Pelmora::Core::Domain
