/*
 * Turns the text of a price list into shop items. ReadRows first splits the text into cells, and
 * Parse checks the first row against the expected headers. A LineReader then checks one data row
 * and builds its item, taking the effects of equipment from a fixed table and those of a
 * decoration from the bonus that its text states. The first broken rule ends the parse with an
 * exception, so the caller gets the complete list or nothing.
 */
#include "Pelmora.Truck0.Application/Shop/Truck0ShopCsvCatalogParser.h"

#include <algorithm>

#include "Platform.Base/Checked.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Truck0::Application {

namespace {

using Row = std::vector<std::string>;

// Parse compares these names by position, and Column below holds the same positions as indices, so
// a column that moves must move in both.
constexpr std::array<std::string_view, 6> RequiredHeaders{
    "name", "description", "price", "unlock", "z-index", "effects"};
namespace Column {
constexpr std::size_t ItemId = 0, Description = 1, Price = 2, Unlock = 3, ZIndex = 4, Effects = 5;
}

// Splits the text into rows of cells, without blank rows. A cell in quotes may contain commas, line breaks and doubled
// quotes.
std::vector<Row> ReadRows(std::string_view csv) {
    std::vector<Row> rows;
    // The row starts with one empty cell so that row.back() is valid before the first character is
    // read.
    Row row{""};
    const auto endRow = [&] {
        // A line that ends in \r\n gets here twice; the second time the row is a single empty cell
        // and is dropped as blank. A row of commas alone is dropped too.
        if (!std::ranges::all_of(row, Platform::IsBlank)) rows.push_back(std::move(row));
        row = {""};
    };
    bool inQuotes = false;
    for (std::size_t at = 0; at < csv.size(); ++at) {
        const char c = csv[at];
        // This test must come before the one for a single quote, which would end the quoted part
        // too early: "a ""b""" is read as a "b".
        if (inQuotes && csv.substr(at).starts_with("\"\"")) {
            row.back() += '"';  // a doubled quote stands for one
            ++at;
            continue;
        }
        const bool isFirstInCell = row.back().empty();
        // A quote opens a quoted cell only while the cell is still empty. Later in an unquoted
        // cell, as in 5"x, it is kept as text.
        if (c == '"' && (inQuotes || isFirstInCell)) inQuotes = !inQuotes;
        else if (inQuotes) row.back() += c;
        else if (c == ',') row.emplace_back();
        else if (c == '\n' || c == '\r') endRow();
        else row.back() += c;
    }
    // An open quote has drawn the rest of the text, commas and line breaks included, into one
    // cell.
    if (inQuotes) throw Platform::FormatException("Truck 0 shop CSV contains an unterminated quoted field.");
    // The last row may lack a line break. If the text does end with one, the pending row is blank
    // and is dropped.
    endRow();
    return rows;
}

// Returns the number if the text consists of digits only, without a sign; otherwise none.
std::optional<std::int32_t> ReadDigits(std::string_view text) {
    return text.starts_with('-') ? std::nullopt : Platform::ParseInteger<std::int32_t>(text);
}

// Returns the number after the first "+", such as 5 in "Customer arrival rate +5%"; none if there is none. With `unit`,
// returns the first number after any "+" that has this unit.
std::optional<std::int32_t> ReadBonus(std::string_view text, char unit = 0) {
    // Each pass looks at one "+". For "+10 bowls, +5%" with the unit "%", the first pass reads 10
    // but finds " bowls" behind it, and the second returns 5.
    for (auto plus = text.find('+'); plus != std::string_view::npos; plus = text.find('+', plus + 1)) {
        const auto rest = text.substr(plus + 1);
        const auto digits = rest.substr(0, rest.find_first_not_of("0123456789"));
        const auto number = ReadDigits(digits);
        // The unit must follow the digits directly. Its case in the text does not matter, so "+5S"
        // has the unit s.
        const bool hasUnit = !unit || Platform::ToLowerAscii(rest.substr(digits.size())).starts_with(unit);
        if (number && *number > 0 && hasUnit) return number;
        // Without a unit the first "+" decides: "+0 and +5" gives none.
        if (!unit) break;
    }
    return std::nullopt;
}

// The effects of a piece of equipment on the truck.
struct EquipmentRule {
    std::string_view ItemId;
    Truck0ShopEffectKind Kind;
    std::string_view TargetId;
    std::optional<std::int32_t> Amount;  // if none, the number is read from the item's description
    std::optional<Truck0ShopEffectKind> PriceEffect;  // effect on sale prices; its amount is in the description
};

// The table is static, so the span stays valid after the return and each call views the same
// array; ReadEquipment relies on this when it compares its result with the end of a second span.
// There is no row that unlocks bowl0 because the loadout starts with it, which is why e1-0 already
// sets tier 1.
std::span<const EquipmentRule> EquipmentRules() {
    using enum Truck0ShopEffectKind;
    static constexpr EquipmentRule rules[]{
        {"e0-0", UnlockBowlStyle, "bowl1", 0, {}},
        {"e0-1", SetBowlTier, "bowl1", 1, FoodSalePriceDelta},
        {"e0-2", SetBowlTier, "bowl1", 2, FoodSalePriceDelta},
        {"e1-0", SetBowlTier, "bowl0", 1, FoodSalePriceDelta},
        {"e1-1", SetBowlTier, "bowl0", 2, FoodSalePriceDelta},
        {"e2", UnlockSide, "side0", {}, FoodSalePriceDelta},
        {"e3", UnlockAddon, "addon0", {}, FoodSalePriceDelta},
        {"e4-0", NoodleStationDelta, "", 1, {}},
        {"e4-1", NoodleStationDelta, "", 1, {}},
        {"e4-2", NoodleStationDelta, "", 1, {}},
        {"e5-0", TeaCupDelta, "", 1, {}},
        {"e5-1", TeaCupDelta, "", 1, {}},
        {"e6", UnlockSide, "side1", {}, FoodSalePriceDelta},
        {"e7", UnlockSide, "side2", {}, FoodSalePriceDelta},
        {"e8", SetTeaSetTier, "tea", 1, TeaSalePriceDelta},
        {"e9", UnlockAddon, "addon1", {}, FoodSalePriceDelta},
        {"e10", UnlockAddon, "addon2", {}, FoodSalePriceDelta},
        {"e11", UnlockAddon, "addon3", {}, FoodSalePriceDelta},
    };
    return rules;
}

// Turns one line of the price list into a shop item.
class LineReader {
public:
    LineReader(const Row& row, std::size_t line) : row(row), line(line) {}

