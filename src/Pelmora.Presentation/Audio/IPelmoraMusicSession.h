#pragma once

#include <memory>
#include <string_view>

namespace Pelmora::Presentation {

// Lets a screen control the music. Only the newest session has an effect; calls to older ones are ignored. When the
// newest session is destroyed, the music pauses until the next one is created.
class IPelmoraMusicSession {
public:
    virtual ~IPelmoraMusicSession() = default;
    // Sets the music of the open page, by its resource path.
    virtual void SetPage(std::string_view music) = 0;
    // Applies the player's music setting. If it is off, the music continues silently.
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
