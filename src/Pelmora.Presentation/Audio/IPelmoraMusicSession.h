#pragma once

#include <memory>
#include <string_view>

namespace Pelmora::Presentation {

// One owner's hold on the music. The newest session decides; what an older one asks for changes nothing. When the
// deciding one goes, the music waits for the next.
class IPelmoraMusicSession {
public:
    virtual ~IPelmoraMusicSession() = default;
    // The resource that plays on the open page.
    virtual void SetPage(std::string_view music) = 0;
    // The player's setting: off plays on silently.
    virtual void SetEnabled(bool enabled) = 0;
    virtual void SetSuspended(bool suspended) = 0;
};

// For owners without music.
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
