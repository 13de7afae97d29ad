/*
 * Keeps one looping audio source on the object that also holds the sound effect player, and lets
 * sessions steer it. Acquire() makes a new session the owner; each session call first checks this
 * ownership, so calls from a replaced session do nothing. The source can be paused for three
 * independent reasons: the session, OnPause() and fullscreen holds. Each setter stores its own
 * reason and then applies IsSuspended(), so ending one pause does not resume music that another
 * still holds.
 */
#include "Pelmora.Presentation/Audio/PelmoraMusicPlayer.h"

#include "Pelmora.Presentation/Audio/PelmoraSfxPlayer.h"
#include "Platform.Engine/Resources/Resources.h"

namespace Pelmora::Presentation {

namespace {

constexpr float Volume = 0.25f;
constexpr double FadeSeconds = 0.1;

}  // namespace

class PelmoraMusicPlayer::Session final : public IPelmoraMusicSession {
public:
    explicit Session(std::weak_ptr<PelmoraMusicPlayer> player) : player(std::move(player)) {}
    // A replaced session is no longer the owner, so destroying it after the next Acquire() does
    // not pause the new session's music.
    ~Session() override {
        if (const auto owned = Owned()) {
            owned->owner = nullptr;
            owned->SetSuspended(true);
        }
    }

    void SetPage(std::string_view music) override {
        if (const auto owned = Owned()) owned->Play(music);
    }
    void SetEnabled(bool value) override {
        if (const auto owned = Owned()) owned->SetEnabled(value);
    }
    void SetSuspended(bool suspended) override {
        if (const auto owned = Owned()) owned->SetSuspended(suspended);
    }

private:
    // Returns the music player; null if it is destroyed, or if a newer scene controls the music.
    std::shared_ptr<PelmoraMusicPlayer> Owned() const {
        auto alive = player.lock();
        return alive && alive->owner == this ? alive : nullptr;
    }

    std::weak_ptr<PelmoraMusicPlayer> player;
};

PelmoraMusicPlayer& PelmoraMusicPlayer::GetShared() {
    auto& sound = PelmoraSfxPlayer::GetOrCreate().Owner();
    auto* player = sound.Find<PelmoraMusicPlayer>();
    return player ? *player : sound.Add<PelmoraMusicPlayer>(true);
}

void PelmoraMusicPlayer::OnCreate() {
    source.SetVolume(Volume);
    // The full range takes 0.1 / 0.25 = 0.4 seconds, so the quarter of it that is used here takes
    // 0.1 seconds.
    source.SetFade(FadeSeconds / Volume);  // SetFade expects the time from full volume to silence
    source.SetPaused(true);
}

void PelmoraMusicPlayer::OnPause(bool paused) {
    minimized = paused;
    source.SetPaused(IsSuspended());
}

std::shared_ptr<IPelmoraMusicSession> PelmoraMusicPlayer::Acquire(
    std::optional<bool> musicEnabled, bool initiallySuspended) {
    const auto session = std::make_shared<Session>(weak_from_this());
    owner = session.get();
    SetEnabled(musicEnabled.value_or(enabled));
    SetSuspended(initiallySuspended);
    return session;
}

std::shared_ptr<void> PelmoraMusicPlayer::SuspendForFullscreenAd() {
    ChangeHolds(1);
    // The deleter does the work. The returned pointer does not own the player, and the weak
    // reference lets it outlive the player.
    const auto endPause = [self = weak_from_this()](void*) {
        if (const auto player = self.lock()) player->ChangeHolds(-1);
    };
    return {this, endPause};
}

void PelmoraMusicPlayer::Play(std::string_view path) {
    if (path == current) return;
    current = path;
    source.Stop();
    source.Play(Platform::Resources::LoadAudio(current), Platform::AudioSource::Forever);
}

void PelmoraMusicPlayer::SetEnabled(bool value) {
    enabled = value;
    source.SetMuted(!enabled);
}

void PelmoraMusicPlayer::SetSuspended(bool value) {
    ownerSuspended = value;
    source.SetPaused(IsSuspended());
}

void PelmoraMusicPlayer::ChangeHolds(int by) {
    // A count instead of a flag: when two holds overlap, ending one leaves 1 and the music stays
    // paused.
    fullscreenHolds += by;
    source.SetPaused(IsSuspended());
}

}  // namespace Pelmora::Presentation
