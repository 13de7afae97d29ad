/*
 * Guards the table of 99 resolved levels. One test holds its content to recorded fingerprints. The
 * other starts from a valid copy of the rows, changes one thing and looks at what the table's
 * constructor makes of it. Rows are indexed from 0, so index n holds level n + 1.
 */
#include <functional>

#include <gtest/gtest.h>

#include "Pelmora.Research/Truck0/Truck0ResolvedLevelTable.h"
#include "Platform.Base/Failure.h"

namespace Pelmora::Research {

using Table = Truck0ResolvedLevelTable;

TEST(Truck0ResolvedLevelTable, SettingsOfItsLevelsNeverChange) {
    const auto table = Table::CreateCandidateV1();
    // The fingerprint depends on the settings of the rows, as the next test shows with a changed
    // patience, so an edit to this candidate fails here.
    EXPECT_EQ(table.Fingerprint(), "f480e3cce4aec1813e6b328fa00bd8c21b18c4ffc90a39d81120d3e80352de65");
    EXPECT_EQ(table.RequireLevel(29).CaptureCanonical(),
        "level=29;stations=2;tea-cups=2;tea-permille=500;arrival-main-ms=4500;walking-in-ms=5500;patience-ms=28000;"
        "timeout-penalty=26;bowl0-tier=1;bowl1-tier=locked;sides=side0;addons=addon0");
    EXPECT_EQ(table.RequireLevel(1).CreateRepresentativeSimulationFixture().Fingerprint(),
        "9baa27a8219cee031bd105a360565937a84c66e741ff9cc366772863fead29cd");
    EXPECT_EQ(table.RequireLevel(99).CreateRepresentativeSimulationFixture().Fingerprint(),
        "82f98eca5e65ff19a797290cb8341d8579247afd57154bfa6c66934c80c14f7c");
    EXPECT_THROW(table.RequireLevel(100), Platform::ArgumentOutOfRangeException);
}

TEST(Truck0ResolvedLevelTable, CustomerTimingIsFixedUpToLevel5) {
    const auto refusal = [](const std::function<void(std::vector<Truck0ResolvedLevelRow>&)>& change) {
        auto rows = Table::CreateCandidateV1().Levels();
        change(rows);
        return Platform::FailureOf([&] { Table table(rows); });
    };
    // Index 5 is level 6, the first whose patience may differ: the table accepts the change and
    // gets another fingerprint.
    auto slower = Table::CreateCandidateV1().Levels();
    slower[5].PatienceMilliseconds = 20'000;
    EXPECT_NE(Table(slower).Fingerprint(), Table::CreateCandidateV1().Fingerprint());
    // The same change one row earlier hits level 5 and is refused.
    EXPECT_EQ(refusal([](auto& rows) { rows[4].PatienceMilliseconds = 20'000; }),
        "Lv.1-5 must preserve the source early candidate inputs exactly.");
    EXPECT_EQ(refusal([](auto& rows) { rows[50].UnlockedAddonIds.pop_back(); }),
        "Resolved row does not match the v1 candidate unlock skeleton.");
    EXPECT_EQ(refusal([](auto& rows) { rows.pop_back(); }), "Exactly 99 resolved level rows are required.");
    EXPECT_EQ(refusal([](auto& rows) { std::swap(rows[7], rows[8]); }),
        "Resolved level rows must be non-null and sequential from 1 through 99.");
    // A row checks its values when it is built, before it reaches a table: here the same side is
    // listed twice.
    EXPECT_THROW(Truck0ResolvedLevelRow(1, 1, 1, 300, 9000, 5500, 22'000, 20, 0, {}, {"side0", "side0"}, {}),
        Platform::ArgumentException);
}

}  // namespace Pelmora::Research
