#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Research/Truck0/Truck0ResolvedLevelRow.h"

namespace Pelmora::Research {

// An older balance for all levels of the ramen truck, used by simulated players and recorded runs. The game never uses
// it: its levels come from Truck0RuntimeBalanceConfiguration.
class Truck0ResolvedLevelTable {
public:
    // The fingerprint of the older table from which levels 1 to 5 come.
    static constexpr std::string_view SourceEarlyFingerprint =
        "47a93473c134730563774e0810ae2231826288bb22ef4b0177fd76c8fb91be7b";

    // `levels` must contain levels 1 to 99 in order. Levels 1 to 5 must equal those of CreateCandidateV1(). Later
    // levels must unlock the same items as there, but may have other arrivals, patience and penalties.
    explicit Truck0ResolvedLevelTable(std::vector<Truck0ResolvedLevelRow> levels);
    static Truck0ResolvedLevelTable CreateCandidateV1();

    static Truck0ResolvedLevelRow CreateCandidateRow(std::int32_t level);
    // Returns a level with the given arrival interval, patience and penalty. All other values depend only on the level.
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
