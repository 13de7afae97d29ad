#pragma once

#include <memory>
#include <string>

#include "Pelmora.Bootstrap/Player/PlayerServices.h"
#include "Platform.Base/Tasks/AsyncLock.h"
#include "Platform.Engine/Scenes/World.h"

namespace Pelmora::Bootstrap {

// Keeps the player while scenes come and go. What works on between them, such as the cloud save, lives with the player.
class PlayerKeeper final : public Platform::Component, public std::enable_shared_from_this<PlayerKeeper> {
public:
    // The player of this game, opened by the first who asks. After a failure the next one tries again.
    static Platform::Task<std::shared_ptr<PlayerServices>> OpenAsync() { return Current()->OpenPlayerAsync(); }
    // Whoever plays now; none before the first scene has opened the save.
    static std::shared_ptr<const PlayerServices> Player();
    // Somebody else's save has taken the place of the player's: one from the cloud, a new one, or none. The game goes
    // home and opens it; `notice` is the key of a text for whoever plays on.
    static void Replace(std::string notice = {});

    void OnUpdate(double) override;
    void OnFocus(bool focused) override { OnPause(!focused); }
    void OnPause(bool paused) override;
    void OnQuit() override;

    // Whether a change to the save is on its way, whoever sent it.
    static bool IsSaving();

private:
    static std::shared_ptr<PlayerKeeper> Current();
    Platform::Task<std::shared_ptr<PlayerServices>> OpenPlayerAsync();
    // What whoever takes over is to be told.
    std::string TakeNews() const;

    Platform::AsyncLock opening;
    std::shared_ptr<PlayerServices> player;
};

}  // namespace Pelmora::Bootstrap
