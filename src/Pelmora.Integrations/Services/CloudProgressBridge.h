#pragma once

#include <functional>
#include <memory>

#include "Pelmora.Core.Application/Cloud/ICloudProgressStore.h"
#include "Platform.Services/Services.h"

namespace Pelmora::Integrations {

// The cloud save at the online services: the progress document and its summary, always written together. Nothing of
// another player is read or written, whoever signs in meanwhile.
class CloudProgressBridge final :
    public std::enable_shared_from_this<CloudProgressBridge>,
    public Core::Application::ICloudProgressStore {
    template <class T>
    using Task = Platform::Task<T>;
    using Account = Core::Application::PlatformAccount;
    using Token = Platform::CancellationToken;
    using ReadResult = Core::Application::CloudReadResult;
    using WriteResult = Core::Application::CloudWriteResult;
    using WriteRequest = Core::Application::CloudWriteRequest;

public:
    // Fails unless the game can open that player.
    using Validation = std::function<Platform::Task<>(Core::Application::SaveGame player)>;

    CloudProgressBridge(std::shared_ptr<Platform::OnlineServices> services, Validation validate)
        : services(std::move(services)), validate(std::move(validate)) {}

    std::string NamespaceId() const override;
    Task<ReadResult> ReadAsync(Account account, Token token) override;
    Task<WriteResult> WriteAsync(Account account, WriteRequest request, Token token) override;
    Task<Account> FindAccountAsync(std::string ownerKey) override;
    Task<bool> StillHasAsync(Account account, std::string version) override;
    Platform::Task<> DeletePlayerDataAsync(Account account, Token token) override;

private:
    // What was read or written last: as a rule the cloud still holds it.
    struct Reading {
        std::string Version;
        Core::Application::CloudDocument Document;
    };

    // The last answer holds for as long as nobody changes anything there.
    struct Answer {
        Account To;
        std::optional<Platform::Files::Mark> Mark;  // of the services' store before they were asked
        ReadResult Result;
    };
    Task<ReadResult> AskAsync(Account account, Token token);

    const std::shared_ptr<Platform::OnlineServices> services;
    const Validation validate;
    Reading last;
    Answer answer;
};

}  // namespace Pelmora::Integrations
