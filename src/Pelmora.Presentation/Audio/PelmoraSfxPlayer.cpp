/*
 * Sends each sound to one of three sources, so that groups can be stopped separately: button taps,
 * timed sounds and other effects. Play() and PlayTimed() both end in Start(), which drops sounds
 * that are silenced or have already begun since the last OnUpdate(). A scene change stops effects,
 * timed sounds and registered sources but leaves taps playing.
 */
#include "Pelmora.Presentation/Audio/PelmoraSfxPlayer.h"

#include <algorithm>
#include <cmath>

#include "Platform.Engine/Resources/Resources.h"

namespace Pelmora::Presentation {

using Platform::World;
using Platform::Audio::IsPaused;
using Platform::Resources::LoadAudio;

PelmoraSfxPlayer& PelmoraSfxPlayer::GetOrCreate() {
    return World::Current().FindOrKeep<PelmoraSfxPlayer>("[Pelmora] Sound Effects");
}

void PelmoraSfxPlayer::OnCreate() {
    taps.SetIgnoresPause(true);
    World::Current().OnSceneChanged([] { GetOrCreate().EndScene(); });
}

void PelmoraSfxPlayer::Play(PelmoraSfxCue cue) {
    Start(cue, {});
}

void PelmoraSfxPlayer::PlayTimed(PelmoraSfxCue cue, float durationSeconds) {
    // NaN, infinity, zero and negative times are rejected before anything starts.
    if (!(std::isfinite(durationSeconds) && durationSeconds > 0))
        throw Platform::ArgumentOutOfRangeException("durationSeconds");
    Start(cue, durationSeconds);
}

void PelmoraSfxPlayer::Start(PelmoraSfxCue cue, std::optional<double> seconds) {
    const bool isTap = cue == PelmoraSfxCue::TapUi;
    const bool isSilenced = !enabled || (!isTap && IsPaused());
    // The same sound starts only once in each frame, because two at once would just be louder.
    const bool hasBegun = std::ranges::find(begun, cue.ResourcePath) != begun.end();
    if (isSilenced || hasBegun) return;
    // Silenced sounds return before this line, so they do not block a later start in the same
    // frame. The view stays in the list until OnUpdate() clears it, so the text of the path must
    // live that long.
    begun.push_back(cue.ResourcePath);
    auto& source = isTap ? taps : seconds ? timed : effects;
    source.Play(LoadAudio(cue.ResourcePath), seconds);
}

void PelmoraSfxPlayer::SetSoundEffectsEnabled(bool value) {
    enabled = value;
    for (const auto& entry : registeredSources)
        if (const auto source = entry.lock()) source->SetMuted(!enabled);
    // The player's own sources are stopped, while registered ones are just muted and become
    // audible again when the setting returns.
    if (!enabled) {
        taps.Stop();
        effects.Stop();
        timed.Stop();
    }
}

void PelmoraSfxPlayer::RegisterSfxSource(const std::shared_ptr<Platform::AudioSource>& source) {
    std::erase_if(registeredSources, [](const auto& entry) { return entry.expired(); });
    source->SetMuted(!enabled);
    registeredSources.push_back(source);
}

void PelmoraSfxPlayer::EndScene() {
    effects.Stop();
    timed.Stop();
    for (const auto& entry : registeredSources)
        if (const auto source = entry.lock()) source->Stop();
}

Platform::Task<> PelmoraSfxPlayer::PrepareAsync(std::vector<PelmoraSfxCue> cues) {
    cues.insert(cues.end(), PelmoraSfxCatalog::All().begin(), PelmoraSfxCatalog::All().end());
    // Starts to load all sounds before it waits for the first one, so that they load in parallel.
    std::vector<Platform::Task<>> loading;
    for (const auto& cue : cues)
        if (const auto clip = LoadAudio(cue.ResourcePath)) loading.push_back(clip->Loaded());
    for (const auto& clip : loading) co_await clip;
}

}  // namespace Pelmora::Presentation
