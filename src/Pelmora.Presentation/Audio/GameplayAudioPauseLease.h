#pragma once

namespace Pelmora::Presentation {

// Lets a truck screen pause music and sounds. They continue when no lease is paused any more. The destructor ends the
// pause of its lease.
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
