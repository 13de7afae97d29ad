#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Truck0.Application/Configuration/Truck0ResolvedTimingProfile.h"
#include "Pelmora.Truck0.Application/Shop/Truck0ShopGameplayLoadout.h"
#include "Pelmora.Truck0.Domain/Gameplay/BaseRamenRunFixture.h"

namespace Pelmora::Truck0::Application {

// The versions of a run's rules, from today's to the oldest. Recorded runs keep the rules of their time. D172 and
// BR100526 are the numbers of two changes: PreD172 means the rules before change D172.
enum class Truck0RunRules { Current, PreBR100526, PreD172, Legacy };

// One level of the ramen truck. Customers arrive in waves: a few at short intervals, then a longer pause.
struct Truck0RuntimeBalanceRow {
    static constexpr std::string_view ArrivalModel = "conserved-triplet-wave";

    std::int32_t Level;
    std::int64_t BaseWaveShortMinimumIntervalMilliseconds;
    std::int64_t BaseWaveShortMaximumIntervalMilliseconds;
    std::int64_t BaseWaveBudgetMilliseconds;  // time from one wave of three customers to the next
    Truck0ResolvedTimingProfile Timing;
    std::int64_t RecipeComponentPatienceBonusMilliseconds;
    std::int64_t TeaPatienceBonusMilliseconds;

    Truck0RuntimeBalanceRow(std::int32_t level, std::int64_t waveShortMinimum, std::int64_t waveShortMaximum,
        std::int64_t waveBudget, const Truck0ResolvedTimingProfile& timing,
        std::int64_t recipeComponentPatienceBonus = 0, std::int64_t teaPatienceBonus = 0);

    // Returns the plan of a run at this level, for a truck with these purchases.
    Domain::BaseRamenRunFixture CreateFixture(
        const Truck0ShopGameplayLoadout& loadout, Truck0RunRules rules = Truck0RunRules::Current) const;
};

// The balance of the ramen truck's 99 levels: how often customers arrive and how long they wait. The game loads it from
// the resource "Truck0/Configuration/truck0-runtime-balance.v2".
class Truck0RuntimeBalanceConfiguration {
public:
    static constexpr std::string_view SchemaVersion = "truck0-runtime-balance.v2";
    static constexpr std::string_view Status = "approved-for-development-provisional";
    static constexpr std::string_view ApprovalId = "CUSTOMER-FLOW-V2A-2026-09-06-PROVISIONAL";
    static constexpr std::string_view ReleaseApprovalStatus = "multi-person-gameplay-playtest-required";
    static constexpr std::string_view CustomerFlowPolicyVersion = "conserved-triplet-wave.v1";
    static constexpr std::string_view SourceCandidateFingerprint =
        "42c926785e937847bfc547226b53d0e972b1463c25abf468cc27ae9f8e7817e2";
    // The fingerprint of the shop catalog for which this balance was made. Parse refuses files with another one.
    static constexpr std::string_view ShopCatalogFingerprint =
        "d2307916ebe6411db98e4d0e0c425dcea8c7d571e32618a6aef3af808d699164";
    static constexpr std::string_view SourceAuditEvidenceHash =
        "c6e53df6554e31f1cdf07cac78198c00df7499e302ed3288b19c55c1a07205f6";

    // Reads the text of a balance file. Throws if a property is invalid or in the wrong order, or if the file's own
    // fingerprint is wrong. With `wasEdited`, accepts any fingerprint, because an edit by hand does not update it.
    static Truck0RuntimeBalanceConfiguration Parse(std::string_view serialized, bool wasEdited = false);
    // For research: returns today's balance, but with this patience at all levels and these timeout penalties.
    static Truck0RuntimeBalanceConfiguration CreateDevelopmentV2(
        std::int64_t basePatienceMilliseconds, const std::function<std::int32_t(std::int32_t level)>& timeoutPenalty);
    explicit Truck0RuntimeBalanceConfiguration(std::vector<Truck0RuntimeBalanceRow> levels);

    const std::vector<Truck0RuntimeBalanceRow>& Levels() const { return levels; }
    const Truck0RuntimeBalanceRow& RequireLevel(std::int32_t level) const;
    std::int64_t BasePatienceMilliseconds() const { return levels.front().Timing.PatienceMilliseconds; }
    const std::string& Fingerprint() const { return fingerprint; }
    // Returns the text of the balance file, which Parse can read.
    std::string Serialize() const;

private:
    std::vector<Truck0RuntimeBalanceRow> levels;
    std::string fingerprint;
};

}  // namespace Pelmora::Truck0::Application
