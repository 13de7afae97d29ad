#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Research/Truck0/Truck0ResolvedLevelRow.h"

namespace Pelmora::Research {

// All levels of the ramen truck, for simulated players and recorded runs. It is a study: the game itself takes its
// levels from Truck0RuntimeBalanceConfiguration and never from here.
class Truck0ResolvedLevelTable {
public:
    // The table of early balances that the first levels were taken from.
    static constexpr std::string_view SourceEarlyFingerprint =
        "47a93473c134730563774e0810ae2231826288bb22ef4b0177fd76c8fb91be7b";

    // The 99 levels in order. They may come at another pace than the candidate's from level 6 on; what is unlocked when
    // is fixed.
    explicit Truck0ResolvedLevelTable(std::vector<Truck0ResolvedLevelRow> levels);
    static Truck0ResolvedLevelTable CreateCandidateV1();

    static Truck0ResolvedLevelRow CreateCandidateRow(std::int32_t level);
    // The candidate's level at another pace.
    static Truck0ResolvedLevelRow CreateTimingCandidateRow(std::int32_t level, std::int64_t mainArrivalMeanMilliseconds,
        std::int64_t patienceMilliseconds, std::int32_t timeoutPenalty);

    const std::vector<Truck0ResolvedLevelRow>& Levels() const { return levels; }
    // So far only tests use it.
    const Truck0ResolvedLevelRow& RequireLevel(std::int32_t level) const;
    const std::string& Canonical() const { return canonical; }
    const std::string& Fingerprint() const { return fingerprint; }

private:
    std::vector<Truck0ResolvedLevelRow> levels;
    std::string canonical;
    std::string fingerprint;
};

}  // namespace Pelmora::Research
