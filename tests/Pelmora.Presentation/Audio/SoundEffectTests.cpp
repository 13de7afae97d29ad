/*
 * Tests sound effects at two levels. The player is judged by the sound that comes out while
 * effects are switched off, scenes change or a pause is held. The coordinators, which turn events
 * of a run or a shop into cues, get a Recorder instead and are judged by the cues they ask for.
 * Listening moves the audio forward, so each check of the real player also uses up playing time.
 */
#include <limits>
#include <utility>
#include <vector>

#include <gtest/gtest.h>

#include "Pelmora.Presentation/Audio/GameplayAudioPauseLease.h"
#include "Pelmora.Presentation/Audio/GameplayCommonSoundEffectCoordinator.h"
#include "Pelmora.Presentation/Audio/PelmoraSfxPlayer.h"
#include "Pelmora.Presentation/Audio/ShopSoundEffectCoordinator.h"
#include "Platform.Engine/Audio/Listening.h"

namespace Pelmora::Presentation {
namespace {

using Platform::IsSilent;
using Platform::Listen;
using Platform::World;
using Cue = PelmoraSfxCue;
using Cues = std::vector<Cue>;

constexpr Cue Boil{"Truck0/Audio/boil"};

class SfxPlayerTest : public testing::Test {
protected:
    SfxPlayerTest() { Platform::MainQueue::Await(player.PrepareAsync({Boil})); }
    ~SfxPlayerTest() override {
        World::Current().Clear();
        Listen(1024);
    }
    // Whether a sound is playing. Waits until stopped sounds have faded out.
    bool Hears() {
        Listen(512);
        return !IsSilent(Listen(512));
    }
    PelmoraSfxPlayer& player = PelmoraSfxPlayer::GetOrCreate();
};

TEST_F(SfxPlayerTest, EverySoundEffectCanBePlayed) {
    EXPECT_EQ(&player, &PelmoraSfxPlayer::GetOrCreate());
    for (const auto cue : PelmoraSfxCatalog::All()) {
        player.Play(cue);
        // Listens for a little over six seconds per cue, which has to outlast the sounds: the
        // check after the loop expects silence.
        EXPECT_FALSE(IsSilent(Listen(6 * 44100 + 512))) << cue.ResourcePath;
    }
    EXPECT_FALSE(Hears());
    for (const float wrong : {0.0f, -1.0f, std::numeric_limits<float>::infinity()})
        EXPECT_THROW(player.PlayTimed(Boil, wrong), Platform::ArgumentException);
}

TEST_F(SfxPlayerTest, SoundsStopWhenSwitchedOffOrWhenTheSceneEnds) {
    const auto sizzle = std::make_shared<Platform::AudioSource>();
    player.RegisterSfxSource(sizzle);
    const auto clip = Platform::LoadClip("Truck2/Audio/beefpatty");

    player.PlayTimed(Boil, 60);
    EXPECT_TRUE(Hears());
    player.SetSoundEffectsEnabled(false);
    // Both sounds are started while effects are off. The timed one is dropped for good, whereas
    // the registered source keeps playing unheard and returns with the switch.
    player.PlayTimed(Boil, 60);
    sizzle->Play(clip, Platform::AudioSource::Forever);
    EXPECT_FALSE(Hears());
    player.SetSoundEffectsEnabled(true);
    EXPECT_TRUE(Hears()) << "a screen's own sound is back";
    sizzle->Stop();
    EXPECT_FALSE(Hears()) << "the others are gone";

    player.PlayTimed(Boil, 60);
    sizzle->Play(clip, Platform::AudioSource::Forever);
    World::Current().Register("home", [](World&) {});
    const auto loading = World::Current().Load("home");
    // The sounds are checked after the frame that asked for the new scene has ended. Boil and the
    // sizzle are gone by then, but a tap asked for just before the next load plays on.
    World::Current().EndFrame();
    EXPECT_FALSE(Hears());

    player.Play(Cue::TapUi);
    const auto next = World::Current().Load("home");
    World::Current().EndFrame();
    EXPECT_TRUE(Hears()) << "the tap that led on";
}

TEST_F(SfxPlayerTest, SoundsOfAFixedLengthCanBeStoppedEarly) {
    player.PlayTimed(Boil, 60);
    EXPECT_TRUE(Hears());
    player.StopTimed();
    EXPECT_FALSE(Hears());
}

TEST_F(SfxPlayerTest, OnlyButtonTapsAreHeardDuringAPause) {
    GameplayAudioPauseLease run;
    {
        GameplayAudioPauseLease dialog;
        // One second is 44100 frames. 512 of them pass before the pause, which itself lasts 45124
        // frames, so Boil could not be heard afterwards if the pause used up its time.
        player.PlayTimed(Boil, 1);
        Listen(512);
        run.SetPaused(true);
        dialog.SetPaused(true);
        // Releasing one lease is not enough, because the dialog still holds its own. That one ends
        // with the block.
        run.SetPaused(false);
        EXPECT_FALSE(Hears());
        player.Play(Cue::TapUi);
        EXPECT_FALSE(IsSilent(Listen(44100)));
        player.Play(Cue::Celebrate);
    }
    EXPECT_TRUE(Hears()) << "the water boils on";
    Listen(44100);
    EXPECT_FALSE(Hears()) << "what was asked for in the pause is not made up for";
}

// Stands in for the real player and notes the cues in the order of the calls. Timed cues land in
// the same list without their length.
struct Recorder final : IPelmoraSfxPlayer {
    Cues Played;
    void Play(Cue cue) override { Played.push_back(cue); }
    void PlayTimed(Cue cue, float) override { Played.push_back(cue); }
    void StopTimed() override {}
    // Empties the list as well, so each check sees just the cues since the one before.
    Cues Take() { return std::exchange(Played, {}); }
};

class RunSoundTest : public testing::Test {
protected:
    Recorder player;
    // Must be declared after the player, because it is constructed with a reference to it.
    GameplayCommonSoundEffectCoordinator sounds{player};
};

TEST_F(RunSoundTest, RunEventsPlayTheirSounds) {
    struct Case {
        const char* Kind;
        const char* Data;
        Cues Expected;
    };
    // The reason has to match as a whole field: a further field after the semicolon is fine, but
    // the longer word "no-matching-demands" is not the same reason. OnRunEvent returns whether the
    // event has a sound.
    const Case cases[] = {
        {"tip-jar.reminder", "", {Cue::TipJarFull}},
        {"customer.satisfied", "", {Cue::OrderComplete}},
        {"order.completed", "", {Cue::OrderComplete}},
        {"customer.timed-out", "", {Cue::OrderMiss}},
        {"truck2.fries.unmatched", "", {Cue::Wrong}},
        {"tea.discarded", "reason=no-matching-demand", {Cue::Wrong}},
        {"plate.discarded", "reason=no-matching-demand;plate=2", {Cue::Wrong}},
        {"plate.discarded", "reason=no-matching-demands", {}},
        {"plate.discarded", "reason=player", {}},
        {"customer.arrived", "", {}},
    };
    for (const auto& [kind, data, expected] : cases) {
        EXPECT_EQ(sounds.OnRunEvent(kind, data), !expected.empty()) << kind;
        EXPECT_EQ(player.Take(), expected) << kind << " " << data;
    }
    EXPECT_THROW(sounds.OnRunEvent(" ", ""), Platform::ArgumentException);
}

TEST_F(RunSoundTest, EachNewStarPlaysItsSound) {
    sounds.OnGameplayStarRatingChanged(3);
    EXPECT_EQ(player.Take(), (Cues{Cue::Star1, Cue::Star2, Cue::Star3}));
    // A falling rating is silent but is remembered, so the rise from 1 to 2 plays the second star
    // again.
    sounds.OnGameplayStarRatingChanged(1);
    sounds.OnGameplayStarRatingChanged(2);
    EXPECT_EQ(player.Take(), Cues{Cue::Star2});
    EXPECT_THROW(sounds.OnGameplayStarRatingChanged(4), Platform::ArgumentException);
}

TEST_F(RunSoundTest, CountdownPlaysOncePerRun) {
    const auto counts = [&](int previous, int current) {
        sounds.OnRemainingTimeChanged(previous, current);
        return !player.Take().empty();
    };
    // The sound belongs to the step from above 5000 to 5000 or less. The second call starts below
    // that, and the third crosses it again in the same run.
    EXPECT_TRUE(counts(5200, 4990));
    EXPECT_FALSE(counts(4990, 4000));
    EXPECT_FALSE(counts(5200, 4990));
    sounds.Reset(0);
    // After the reset, starting at exactly 5000 is no crossing, and a step straight to 0 is too
    // late for a countdown. Neither uses up the one sound, so the step from 5001 to 5000 still
    // plays it.
    EXPECT_FALSE(counts(5000, 4990));
    EXPECT_FALSE(counts(5001, 0));
    EXPECT_TRUE(counts(5001, 5000));
}

TEST_F(RunSoundTest, SettlementPlaysASoundForEachStar) {
    sounds.EnterSettlement(2, 10);
    // The first star is due half a second after entering at 10: not at 10.4, but at 10.5. With two
    // stars, the tick at 13 adds nothing.
    sounds.Tick(10.4);
    EXPECT_EQ(player.Take(), Cues{Cue::LevelComplete});
    sounds.Tick(10.5);
    EXPECT_EQ(player.Take(), Cues{Cue::Star1});
    sounds.Tick(12);
    sounds.Tick(13);
    EXPECT_EQ(player.Take(), Cues{Cue::Star2});
    sounds.EnterSettlement(3, 20);
    // Leaving cancels the stars that are still due, so the late tick at 30 plays none.
    sounds.LeaveSettlement();
    sounds.Tick(30);
    EXPECT_EQ(player.Take(), Cues{Cue::LevelComplete});
    sounds.EnterSettlement(0, 40);
    EXPECT_EQ(player.Take(), Cues{Cue::LevelFail});
}

TEST(ShopSounds, SellerSaysThanksOncePerPurchase) {
    Recorder player;
    ShopSoundEffectCoordinator shop(player);
    shop.Enter();
    // The bowl shown twice in a row is thanked for once, but the bowl after the lid counts anew:
    // three thanks for four calls.
    for (const auto* item : {"bowl", "bowl", "lid", "bowl"}) shop.SellerThankVisible(item);
    shop.Purchased(1, 1);
    shop.Purchased(1, 2);
    EXPECT_EQ(
        player.Take(), (Cues{Cue::ShopEnter, Cue::SellerHappy, Cue::SellerHappy, Cue::SellerHappy, Cue::Celebrate}));
}

}  // namespace
}  // namespace Pelmora::Presentation
