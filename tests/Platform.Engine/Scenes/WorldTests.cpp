/*
 * Drives a World by hand through updates, repaints, input and scene changes, and checks the order
 * in which components are called. Page writes its callbacks into a shared list, and Take hands
 * that list over and empties it, so a check sees just the steps since the last one. A scene asked
 * for with Load is built in EndFrame, and its task is done after the main queue has been drained.
 */
#include <gtest/gtest.h>

#include "Platform.Base/Errors.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Engine/Gui/Gui.h"
#include "Platform.Engine/Scenes/World.h"

namespace Platform {
namespace {

using Steps = std::vector<std::string>;

class Page : public Component {
public:
    Page(Steps& steps, std::string name, int depth = 0) : Component(depth), steps(steps), name(std::move(name)) {}
    void OnCreate() override { steps.push_back(name + " created"); }
    void OnStart() override { steps.push_back(name + " started"); }
    void OnUpdate(double seconds) override { time += seconds; }
    void OnGui() override {
        steps.push_back(name + (Gui::IsRepaint() ? " painted" : " asked"));
        Gui::Button(name, {0, 0, 100, 100});
    }
    void OnDestroy() override { steps.push_back(name + " ended"); }

    double time = 0;

private:
    Steps& steps;
    std::string name;
};

class WorldTest : public testing::Test {
protected:
    World world;
    Steps steps;

    Steps Take() { return std::exchange(steps, {}); }
    // Members are destroyed in reverse order, so steps would go before world. Clearing the world
    // here lets OnDestroy write while the list still exists.
    ~WorldTest() override { world.Clear(); }
};

TEST_F(WorldTest, PaintsBackToFrontAndSendsInputFrontToBack) {
    auto& object = world.Create("pages");
    object.Add<Page>(true, steps, "home");
    // The lower depth lies in front: -100 is painted after 0 and is asked about input before it.
    object.Add<Page>(true, steps, "wallet", -100);
    object.Add<Page>(false, steps, "hidden");
    world.Update(0.1);
    Take();

    world.Repaint();
    EXPECT_EQ(Take(), (Steps{"home painted", "wallet painted"}));
    world.Input({.Type = EventType::MouseDown, .Pointer = {5, 5}});
    world.Input({.Type = EventType::MouseUp, .Pointer = {5, 5}});
    EXPECT_EQ(Take(), (Steps{"wallet asked", "home asked", "wallet asked", "home asked"}));
}

TEST_F(WorldTest, ANewSceneReplacesTheOldOneAtTheEndOfTheFrame) {
    world.Register("home", [&](World& w) { w.Create("home").Add<Page>(true, steps, "home"); });
    world.Register("truck", [&](World& w) { w.Create("truck").Add<Page>(true, steps, "truck"); });
    world.Create("sound").Keep();
    (void)world.Load("home");
    world.EndFrame();
    // OnCreate has already run in EndFrame, while OnStart waits for the first update.
    world.Update(0.1);
    EXPECT_EQ(Take(), (Steps{"home created", "home started"}));

    const auto load = world.Load("truck");
    EXPECT_EQ(Take(), Steps{});
    world.EndFrame();
    EXPECT_EQ(Take(), (Steps{"home ended", "truck created"}));
    MainQueue::Drain();
    EXPECT_TRUE(load.IsDone());

    auto* truck = world.Find<Page>();
    // These 3 seconds are dropped, so time is 0.25 afterwards and not 3.25.
    world.Update(3);
    world.Update(0.25);
    EXPECT_EQ(truck->time, 0.25) << "the time that loading took does not count";
    EXPECT_THROW(MainQueue::Await(world.Load("moon")), KeyNotFoundException);
}

TEST_F(WorldTest, OnDestroyMayUseAndChangeTheWorld) {
    struct Last : Component {
        Last(World& world, Steps& steps) : world(world), steps(steps) {}
        void OnDestroy() override {
            EXPECT_EQ(world.Find<Last>(), nullptr) << "those that end with it have left already";
            world.Create("trace").Add<Page>(true, steps, "trace");
        }
        World& world;
        Steps& steps;
    };
    // Both objects leave in the same scene change, and each makes one trace page, hence two equal
    // steps.
    for (const char* name : {"first", "second"}) world.Create(name).Add<Last>(true, world, steps);
    world.Register("home", [](World&) {});
    (void)world.Load("home");
    world.EndFrame();
    EXPECT_EQ(Take(), (Steps{"trace created", "trace created"}));
    // An object created during the change outlives it and is not swept away with the old scene.
    EXPECT_NE(world.Find<Page>(), nullptr);
}

TEST_F(WorldTest, AFailingComponentDoesNotStopTheOthers) {
    struct Broken : Component {
        void OnUpdate(double) override { throw InvalidDataException("broken"); }
    };
    int reports = 0;
    SetLogSink([&](LogLevel, std::string_view, std::string_view) { ++reports; });
    auto& object = world.Create("both");
    object.Add<Broken>(true);
    auto& page = object.Add<Page>(true, steps, "page");
    // The page was added after the broken component, yet it gets both updates: 0.5 + 0.5 = 1.
    world.Update(0.5);
    world.Update(0.5);
    EXPECT_EQ(page.time, 1);
    EXPECT_EQ(reports, 1) << "a failure in every frame is told once";
    // The sink refers to the local reports, so it must go before the test ends.
    SetLogSink({});
}

}  // namespace
}  // namespace Platform
