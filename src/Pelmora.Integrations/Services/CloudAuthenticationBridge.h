#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "Pelmora.Core.Application/Accounts/IPlatformAccounts.h"
#include "Platform.Base/Log.h"
#include "Platform.Services/Services.h"

namespace Pelmora::Integrations {

// Signs the player in and out. Other requests for the player wait until that is done.
class CloudAuthenticationBridge final :
    public std::enable_shared_from_this<CloudAuthenticationBridge>,
    public Core::Application::IPlatformAccounts {
    using Account = Core::Application::PlatformAccount;
    using Result = Core::Application::PlatformSignInResult;
    using Token = Platform::CancellationToken;

public:
    // Lets the player choose an account. Returns the account's name, or none if the player does not want to sign in.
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

    // Returns an id for the player's account. It is different in each project, environment and provider of accounts.
    static std::string BindingId(const Platform::ServiceProject& project,
        Core::Application::PlatformAccountProvider provider, const Platform::ServicePlayer& player);

private:
    // Returns a successful sign-in of this player. Until the player signs out, each call returns the same account
    // object, because SignOutAsync accepts only that object.
    Result Verify(const Platform::ServicePlayer& player);
    Platform::Task<std::optional<Platform::ServicePlayer>> FetchAsync(Token token);
    Platform::Task<Result> ChooseAsync(Token token);
    Platform::Task<Result> RecallAsync(Token token);
    using LogLine = decltype(&Platform::Log);
    // Waits for the attempt. If it throws, logs the failure and returns a failed result, or a cancelled one.
    static Platform::Task<Result> ResultOf(Platform::Task<Result> attempt, LogLine log);
    using Method = Platform::Task<> (Platform::PlayerAccounts::*)();
    Platform::Task<> LeaveAsync(Account account, Method method, Token token);

    const std::shared_ptr<Platform::OnlineServices> services;
    const ChooseAccount choose;
    Account verified;  // account that signed in last; null after signing out
};

}  // namespace Pelmora::Integrations
