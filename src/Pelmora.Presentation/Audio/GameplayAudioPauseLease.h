#pragma once

namespace Pelmora::Presentation {

// Lets a truck screen pause music and sounds. The destructor ends the pause.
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
