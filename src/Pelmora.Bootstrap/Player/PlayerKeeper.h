#pragma once

#include <memory>
#include <string>

#include "Pelmora.Bootstrap/Player/PlayerServices.h"
#include "Platform.Base/Tasks/AsyncLock.h"
#include "Platform.Engine/Scenes/World.h"

namespace Pelmora::Bootstrap {

// Keeps the player loaded while scenes change, so that work such as the cloud save continues.
class PlayerKeeper final : public Platform::Component, public std::enable_shared_from_this<PlayerKeeper> {
public:
    // Returns the player. The first call loads the save; if that fails, the next call tries again.
    static Platform::Task<std::shared_ptr<PlayerServices>> OpenAsync() { return Current()->OpenPlayerAsync(); }
    // The player, or null if no scene has loaded the save yet.
    static std::shared_ptr<const PlayerServices> Player();
    // Must be called when the player's save was replaced or deleted. Returns to home, loads the save again, and shows
    // the message `notice`, a text key.
    static void Replace(std::string notice = {});

    void OnUpdate(double) override;
    void OnFocus(bool focused) override { OnPause(!focused); }
    void OnPause(bool paused) override;
    void OnQuit() override;

    // Whether any part of the game is changing the save.
    static bool IsSaving();

private:
    static std::shared_ptr<PlayerKeeper> Current();
    Platform::Task<std::shared_ptr<PlayerServices>> OpenPlayerAsync();
    // Returns the text key of the message to show when the save has been loaded again; empty if there is none.
    std::string TakeNews() const;

    Platform::AsyncLock opening;
    std::shared_ptr<PlayerServices> player;
};

}  // namespace Pelmora::Bootstrap
