#pragma once

#include <memory>

#include "Pelmora.Core.Application/Accounts/IPlatformAccounts.h"

namespace Pelmora::Bootstrap {

// The player's account, and the cloud save that follows it. It lives with the player, so it works on between scenes.
class PlayerCloud : public std::enable_shared_from_this<PlayerCloud> {
public:
    // Who is signed in, or null.
    const Core::Application::PlatformAccount& Account() const { return account; }

    // Keeps the save in step with the account's from now on. `chosen` tells that the player has just signed in, and not
    // that an earlier sign-in goes on.
    void Begin(Core::Application::PlatformAccount account, bool chosen);
    // Begins no further work with the cloud, and ends when what runs has ended. The account stays; Begin goes on with it.
    Platform::Task<> RestAsync(Platform::CancellationToken token);
    // Nobody is signed in any more.
    void End();

    // Deletes all that the cloud keeps for the player. Only while resting.
    Platform::Task<> DeleteDataAsync(Platform::CancellationToken token);

private:
    Core::Application::PlatformAccount account;
};

}  // namespace Pelmora::Bootstrap
