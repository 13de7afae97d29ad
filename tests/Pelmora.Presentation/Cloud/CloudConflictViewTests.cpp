/*
 * Tests the question a player gets when the save on the device and the one in the cloud differ.
 * The view draws the question and returns an action, and the caller keeps the step and feeds it
 * back in with the next drawing. The tests play that caller on a Stage: they press a button, let
 * the step change, and check the confirmation's text or what still reacts behind it.
 */
#include "Pelmora.Presentation/Cloud/CloudConflictView.h"
#include "Pelmora.Presentation/Support/Stage.h"

namespace Pelmora::Presentation {
namespace {

using Core::Application::CloudConflictChoice;

// Makes a save in which the first truck has reached the given day. Other trucks are on day 3,
// whatever is passed.
CloudSaveCard Save(std::int64_t coins, std::map<std::string, std::int32_t> trucks, std::int64_t days) {
    constexpr bool SharedLocationDays = true;
    const auto catalog = Core::Domain::TravelCatalog::Newest();
    std::vector<Core::Domain::TravelTruckProgress> journeys;
    // Must run before the trucks are moved into the result below.
    for (const auto& [truck, level] : trucks)
        journeys.push_back({truck, 0, {{*catalog, 0, truck == "truck0" ? days : 3}}});
    return {{coins, 0, std::move(trucks),
                std::make_shared<const Core::Domain::TravelProgressState>(catalog, std::vector<std::int32_t>{0},
                    std::move(journeys), std::vector<Core::Domain::TravelRunReceipt>(), SharedLocationDays)},
        std::nullopt};
}

TEST(CloudConflictViewTests, ConfirmationNamesTheChoiceAndWhatIsLost) {
    const CloudQuestion twoSaves{
        Save(900, {{"truck0", 10}}, 3), Save(14'000, {{"truck0", 10}, {"truck1", 4}}, 12), {"truck0", "truck1"}};
    // The questions build on each other, so a flag stays set until it is taken back: the damaged
    // one is still unclaimed, and the newcomer keeps the nearly empty cloud save.
    auto unclaimed = twoSaves;
    unclaimed.IsLocalUnclaimed = true;
    auto damaged = unclaimed;
    damaged.Cloud = Save(0, {{"truck0", 1}}, 1);
    damaged.IsCloudDamaged = true;
    auto newcomer = damaged;
    newcomer.IsCloudDamaged = false;
    newcomer.Owner = "Player 1";
    const CloudQuestion penniless{Save(900, {{"truck0", 10}}, 3), Save(0, {{"truck0", 10}}, 3), {"truck0"}};
    // The cases refer to the questions above without copying them, so those must outlive the loop.
    const struct {
        const char* Name;
        const CloudQuestion& Question;
        std::string Button, Note;
    } cases[] = {
        {"device", twoSaves, "cloud.choose-local",
            "KEEP THIS DEVICE?\n\nCLOUD will lose this:\nCoins: 14000\nRamen · Location 1: Day 12\nIce Cream: Lv. 4\n"
            "Ice Cream · Location 1: Day 3"},
        {"cloud", twoSaves, "cloud.choose-cloud",
            "USE CLOUD SAVE?\n\nTHIS DEVICE will lose this:\nCoins: 900\nRamen · Location 1: Day 3"},
        {"nobody's", unclaimed, "cloud.choose-cloud",
            "USE CLOUD SAVE?\n\nWhoever played here will lose this:\nCoins: 900\nRamen · Location 1: Day 3"},
        {"device, cloud damaged", damaged, "cloud.choose-local",
            "KEEP THIS DEVICE?\n\nYour cloud save is damaged. If you play on another device too, open the game there: "
            "it "
            "can store it again."},
        {"nothing, cloud damaged", damaged, "cloud.choose-cloud",
            "START FRESH?\n\nWhoever played here will lose this:\nCoins: 900\nRamen: Lv. 10\n"
            "Ramen · Location 1: Day 3"},
        {"device, cloud without a coin", penniless, "cloud.choose-local", "KEEP THIS DEVICE?"},
        {"copy", newcomer, "cloud.choose-local", "TAKE A COPY?\n\nPlayer 1 keeps everything."},
    };
    for (const auto& [name, question, button, note] : cases) {
        SCOPED_TRACE(name);
        using Step = CloudConflictView::Step;
        Step step = Step::Choosing;
        const auto choice = button == "cloud.choose-local" ? CloudConflictChoice::Local : CloudConflictChoice::Cloud;
        // Every case gets a new view. It is held by pointer because a view captured by value would
        // be const inside this lambda.
        Stage stage([&, view = std::make_shared<CloudConflictView>()](const Canvas& page) {
            if (view->Draw(page, step, choice, question) != CloudConflictAction::None) step = Step::Confirming;
        });
        // Read before the press, while the question is on the screen. The confirmation must open
        // with the same words as the button.
        const auto answer = stage.Text(button + ".label");
        ASSERT_TRUE(stage.Press(button));
        EXPECT_EQ(stage.Text("cloud.confirm.note"), note);
        EXPECT_TRUE(note.starts_with(answer + "?"));
    }
}

TEST(CloudConflictViewTests, QuestionBehindTheConfirmationIgnoresPresses) {
    using Step = CloudConflictView::Step;
    const CloudQuestion question{Save(900, {{"truck0", 10}}, 3), Save(14'000, {{"truck0", 10}}, 12), {"truck0"}};
    CloudConflictView view;
    auto step = Step::Choosing;
    Stage stage([&](const Canvas& page) {
        const auto action = view.Draw(page, step, CloudConflictChoice::Local, question);
        // Back goes one step back and would hide the question from the first step. Any other
        // action goes one step forward.
        if (action == CloudConflictAction::Back) step = step == Step::Confirming ? Step::Choosing : Step::Hidden;
        else if (action != CloudConflictAction::None) step = step == Step::Choosing ? Step::Confirming : Step::Saving;
    });
    ASSERT_TRUE(stage.Press("cloud.choose-local"));
    for (const auto* button : {"cloud.choose-local", "cloud.choose-cloud", "cloud.later"}) {
        // Press returns true for a button that is drawn, even if it does not react. The unchanged
        // step shows that the press was blocked.
        EXPECT_TRUE(stage.Press(button)) << button << " is still visible";
        EXPECT_EQ(step, Step::Confirming) << button;
    }
    EXPECT_EQ(stage.Paint().back().Id, "cloud.block-background");
    // The first press closes the confirmation. The second follows 0.2 seconds later and must be
    // ignored, or the step would be Hidden.
    for (int press = 0; press < 2; ++press) {
        stage.Send({.Type = EventType::Back});
        stage.Paint();
        Gui::Advance(0.2);
    }
    EXPECT_EQ(step, Step::Choosing) << "the second press of Escape came too early for the question";

    ASSERT_TRUE(stage.Press("cloud.choose-local"));
    // This moves the step to Saving, during which the view uses up mouse presses itself.
    ASSERT_TRUE(stage.Press("cloud.confirm-action"));
    EXPECT_EQ(stage.Send({.Type = EventType::MouseDown}).Type, EventType::Used) << "the page gets no press meanwhile";
}

}  // namespace
}  // namespace Pelmora::Presentation
