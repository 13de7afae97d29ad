#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Accounts/IPlatformAccounts.h"
#include "Platform.Services/Services.h"

namespace Pelmora::Integrations {

// The player's account with the online services. While somebody signs in or out, nothing else talks to them in the
// player's name.
class CloudAuthenticationBridge final : public Core::Application::IPlatformAccounts {
    using Account = Core::Application::PlatformAccount;
    using Result = Core::Application::PlatformSignInResult;
    using Token = Platform::CancellationToken;

public:
    // Lets the player choose an account: its subject, or none when nobody wants to sign in.
    using ChooseAccount = std::function<Platform::Task<std::optional<std::string>>(Token)>;

    CloudAuthenticationBridge(std::shared_ptr<Platform::OnlineServices> services, ChooseAccount choose)
        : state(std::make_shared<State>(std::move(services), std::move(choose))) {}

    Platform::Task<Result> SignInAsync(Token token) override;
    Platform::Task<Result> RestoreAsync(Token token) override;
    Platform::Task<> SignOutAsync(Account account, Token token) override;
    Platform::Task<> DeleteAccountAsync(Account account, Token token) override;

    // Stands for a player of a project's environment who signed in with a provider.
    static std::string BindingId(std::string_view projectId, std::string_view environment,
        Core::Application::PlatformAccountProvider provider, const Platform::ServicePlayer& player);

private:
    struct State {
        std::shared_ptr<Platform::OnlineServices> Services;
        ChooseAccount Choose;
        Account Verified;  // the last one

        // The same object for as long as the player stays the same.
        Result Verify(const Platform::ServicePlayer& player);
    };
    static Platform::Task<std::optional<Platform::ServicePlayer>> FetchAsync(std::shared_ptr<State> state, Token token);
    static Platform::Task<Result> SignInAsync(std::shared_ptr<State> state, Token token);
    static Platform::Task<Result> RestoreAsync(std::shared_ptr<State> state, Token token);
    // A failure becomes a result.
    static Platform::Task<Result> ResultOf(Platform::Task<Result> attempt);
    using Way = Platform::Task<> (Platform::PlayerAccounts::*)();
    static Platform::Task<> LeaveAsync(std::shared_ptr<State> state, Account account, Way way, Token token);

    std::shared_ptr<State> state;
};

}  // namespace Pelmora::Integrations
