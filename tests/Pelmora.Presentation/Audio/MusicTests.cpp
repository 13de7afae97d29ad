/*
 * Plays music through the shared player and judges it by the sound that comes out. A session from
 * Acquire controls the music until it is released or a newer one is acquired, and SetPage chooses
 * the track. PositionIn finds the heard samples in the unpacked track, which tells music that went
 * on from music that waited or began again. Listening moves the audio forward, so the order and
 * length of the Listen calls are part of the expected numbers.
 */
#include <algorithm>
#include <cmath>
#include <map>

#include <gtest/gtest.h>

#include "Pelmora.Presentation/Audio/PelmoraMusicCatalog.h"
#include "Pelmora.Presentation/Audio/PelmoraMusicPlayer.h"
#include "Platform.Engine/Audio/Listening.h"

namespace Pelmora::Presentation {
namespace {

using Platform::IsSilent;
using Platform::Listen;
using Platform::Samples;
using Platform::World;

const std::string Home(PelmoraMusicCatalog::Home), Truck2 = "Shared/Audio/Bgm/truck2";

constexpr int Fade = 44100 / 2;  // audio frames in half a second, enough for music to fade out
constexpr bool Playing = false, Suspended = true;  // how a session begins

// Returns how many samples of the music have been played; -1 if the music at `path` is not playing.
int PositionIn(const std::string& path) {
    static std::map<std::string, Samples> tracks;
    auto& track = tracks[path];
    if (track.empty()) track = Platform::Unpack(path);
    // Lets a fade finish first, because samples at a changing volume would not match the track at
    // the fixed factor 0.25. The result is therefore half a second further on than at the call:
    // about 22050 for music that has just begun.
    Listen(Fade);
    const auto heard = Listen(512);
    const auto found = std::search(track.begin(), track.end(), heard.begin(), heard.end(),
        [](float original, float played) { return std::abs(original * 0.25f - played) < 1e-6f; });
    return found == track.end() || IsSilent(heard) ? -1 : static_cast<int>(found - track.begin());
}

class MusicTest : public testing::Test {
protected:
    MusicTest() {
        for (const auto& path : {Home, Truck2}) Platform::LoadClip(path);
    }
    ~MusicTest() override {
        World::Current().Clear();
        // Lets the music die away, so that the next test does not hear it.
        Listen(Fade);
    }
    PelmoraMusicPlayer& player = PelmoraMusicPlayer::GetShared();
};

TEST_F(MusicTest, OnlyTheNewestSceneControlsTheMusic) {
    EXPECT_EQ(&player, &PelmoraMusicPlayer::GetShared());
    auto home = player.Acquire({}, Playing);
    home->SetPage(Home);
    Listen(44100);
    home->SetPage(Home);
    const int before = PositionIn(Home);
    EXPECT_GT(before, 44100) << "the same music goes on from page to page";

    auto truck = player.Acquire({}, Playing);
    home->SetPage(Truck2);
    home->SetEnabled(false);
    home->SetSuspended(true);
    home.reset();
    EXPECT_GT(PositionIn(Home), before) << "what an older session asks for changes nothing";

    truck->SetPage(Truck2);
    const int travelling = PositionIn(Truck2);
    EXPECT_GE(travelling, 0);
    EXPECT_LE(travelling, Fade + 1024) << "other music begins at its start";
    truck.reset();
    Listen(Fade);
    EXPECT_TRUE(IsSilent(Listen(44100))) << "without an owner the music waits";
    const auto next = player.Acquire({}, Playing);
    const int resumed = PositionIn(Truck2);
    EXPECT_GE(resumed, travelling);
    // Allows half a second each for fading out and in, plus some slack: 48196 samples. Had the
    // music run on in silence, it would be more than 88200 further.
    EXPECT_LE(resumed, travelling + 2 * Fade + 4096) << "and goes on where it was";
}

TEST_F(MusicTest, StaysOffWhenTheNextSceneOpens) {
    auto session = player.Acquire(false, Playing);
    session->SetPage(Home);
    EXPECT_TRUE(IsSilent(Listen(44100)));
    session = player.Acquire({}, Playing);
    EXPECT_FALSE(player.MusicEnabled());
    session->SetEnabled(true);
    // The silent second and the half second in PositionIn make about 66150. Music that had waited
    // would be near 22050.
    EXPECT_GE(PositionIn(Home), 44100) << "silent music plays on";
}

TEST_F(MusicTest, StaysPausedUntilAllAdsHaveEnded) {
    const auto session = player.Acquire({}, Suspended);
    session->SetPage(Home);
    EXPECT_TRUE(IsSilent(Listen(44100)));
    auto first = player.SuspendForFullscreenAd(), second = player.SuspendForFullscreenAd();
    session->SetSuspended(false);
    first.reset();
    EXPECT_TRUE(IsSilent(Listen(44100)));
    second.reset();
    const int position = PositionIn(Home);
    EXPECT_GE(position, 0);
    // Two seconds were listened to during the pause, yet the music is only at its start.
    EXPECT_LE(position, Fade + 1024);
}

TEST_F(MusicTest, PausesWhileTheWindowIsMinimized) {
    const auto session = player.Acquire({}, Playing);
    session->SetPage(Home);
    const int before = PositionIn(Home);
    World::Current().Pause(true);
    World::Current().Update(3600);  // the computer sleeps for an hour
    Listen(Fade);
    EXPECT_TRUE(IsSilent(Listen(44100)));
    World::Current().Pause(false);
    EXPECT_GT(PositionIn(Home), before);
}

TEST_F(MusicTest, PagesPlayNoMusicAfterTheMusicPlayerIsDestroyed) {
    const auto session = player.Acquire({}, Playing);
    const auto hold = player.SuspendForFullscreenAd();
    // The session and the hold outlive the player, so using them here and releasing them at the
    // end of the test must still work.
    World::Current().Clear();
    session->SetPage(Home);
    EXPECT_TRUE(IsSilent(Listen(5120)));
}

}  // namespace
}  // namespace Pelmora::Presentation
