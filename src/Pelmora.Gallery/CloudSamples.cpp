#include "Pelmora.Gallery/Gallery.h"
#include "Pelmora.Presentation/Cloud/CloudConflictView.h"

// The cloud save.
namespace Pelmora::Gallery {

namespace {

using namespace Presentation;
using Core::Application::CloudConflictChoice;
using Core::Application::CloudProgressSummary;
using Core::Domain::TravelCatalog;
using Core::Domain::TravelLocationProgress;
using Core::Domain::TravelProgressState;

CloudSaveCard Card(std::int64_t coins, std::int64_t gems, std::int32_t level, std::int64_t days) {
    const auto catalog = TravelCatalog::CreateConfirmedV1();
    const std::vector<TravelLocationProgress> places{{*catalog, 0, days}, {*catalog, 1, days / 3 + 1}};
    return {CloudProgressSummary{coins, gems, {{"truck0", level}, {"truck1", 4}},
                std::make_shared<const TravelProgressState>(catalog, std::vector<std::int32_t>{0, 1},
                    std::vector<Core::Domain::TravelTruckProgress>{{"truck0", 0, places}},
                    std::vector<Core::Domain::TravelRunReceipt>(), true)},
        std::nullopt};
}

Sample Question(CloudConflictView::Step step) {
    return [step] {
        return [step, view = std::make_shared<CloudConflictView>()](const Canvas& page) {
            page.Fill("background", PlayerColors::Page);
            const std::vector<std::string> trucks{"truck0", "truck1", "truck2"};
            view->Draw(page, step, CloudConflictChoice::Local, Card(12'480, 35, 38, 21).Describe(trucks),
                Card(9'020, 51, 36, 18).Describe(trucks));
        };
    };
}

Sample Status(std::string textKey) {
    return [textKey] {
        return [textKey](const Canvas& page) {
            page.Fill("background", PlayerColors::Page);
            CloudConflictView::DrawStatus(page, textKey, "cloud.sync");
        };
    };
}

const AddSample question("cloud-question", Question(CloudConflictView::Step::Choosing));
const AddSample confirmation("cloud-confirmation", Question(CloudConflictView::Step::Confirming));
const AddSample missing("cloud-missing", Status("cloud.missing"));
const AddSample unreadable("cloud-unreadable", Status("cloud.unreadable"));

}  // namespace

}  // namespace Pelmora::Gallery