    Truck0ShopItem Read() const {
        // The column count is checked first because everything after it indexes the row without a
        // check.
        Require(row.size() == RequiredHeaders.size(), " must contain exactly six columns.");
        const std::string id(Platform::Trim(row[Column::ItemId]));
        const auto price = Platform::Trim(row[Column::Price]);
        Require(price.size() >= 2 && (price[0] == 'c' || price[0] == 'g'), " price must use c<number> or g<number>.");
        // For "c880" the letter stands for coins and ReadDigits gets "880". "c-5" and "c0" are
        // refused.
        const auto amount = ReadDigits(price.substr(1));
        Require(amount && *amount > 0, " price must be a positive integer.");
        const auto unlock = ReadDigits(Platform::Trim(row[Column::Unlock]));
        Require(unlock.has_value(), " unlock must be an integer.");
        const auto currency = price[0] == 'c' ? TruckWalletCurrency::Coin : TruckWalletCurrency::Gem;
        // The first letter alone decides the kind: an id that does not start with e is read as a
        // decoration and gets no prerequisite.
        const bool isEquipment = id.starts_with('e');
        const auto layer = ReadLayer(isEquipment);
        return {id, row[Column::Description], currency, *amount, *unlock, isEquipment ? PreviousStep(id) : "",
            isEquipment ? ReadEquipment(id) : ReadDecoration(), layer};
    }

private:
    void Require(bool fulfilled, std::string_view rule) const {
        if (!fulfilled)
            throw Platform::FormatException("Truck 0 shop CSV line " + Platform::ToText(line) + std::string(rule));
    }

    std::optional<std::int32_t> ReadLayer(bool isEquipment) const {
        auto cell = Platform::Trim(row[Column::ZIndex]);
        if (isEquipment) {
            Require(cell.empty(), " equipment cannot define z-index.");
            return std::nullopt;
        }
        if (cell.starts_with('+')) cell.remove_prefix(1);
        // ParseInteger is called directly because a layer may be -1, which ReadDigits refuses. The
        // range is left to the item's constructor.
        const auto layer = Platform::ParseInteger<std::int32_t>(cell);
        Require(layer.has_value(), " decoration requires z-index.");
        return layer;
    }

    // Returns the id of the prerequisite: "e4-1" for "e4-2"; empty for "e4-0" and "e10".
    static std::string PreviousStep(std::string_view id) {
        const auto dash = id.rfind('-');
        const auto step = dash == std::string_view::npos ? std::nullopt : ReadDigits(id.substr(dash + 1));
        return step && *step > 0 ? std::string(id.substr(0, dash + 1)) + Platform::ToText(*step - 1) : "";
    }

