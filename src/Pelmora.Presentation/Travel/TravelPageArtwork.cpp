/*
 * Builds the paths of the travel pictures and the table of their sizes. The path functions join a
 * location's stable id with numbers that Digit() has checked. Manifest() calls the same functions
 * to fill the table, so a change to a path also changes its entry. Common() is the one path
 * function that looks its result up in that table.
 */
#include "Pelmora.Presentation/Travel/TravelPageArtwork.h"

#include "Pelmora.Core.Domain/Travel/TravelCatalog.h"
#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Presentation::TravelPageArtwork {

namespace {

using Core::Domain::TravelCatalog;
using Size = ArtworkSizes::Size;

// Initialised when the program starts, so initialisers of globals in other files must not call the
// functions below.
const std::string Root = "GlobalPages/Travel/";
constexpr Size IconSize{271, 246}, BackgroundSize{2174, 884}, CustomerSize{465, 441};

std::vector<ArtworkSizes::Entry> Manifest() {
    std::vector<ArtworkSizes::Entry> entries{
        {Root + "box-fill", {1165, 1395}},
        {Root + "box-line", {1165, 1395}},
        {Root + "btn-calendar", {120, 120}},
        {Root + "btn-locked", {479, 162}},
        {Root + "btn-visit", {478, 163}},
        {Root + "calendar", {2180, 1555}},
        {Root + "icon-car", {107, 83}},
        {Root + "icon-l-locked", IconSize},
        {Root + "mark-today0", IconSize},
        {Root + "mark-today1", IconSize},
        {Root + "smallbox-line", {985, 759}},
        {Root + "checkbox", {138, 138}},
        {Root + "checkbox-checked", {138, 138}},
        {"Shared/UI/btn-travel", {725, 187}},
    };
    constexpr bool IsCustomer = true, IsUnlocked = true;
    for (const auto& place : TravelCatalog::Newest()->Locations()) {
        const int location = place.LocationIndex;
        entries.emplace_back(LocationPreview(location), Size{967, 732});
        for (int ordinal = 0; ordinal < 5; ++ordinal) {
            entries.emplace_back(LocationBackground(location, ordinal), BackgroundSize);
            entries.emplace_back(CalendarIcon(location, !IsCustomer, ordinal, IsUnlocked), IconSize);
            entries.emplace_back(CalendarIcon(location, IsCustomer, ordinal, IsUnlocked), IconSize);
            // A locked background needs no entry here, because all locations share "icon-l-locked"
            // from the list above. Each location thus adds 1 + 5 * (4 + 5) = 46 entries.
            entries.emplace_back(CalendarIcon(location, IsCustomer, ordinal, !IsUnlocked), IconSize);
            for (int frame = 0; frame < 5; ++frame)
                entries.emplace_back(LocationCustomer(location, ordinal, frame), CustomerSize);
        }
    }
    for (int frame = 0; frame < 5; ++frame) entries.emplace_back(DefaultCustomer(frame), CustomerSize);
    return entries;
}

// Accepts 0 to `count` - 1: with a count of 5, 4 gives "4" and 5 throws. `parameter` names the
// wrong argument in the exception.
std::string Digit(int value, int count, const char* parameter) {
    if (value < 0 || value >= count) throw Platform::ArgumentOutOfRangeException(parameter);
    return std::to_string(value);
}

std::string Location(int index) {
    return Root + TravelCatalog::Newest()->Require(index).StableId;
}

}  // namespace

const ArtworkSizes& Sizes() {
    // Built once, in the first call. Manifest() must not use Common(), which would enter Sizes()
    // again before `sizes` exists.
    static const ArtworkSizes sizes(
        {"Unregistered Travel canvas: ", "Travel original canvas is missing or changed: "}, Manifest());
    return sizes;
}

std::string Common(std::string_view name) {
    // The table also holds the pictures in subfolders. Without the check for "/", a name such as
    // "default/c-0" would be accepted as a common picture.
    if (Platform::IsBlank(name) || name.find('/') != std::string_view::npos)
        throw Platform::ArgumentException("A registered common Travel artwork name is required.", "name");
    return Sizes().Require(Root + std::string(name));
}

std::string LocationPreview(int location) {
    return Location(location);
}

std::string LocationBackground(int location, int ordinal) {
    Digit(ordinal, 5, "ordinal");  // throws if there is no such background
    // The five backgrounds of location 1, the woodland, are numbered 0, 1, 3, 4 and 5.
    const int number = location == 1 && ordinal > 1 ? ordinal + 1 : ordinal;
    // At location 1, ordinal 2 gives "bg-l3" and ordinal 4 gives "bg-l5"; elsewhere the number is
    // the ordinal itself.
    return Location(location) + "/bg-l" + std::to_string(number);
}

std::string DefaultCustomer(int frame) {
    return Root + "default/c-" + Digit(frame, 5, "frame");
}

std::string LocationCustomer(int location, int customer, int frame) {
    return Location(location) + "/c" + Digit(customer, 5, "customerIndex") + "-" + Digit(frame, 5, "frame");
}

std::string CalendarIcon(int location, bool isCustomer, int ordinal, bool unlocked) {
    // Uses the ordinal without the shift in LocationBackground(): at location 1, "icon-l2" belongs
    // to "bg-l3".
    const std::string icon = Location(location) + (isCustomer ? "/icon-c" : "/icon-l") + Digit(ordinal, 5, "ordinal");
    if (unlocked) return icon;
    return isCustomer ? icon + "-locked" : Root + "icon-l-locked";
}

}  // namespace Pelmora::Presentation::TravelPageArtwork
