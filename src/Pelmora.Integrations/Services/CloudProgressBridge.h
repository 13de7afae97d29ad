#pragma once

#include <functional>
#include <memory>

#include "Pelmora.Core.Application/Cloud/ICloudProgressStore.h"
#include "Platform.Services/Services.h"

namespace Pelmora::Integrations {

// The player's cloud save: a progress document and its summary, which are always written together. A request fails if
// another player has signed in meanwhile.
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
    // Throws an exception if the game cannot open this save.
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
    // The document that was read or written last. It is not loaded again while the cloud has the same version.
    struct KnownDocument {
        std::string Version;
        Core::Application::CloudDocument Document;
    };

    // The last result of ReadAsync. It can be used again until the services' data changes.
    struct Answer {
        Account To;
        std::optional<Platform::Files::Mark> Mark;  // changes whenever the services' data changes
        ReadResult Result;
    };
    Task<ReadResult> AskAsync(Account account, Token token);

    const std::shared_ptr<Platform::OnlineServices> services;
    const Validation validate;
    KnownDocument known;
    Answer answer;
};

}  // namespace Pelmora::Integrations