    std::vector<Truck0ShopEffect> ReadEquipment(std::string_view id) const {
        // The effects column of equipment must be filled in, but its text is not used further: the
        // effects come from the table and the description.
        Require(!Platform::IsBlank(row[Column::Effects]), " equipment requires an effect description.");
        const auto rule = std::ranges::find(EquipmentRules(), id, &EquipmentRule::ItemId);
        Require(rule != EquipmentRules().end(), " has an unsupported equipment ID: " + std::string(id));
        const auto bonus = ReadBonus(row[Column::Description]);
        // e4-0 has a fixed amount and no price effect, so its description needs no number; e2
        // lacks an amount and e0-1 has a price effect, so theirs do.
        const bool needsBonus = !rule->Amount || rule->PriceEffect;
        Require(bonus || !needsBonus, " description must contain a positive +<number> effect.");
        const std::string target(rule->TargetId);
        // The main effect must stay ahead of the price effect, because the loadout applies them in
        // order and refuses a food price effect on a part that is still locked. For e0-1 with "+2"
        // in its description, the list is SetBowlTier bowl1 1, then FoodSalePriceDelta bowl1 2.
        std::vector<Truck0ShopEffect> effects{{rule->Kind, target, rule->Amount ? *rule->Amount : *bonus}};
        if (rule->PriceEffect) effects.emplace_back(*rule->PriceEffect, target, *bonus);
        return effects;
    }

    std::vector<Truck0ShopEffect> ReadDecoration() const {
        using enum Truck0ShopEffectKind;
        const auto patience = ReadDecorationBonus('s'), arrivals = ReadDecorationBonus('%');
        Require(!patience || !arrivals, " decoration cannot combine patience and arrival effects.");
        // Patience is written in seconds and kept in milliseconds: "+5s" becomes 5000.
        if (patience) return {{CustomerPatienceMillisecondsDelta, "", Platform::CheckedMultiply(*patience, 1000)}};
        if (arrivals) return {{CustomerArrivalRatePercentDelta, "", *arrivals}};
        // Without a bonus the description must be exactly "[Decoration]", so that a bonus with a
        // missing or unknown unit is refused instead of being lost.
        Require(Platform::IsBlank(row[Column::Effects]) && Platform::Trim(row[Column::Description]) == "[Decoration]",
            " decoration effect is unsupported or inconsistent.");
        return {};
    }

    // Returns the decoration's number with this unit, such as 5 for "+5%"; none if there is none. Throws if the
    // description and the last column contain different numbers.
    std::optional<std::int32_t> ReadDecorationBonus(char unit) const {
        // The numbers are compared only if both columns have one; a number in either column is
        // enough.
        const auto described = ReadBonus(row[Column::Description], unit), noted = ReadBonus(row[Column::Effects], unit);
        Require(!described || !noted || described == noted, " description and effects columns disagree.");
        return described ? described : noted;
    }

    // This is a reference, so the reader must not outlive the row. Parse uses each reader within
    // one statement.
    const Row& row;
    std::size_t line;
};

}  // namespace

std::vector<Truck0ShopItem> Truck0ShopCsvCatalogParser::Parse(std::string_view csv) {
    if (Platform::IsBlank(csv)) throw Platform::ArgumentException("Truck 0 shop CSV is required.", "csv");
    const auto rows = ReadRows(csv);
    if (rows.size() < 2) throw Platform::FormatException("Truck 0 shop CSV must contain a header and data rows.");
    if (rows[0].size() != RequiredHeaders.size())
        throw Platform::FormatException("Truck 0 shop CSV header must contain exactly six columns.");
    // Names may differ in letter case and outer spaces, but not in order.
    for (std::size_t column = 0; column < RequiredHeaders.size(); ++column)
        if (Platform::ToLowerAscii(Platform::Trim(rows[0][column])) != RequiredHeaders[column])
            throw Platform::FormatException("Truck 0 shop CSV header " + Platform::ToText(column + 1) + " must be '" +
                std::string(RequiredHeaders[column]) + "'.");

    std::vector<Truck0ShopItem> items;
    // The number counts the rows that ReadRows kept, with the header as 1. After a blank row or a
    // line break inside a quoted cell it is lower than the line in the file.
    for (std::size_t line = 2; line <= rows.size(); ++line) {
        // The item's constructor does not know the line. It refuses a z-index of 2, for example,
        // with an ArgumentException, which becomes a FormatException that names the line.
        try {
            items.push_back(LineReader(rows[line - 1], line).Read());
        } catch (const Platform::ArgumentException& refusal) {
            throw Platform::FormatException(
                "Truck 0 shop CSV line " + Platform::ToText(line) + " is refused: " + Platform::MessageOf(refusal));
        }
    }
    return items;
}

}  // namespace Pelmora::Truck0::Application
