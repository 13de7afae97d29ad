#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Core.Application/Accounts/IPlatformAccounts.h"
#include "Platform.Services/Services.h"

namespace Pelmora::Integrations {

// The player's account with the online services. While somebody signs in or out, nothing else talks to them in the
// player's name.
class CloudAuthenticationBridge final :
    public std::enable_shared_from_this<CloudAuthenticationBridge>,
    public Core::Application::IPlatformAccounts {
    using Account = Core::Application::PlatformAccount;
    using Result = Core::Application::PlatformSignInResult;
    using Token = Platform::CancellationToken;

public:
    // Lets the player choose an account: its subject, or none when nobody wants to sign in.
    using ChooseAccount = std::function<Platform::Task<std::optional<std::string>>(Token)>;

    CloudAuthenticationBridge(std::shared_ptr<Platform::OnlineServices> services, ChooseAccount choose)
        : services(std::move(services)), choose(std::move(choose)) {}

    Platform::Task<Result> SignInAsync(Token token) override;
    Platform::Task<Result> RestoreAsync(Token token) override;
    Platform::Task<> SignOutAsync(Account account, Token token) override;
    Platform::Task<> DeleteAccountAsync(Account account, Token token) override;
    Platform::Task<bool> WasDeletedAsync(std::string gamePlayerId) override {
        return services->Accounts->WasDeletedAsync(std::move(gamePlayerId));
    }

    // Stands for a player of a project's environment who signed in with a provider.
    static std::string BindingId(const Platform::ServiceProject& project,
        Core::Application::PlatformAccountProvider provider, const Platform::ServicePlayer& player);

private:
    // The same object for as long as the player stays the same.
    Result Verify(const Platform::ServicePlayer& player);
    Platform::Task<std::optional<Platform::ServicePlayer>> FetchAsync(Token token);
    Platform::Task<Result> ChooseAsync(Token token);
    Platform::Task<Result> RecallAsync(Token token);
    // A failure becomes a result.
    static Platform::Task<Result> ResultOf(Platform::Task<Result> attempt);
    using Way = Platform::Task<> (Platform::PlayerAccounts::*)();
    Platform::Task<> LeaveAsync(Account account, Way way, Token token);

    const std::shared_ptr<Platform::OnlineServices> services;
    const ChooseAccount choose;
    Account verified;  // the last one
};

}  // namespace Pelmora::Integrations
