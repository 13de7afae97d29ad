#pragma once

#include <memory>
#include <string_view>

namespace Pelmora::Presentation {

// Lets a screen control the music until the next session is created. When the newest session is destroyed, the music
// pauses.
class IPelmoraMusicSession {
public:
    virtual ~IPelmoraMusicSession() = default;
    // Plays the music with this resource path. If it is already playing, it continues.
    virtual void SetPage(std::string_view music) = 0;
    // Applies the player's music setting. While the setting is off, the music continues silently.
    virtual void SetEnabled(bool enabled) = 0;
    virtual void SetSuspended(bool suspended) = 0;
};

// A session that plays no music.
// So far only tests use it.
class NullPelmoraMusicSession final : public IPelmoraMusicSession {
public:
    static const std::shared_ptr<IPelmoraMusicSession>& Instance() {
        static const std::shared_ptr<IPelmoraMusicSession> instance = std::make_shared<NullPelmoraMusicSession>();
        return instance;
    }
    void SetPage(std::string_view) override {}
    void SetEnabled(bool) override {}
    void SetSuspended(bool) override {}
};

}  // namespace Pelmora::Presentation
