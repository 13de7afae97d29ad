/*
 * Checks the table of travel picture sizes against the newest travel catalog, and the functions
 * that turn a location, a number and a state into a resource path. Bad input is told apart by the
 * type of the exception.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Domain/Travel/TravelCatalog.h"
#include "Pelmora.Presentation/Travel/TravelPageArtwork.h"
#include "Platform.Base/Errors.h"

namespace Pelmora::Presentation::TravelPageArtwork {
namespace {

// The expected count grows with the catalog: two locations would make 19 + 46 * 2 = 111.
TEST(TravelPageArtworkTests, PicturesHaveTheExpectedSizes) {
    // Each location has 46 pictures: a preview, five backgrounds with an icon each, and five customers with seven
    // pictures each. 19 more pictures belong to no location.
    EXPECT_EQ(Sizes().Entries().size(), 19 + 46 * Core::Domain::TravelCatalog::Newest()->Locations().size());
    EXPECT_EQ(Sizes().Problems(), std::vector<std::string>{});
}

TEST(TravelPageArtworkTests, BuildsPathsFromLocationAndNumber) {
    EXPECT_EQ(LocationBackground(0, 2), "GlobalPages/Travel/location0/bg-l2");
    EXPECT_EQ(LocationBackground(1, 1), "GlobalPages/Travel/location1/bg-l1");
    // The picture numbers of location 1 skip 2, so here the number in the path is one higher than
    // the index.
    EXPECT_EQ(LocationBackground(1, 2), "GlobalPages/Travel/location1/bg-l3");
    EXPECT_EQ(LocationBackground(1, 4), "GlobalPages/Travel/location1/bg-l5");
    // This locked icon has neither location nor number in its path, unlike the one on the next
    // line.
    EXPECT_EQ(CalendarIcon(0, false, 3, false), "GlobalPages/Travel/icon-l-locked");
    EXPECT_EQ(CalendarIcon(0, true, 3, false), "GlobalPages/Travel/location0/icon-c3-locked");
    EXPECT_EQ(CalendarIcon(1, false, 0, true), "GlobalPages/Travel/location1/icon-l0");
    EXPECT_EQ(Common("calendar"), "GlobalPages/Travel/calendar");
    EXPECT_THROW(Common("sea"), Platform::InvalidOperationException);
    EXPECT_THROW(Common("location0/bg-l0"), Platform::ArgumentException);
    EXPECT_THROW(LocationPreview(99), Platform::KeyNotFoundException);
    // Customers are numbered from 0 to 4, so 5 is the first number out of range.
    EXPECT_THROW(DefaultCustomer(5), Platform::ArgumentOutOfRangeException);
}

}  // namespace
}  // namespace Pelmora::Presentation::TravelPageArtwork
