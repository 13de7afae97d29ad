/*
 * Checks the shop's price lists and the parser that reads them from CSV. The parser turns rows
 * into items and reports the first problem of a row with its line, and the catalog then checks the
 * items against each other for unique ids, shelf order and prerequisites. Older lists remain
 * available by fingerprint, because a recorded run has to find the prices and effects it was
 * played with. Descriptions must also agree with the English texts that players see.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Localization/PlayerTextCatalogs.h"
#include "Pelmora.Truck0.Application/Shop/Truck0ShopCatalog.h"
#include "Pelmora.Truck0.Application/Shop/Truck0ShopCsvCatalogParser.h"
#include "Platform.Base/Failure.h"

namespace Pelmora::Truck0::Application {

// The description exists twice, in the catalog and in the player texts, so a change to one has to
// be made in the other.
TEST(Truck0ShopCatalog, ItemDescriptionsEqualTheEnglishTextsInTheShop) {
    for (const auto& item : Truck0ShopCatalog::Newest()->Items())
        EXPECT_EQ(Core::Application::EnglishText("shop.item." + item.ItemId + ".description"), item.Description);
}

TEST(Truck0ShopCatalog, FindsOldPriceListsByFingerprint) {
    const auto secondList = Truck0ShopCatalog::CreateForEvidenceFingerprint(
        "f6c4779a8351debf255d7b0d1547e6e604082951449291ffc149dac30ced060a");
    EXPECT_EQ(secondList->Require("e6").Effects[1].Amount, 2);
    const auto firstList = Truck0ShopCatalog::CreateForEvidenceFingerprint(
        "5a4c8b8e0e049a3a3e4d902ce06b0314fa5dc8217902b24d60a11806696dedac");
    EXPECT_EQ(firstList->RequirePurchase("e0-0").Price, 100);
    // The same item id can mean something else in another list: d2 has no effect in the first one.
    EXPECT_TRUE(firstList->Require("d2").Effects.empty());
    // An unknown fingerprint and a blank one are told apart, and neither falls back to the newest
    // list.
    EXPECT_THROW(Truck0ShopCatalog::CreateForEvidenceFingerprint("e12"), Platform::InvalidOperationException);
    EXPECT_EQ(Platform::FailureOf([] { Truck0ShopCatalog::CreateForEvidenceFingerprint(" "); }),
        "A catalog fingerprint is required.");
    EXPECT_THROW(firstList->Require("e12"), Platform::KeyNotFoundException);
}

TEST(Truck0ShopCatalog, RefusesRepeatedOrMisorderedItems) {
    const auto refusal = [](auto change) {
        // A copy of a valid list, so the message comes from the change alone; the unchanged list
        // is tried first to prove that.
        auto items = Truck0ShopCatalog::Newest()->Items();
        change(items);
        try {
            Truck0ShopCatalog({"test"}, items);
        } catch (const Platform::ArgumentException& error) {
            // The parentheses matter: what() is a plain character pointer, and adding the space to
            // it directly would move the pointer instead of joining texts.
            return error.what() + (' ' + error.Parameter());
        }
        return std::string("none");
    };
    using Items = std::vector<Truck0ShopItem>;
    EXPECT_EQ(refusal([](Items&) {}), "none");
    EXPECT_EQ(refusal([](Items& items) { items[1] = items[0]; }), "Shop item IDs must be unique. e0-0");
    // Item 17 is the last piece of equipment and 18 the first decoration, so the swap puts e11
    // behind a decoration.
    EXPECT_EQ(refusal([](Items& items) { std::swap(items[17], items[18]); }),
        "All equipment must precede decorations in shelf order. e11");
    // Here the prerequisite of e0-1 is in the list but comes later. In the next case it is not
    // there at all, which has its own message.
    EXPECT_EQ(refusal([](Items& items) { std::swap(items[0], items[1]); }),
        "Prerequisite chains must be acyclic and ordered. e0-1");
    EXPECT_EQ(refusal([](Items& items) { items.erase(items.begin()); }),
        "Every prerequisite must reference an earlier source row. e0-1");
}

TEST(Truck0ShopCsvCatalogParser, AcceptsQuotedCellsBlankLinesAndUpperCase) {
    // The header is matched without regard to case or spaces, and the empty line is skipped. In a
    // quoted cell, commas and line breaks belong to the text and two quotes stand for one.
    const auto items = Truck0ShopCsvCatalogParser::Parse(
        "NAME, Description ,price,unlock,z-index,effects\r\n\r\n"
        "e4-1,\"More, \"\"better\"\"\r\nsoup\",g12,0,,x\r\n"
        "d1,[Decoration] Now +1 and +2S,c5,3,-1,+2s");
    ASSERT_EQ(items.size(), 2u);
    EXPECT_EQ(items[0].Description, "More, \"better\"\r\nsoup");
    EXPECT_EQ(items[0].Currency, TruckWalletCurrency::Gem);
    // The prerequisite comes from the id, e4-1 after e4-0. The parser does not look for that row;
    // the catalog does.
    EXPECT_EQ(items[0].PrerequisiteItemId, "e4-0");
    // An unlock value of 0 means available from the start, which is level 1.
    EXPECT_EQ(items[0].AvailableAtLevel, 1);
    // The effect is 2 seconds, kept as 2000 ms. The +1 in the description has no unit and is
    // passed over, and +2S agrees with +2s in the effects column.
    EXPECT_EQ(items[1].Effects[0].Amount, 2000);
    EXPECT_EQ(items[1].DecorationZIndex, -1);
}

TEST(Truck0ShopCsvCatalogParser, ReportsEachErrorWithItsLine) {
    // Each row breaks one rule unless noted; where two are broken, the expected message shows
    // which check comes first. A sign is refused in front of the unlock level, and of +0 +1 the
    // first number counts, so the later one does not save the row. The last message comes from the
    // item itself, with the line put in front.
    const std::pair<const char*, const char*> cases[]{
        {"e4-0,x,C300,0,,x", "price must use c<number> or g<number>."},
        {"e4-0,x,c0,0,,x", "price must be a positive integer."},
        {"e4-0,x,c-5,0,,x", "price must be a positive integer."},
        {"e4-0,x,c5,+1,,x", "unlock must be an integer."},
        {"e4-0,x,c5,1,0,", "equipment cannot define z-index."},  // also lacks an effect
        {"e4-0,x,c5,1,,", "equipment requires an effect description."},
        {"e2,Unlock egg +0 +1,c5,1,,x", "description must contain a positive +<number> effect."},
        {"e12,x,c5,1,,x", "has an unsupported equipment ID: e12"},
        {"d0,[Decoration] nicer,c5,1,,", "decoration requires z-index."},  // also lacks an effect
        {"d0,[Decoration] +2s,c5,1,0,+3s", "description and effects columns disagree."},
        {"d0,[Decoration] +2s +5%,c5,1,0,", "decoration cannot combine patience and arrival effects."},
        {"d0,[Decoration] nicer,c5,1,0,", "decoration effect is unsupported or inconsistent."},
        {"d0,[Decoration],c5,1,0", "must contain exactly six columns."},
        {"d0,[Decoration],c5,1,7,", "is refused: Decorations require z-index -1, 0, or 1. (decorationZIndex)"},
    };
    for (const auto& [row, message] : cases) {
        const auto csv = "name,description,price,unlock,z-index,effects\n\n" + std::string(row);
        EXPECT_EQ(Platform::FailureOf([&] { Truck0ShopCsvCatalogParser::Parse(csv); }),
            "Truck 0 shop CSV line 2 " + std::string(message));
    }
    EXPECT_EQ(Platform::FailureOf([] { Truck0ShopCsvCatalogParser::Parse(" \n"); }), "Truck 0 shop CSV is required.");
    // A header without rows, a wrong header and a quote that is never closed concern the text as a
    // whole, so here the type of the exception is checked and not a message.
    for (const char* csv : {"name,description,price,unlock,z-index,effects", "name,price\ne4-0,c5",
             "name,description,price,unlock,z-index,effects\n\"e4-0"})
        EXPECT_THROW(Truck0ShopCsvCatalogParser::Parse(csv), Platform::FormatException) << csv;
}

}  // namespace Pelmora::Truck0::Application
