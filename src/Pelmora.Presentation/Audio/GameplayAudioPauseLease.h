#pragma once

namespace Pelmora::Presentation {

// Keeps music and sounds still while a run stands still. They go on when no lease is paused any more.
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
