/*
 * Registers samples of the cloud save dialogs under names that begin with "cloud-". Card builds
 * one side of a question, and TwoSaves and Newcomer combine two sides. NewSave, DamagedSave and
 * DamagedAndNewSave change flags in these results. Question and Status wrap the dialogs as
 * samples, which the constants at the end add when the program starts.
 */
#include "Pelmora.Core.Domain/Travel/TravelTransitionRules.h"
#include "Pelmora.Gallery/Gallery.h"
#include "Pelmora.Presentation/Cloud/CloudConflictView.h"
#include "Pelmora.Presentation/Text/LocalizedTextRendering.h"

// Samples of the questions and messages about the cloud save.
namespace Pelmora::Gallery {

namespace {

using namespace Presentation;
using Core::Application::CloudConflictChoice;
using Core::Application::CloudProgressSummary;
using Core::Domain::TravelCatalog;
using Core::Domain::TravelLocationProgress;
using Core::Domain::TravelProgressState;

constexpr bool SharedLocationDays = true;  // the days at a location are counted for all trucks together

// Builds a save from a few numbers. The level is that of truck0; truck1 is at level 4 in each
// card.
CloudSaveCard Card(std::int64_t coins, std::int64_t gems, std::int32_t level, std::int64_t days,
    std::vector<std::string> itemPictures = {}) {
    const auto catalog = TravelCatalog::Newest();
    // The second location gets fewer days, but at least one: 21 days at location 0 give 21 / 3 + 1
    // = 8 at location 1.
    const std::vector<TravelLocationProgress> locations{{*catalog, 0, days}, {*catalog, 1, days / 3 + 1}};
    return {CloudProgressSummary{coins, gems, {{"truck0", level}, {"truck1", 4}},
                std::make_shared<const TravelProgressState>(catalog, std::vector<std::int32_t>{0, 1},
                    std::vector<Core::Domain::TravelTruckProgress>{{"truck0", 0, locations}},
                    std::vector<Core::Domain::TravelRunReceipt>(), SharedLocationDays)},
        Core::Application::UtcTime(std::chrono::days(20'000 + days)), std::move(itemPictures)};
}

// The two saves agree in coins and in truck0's level, but neither is ahead in everything: the
// local one has more days (21 against 18), the cloud one more gems (51 against 35).
CloudQuestion TwoSaves() {
    std::vector<std::string> many;
    // Ten pictures on one card and two on the other show how the view copes with a long and a
    // short list.
    for (int item = 0; item < 10; ++item) many.push_back("Truck0/shop/d" + std::to_string(item));
    auto local = Card(12'480, 35, 38, 21, std::move(many));
    // Leaves the local save with truck0 alone, so the two cards list different trucks although
    // TruckIds names three.
    local.Progress.TruckLevels.erase("truck1");
    return {std::move(local), Card(12'480, 51, 38, 18, {"Truck0/shop/e0-0", "Truck1/shop/e1-0"}),
        {"truck0", "truck1", "truck2"}};
}

// The cloud side has no save at all, only the progress of a fresh start, and so no time of saving
// either.
CloudQuestion Newcomer() {
    const auto noTravel = Core::Domain::TravelTransitionRules::Start(TravelCatalog::Newest(), SharedLocationDays);
    const CloudProgressSummary nothing{0, 0, {{"truck0", 1}}, noTravel};
    return {.Local = Card(12'480, 35, 38, 21),
        .Cloud = {.Progress = nothing, .SavedAt = std::nullopt, .IsSave = false},
        .TruckIds = {"truck0", "truck1", "truck2"},
        .Owner = LocalizedTextRendering::ResolveFormatted("services.signIn.player", {"1"}),
        .Newcomer = LocalizedTextRendering::ResolveFormatted("services.signIn.player", {"2"})};
}

// Each created sample has a view of its own, which all its draws share, so whatever the view
// remembers lasts from one draw to the next. The question itself is built anew in each draw,
// because Newcomer resolves the players' names in the language that is set at that moment.
Sample Question(
    CloudConflictView::Step step, CloudQuestion (*ask)(), CloudConflictChoice chosen = CloudConflictChoice::Local) {
    return [step, ask, chosen] {
        return [step, ask, chosen, view = std::make_shared<CloudConflictView>()](const Canvas& page) {
            page.Fill("background", PlayerColors::Page);
            view->Draw(page, step, chosen, ask());
        };
    };
}

// Keeps the key of the text, not the text, so the same sample can be drawn in several languages.
Sample Status(std::string textKey) {
    return [textKey] {
        return [textKey](const Canvas& page) {
            page.Fill("background", PlayerColors::Page);
            CloudConflictView::DrawStatus(page, textKey, "cloud.sync");
        };
    };
}

CloudQuestion NewSave() {
    auto question = TwoSaves();
    question.IsLocalUnclaimed = true;
    return question;
}

CloudQuestion DamagedSave() {
    auto question = Newcomer();
    question.IsCloudDamaged = true;
    return question;
}

// Both sides have a flag here. Clearing the owner leaves the newcomer's name from Newcomer in
// place.
CloudQuestion DamagedAndNewSave() {
    auto question = DamagedSave();
    question.Owner = "";
    question.IsLocalUnclaimed = true;
    return question;
}

const AddSample question("cloud-question", Question(CloudConflictView::Step::Choosing, TwoSaves));
const AddSample newSave("cloud-question-new-save", Question(CloudConflictView::Step::Choosing, NewSave));
const AddSample damagedAndNewSave(
    "cloud-question-damaged", Question(CloudConflictView::Step::Choosing, DamagedAndNewSave));
const AddSample newcomer("cloud-newcomer", Question(CloudConflictView::Step::Choosing, Newcomer));
const AddSample damaged("cloud-newcomer-damaged", Question(CloudConflictView::Step::Choosing, DamagedSave));
const AddSample confirmation("cloud-confirmation", Question(CloudConflictView::Step::Confirming, TwoSaves));
// The confirmations differ by the chosen side too. This one and the next confirm the cloud save;
// those without a third argument confirm the local one.
const AddSample replacement(
    "cloud-confirmation-new-save", Question(CloudConflictView::Step::Confirming, NewSave, CloudConflictChoice::Cloud));
const AddSample freshStart("cloud-confirmation-damaged",
    Question(CloudConflictView::Step::Confirming, DamagedAndNewSave, CloudConflictChoice::Cloud));
const AddSample mending("cloud-confirmation-mending", Question(CloudConflictView::Step::Confirming, DamagedAndNewSave));
const AddSample beginning("cloud-newcomer-confirmation", Question(CloudConflictView::Step::Confirming, Newcomer));
const AddSample missing("cloud-missing", Status("cloud.missing"));
const AddSample unreadable("cloud-unreadable", Status("cloud.unreadable"));

}  // namespace

}  // namespace Pelmora::Gallery
