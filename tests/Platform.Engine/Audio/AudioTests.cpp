/*
 * Plays a clip through the mixer and compares the result with the decoded file, frame by frame.
 * Listen calls Audio::Mix itself, so the sound moves on by exactly the frames a test asks for;
 * only the last test starts the device. The mixer and its pause are shared by all tests, so the
 * fixture resumes, stops and drains the sound after each one.
 */
#include <atomic>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <functional>
#include <thread>

#include <gtest/gtest.h>

#include "Platform.Base/Log.h"
#include "Platform.Base/TemporaryPath.h"
#include "Platform.Engine/Audio/Listening.h"

namespace Platform {
namespace {

// Six seconds of boiling water.
const char* const Boil = "Truck0/Audio/boil";

class AudioTest : public testing::Test {
protected:
    std::shared_ptr<AudioClip> clip = LoadClip(Boil);
    Samples sound = Unpack(Boil);
    int length = static_cast<int>(sound.size());
    AudioSource source;

    // A frame beyond the end wraps to the start, as in a repeating clip: At(length + 5) is At(5).
    float At(int frame) const { return sound[frame % length]; }
    // The general pause outlives the fixture, so it is lifted even if a test ended early. The 1000
    // frames let the fade-out after Stop run to its end, so that the next test begins in silence.
    ~AudioTest() override {
        Audio::SetPaused(false);
        source.Stop();
        Listen(1000);
    }
};

TEST_F(AudioTest, RepeatsWithoutAGap) {
    EXPECT_EQ(length, 6 * Audio::Rate);
    source.Play(clip, AudioSource::Forever);
    const auto heard = Listen(3 * length);
    for (int frame = 0; frame < 3 * length; ++frame) ASSERT_NEAR(heard[frame], At(frame), 1e-6) << frame;
}

TEST_F(AudioTest, PlaysForTheRequestedTime) {
    struct Case {
        std::optional<double> Seconds;
        double Heard;
    };
    // Without a time the clip plays once, and 7 seconds reach into a repeat. For 6.0005 an end at
    // either time passes, as the tolerance is 0.001.
    for (const auto& [seconds, expected] : {Case{{}, 6}, {2.4, 2.4}, {6.0005, 6}, {7, 7}}) {
        source.Play(clip, seconds);
        const auto heard = Listen(8 * Audio::Rate);
        // Searches backwards, because silent frames within the clip must not count as its end.
        auto last = static_cast<int>(heard.size());
        while (last > 0 && heard[last - 1] == 0) --last;
        EXPECT_NEAR(static_cast<double>(last) / Audio::Rate, expected, 0.001);
    }
}

TEST_F(AudioTest, ContinuesWhereItWasPaused) {
    constexpr int Begin = 10240;
    for (const bool pausesAllSound : {false, true}) {
        const auto pause = [&](bool paused) { pausesAllSound ? Audio::SetPaused(paused) : source.SetPaused(paused); };
        source.Play(clip);
        Listen(Begin);
        pause(true);
        const auto fading = Listen(1024);
        // The first silent frame ends the fade-out. If there is none, `faded` is 1024 and the next
        // check fails.
        const auto faded = static_cast<int>(std::ranges::find(fading, 0.0f) - fading.begin());
        EXPECT_LE(faded, 250);
        EXPECT_TRUE(IsSilent(Listen(100000)));
        pause(false);
        const auto after = Listen(5120);
        // The last frames of the fade-out can already be silent, so `faded` may be wrong by up to 3 frames. Finds the
        // exact frame at which the clip continues.
        int next = Begin + faded - 3;
        while (next < Begin + faded + 3 && std::abs(after[1000] - At(next + 1000)) > 1e-6) ++next;
        // The first 300 frames are left out, because the volume may still be rising after the
        // pause.
        for (int frame = 300; frame < 5120; ++frame) ASSERT_NEAR(after[frame], At(next + frame), 1e-6);
        source.Stop();
        Listen(512);
        EXPECT_TRUE(IsSilent(Listen(5120)));
    }
}

TEST_F(AudioTest, AClipStartedDuringAPausePlaysAfterIt) {
    AudioSource taps;
    taps.SetIgnoresPause(true);
    Audio::SetPaused(true);
    source.Play(clip);
    EXPECT_TRUE(IsSilent(Listen(5120)));
    // Sound from here shows that the mixer still works during the pause, and that it is `source`
    // which waits.
    taps.Play(clip);
    EXPECT_FALSE(IsSilent(Listen(5120)));
    taps.Stop();
    Listen(512);
    Audio::SetPaused(false);
    const auto heard = Listen(5120);
    // The comparison starts at frame 0: the clip has lost nothing to the pause, and it does not
    // fade in.
    for (int frame = 0; frame < 5120; ++frame) ASSERT_NEAR(heard[frame], At(frame), 1e-6);
}

TEST_F(AudioTest, ChangesOfVolumeNeverClick) {
    float steepest = 0;
    // The largest step between neighboring samples of the clip itself is the measure for a click.
    // A change of volume may exceed it by less than a tenth.
    for (int frame = 1; frame < length; ++frame)
        steepest = std::max(steepest, std::abs(sound[frame] - sound[frame - 1]));
    source.Play(clip, AudioSource::Forever);
    // `last` is carried from one change to the next, so the step across the moment of each change
    // is checked too.
    float last = Listen(51200).back();
    const std::function<void()> changes[] = {
        [&] { source.SetMuted(true); },
        [&] { source.SetMuted(false); },
        [&] { source.SetVolume(0.3f); },
        [&] { source.SetPaused(true); },
        [&] { source.SetPaused(false); },
        [&] { source.Stop(); },
    };
    for (const auto& change : changes) {
        change();
        for (const float sample : Listen(5120)) {
            EXPECT_LT(std::abs(sample - last), steepest * 1.1f);
            last = sample;
        }
    }
    EXPECT_EQ(last, 0);
}

TEST_F(AudioTest, ManySoundsAtOnceNeverExceedFullVolume) {
    for (int i = 0; i < 40; ++i) source.Play(LoadClip("Shared/Audio/Sfx/celebrate"));
    float loudest = 0;
    for (const float sample : Listen(4 * Audio::Rate)) loudest = std::max(loudest, std::abs(sample));
    // The lower bound rules out that the limit is kept by making everything quiet.
    EXPECT_GT(loudest, 0.9f);
    EXPECT_LE(loudest, 1.0f);
}

TEST_F(AudioTest, ABrokenFileIsSilent) {
    const TemporaryPath file;
    std::ofstream(file) << "OggS, but no more";
    std::atomic<int> lines = 0;
    SetLogSink([&](LogLevel, std::string_view, std::string_view) { ++lines; });
    const auto broken = std::make_shared<AudioClip>("broken", file);
    // The clip may still be loading here, so the source must also cope with a clip that turns out
    // to be broken later.
    source.Play(broken, AudioSource::Forever);
    MainQueue::Await(broken->Loaded());
    EXPECT_TRUE(IsSilent(Listen(5120)));
    EXPECT_EQ(lines, 1);
    // The sink refers to the local `lines`, so it must be removed before the test returns.
    SetLogSink({});
}

TEST_F(AudioTest, CanBeControlledWhileTheDevicePlays) {
    Audio::Start();
    for (int i = 0; i < 300; ++i) {
        // Is destroyed at the end of each round, while the device may be playing its sound. The
        // remainders by 2, 3, 5 and 7 repeat after 210 rounds, so 300 rounds reach every
        // combination of the settings below.
        AudioSource brief;
        brief.Play(clip);
        source.Play(clip, 0.02);
        source.SetPaused(i % 3 == 0);
        source.SetMuted(i % 5 == 0);
        source.SetVolume(i % 2 ? 1 : 0.5f);
        Audio::SetPaused(i % 7 == 0);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    Audio::Stop();
    // The last round, i = 299, leaves nothing paused or muted, so the silence is not owed to
    // either.
    EXPECT_TRUE(IsSilent(Listen(512)));
}

}  // namespace
}  // namespace Platform
