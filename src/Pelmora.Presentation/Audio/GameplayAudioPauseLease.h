#pragma once

namespace Pelmora::Presentation {

// Lets a truck screen pause music and sounds. They stay paused as long as any lease is paused.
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
