#pragma once

namespace Pelmora::Presentation {

// Pauses music and sounds while a run is paused. They continue once no lease asks for a pause.
class GameplayAudioPauseLease {
public:
    GameplayAudioPauseLease() = default;
    GameplayAudioPauseLease(const GameplayAudioPauseLease&) = delete;
    ~GameplayAudioPauseLease() { SetPaused(false); }

    void SetPaused(bool value);

private:
    bool paused = false;
};

}  // namespace Pelmora::Presentation
