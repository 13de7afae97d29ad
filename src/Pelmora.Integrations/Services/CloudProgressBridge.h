#pragma once

#include <memory>

#include "Pelmora.Core.Application/Cloud/ICloudProgressStore.h"
#include "Platform.Services/Services.h"

namespace Pelmora::Integrations {

// The cloud save at the online services: the progress document and its summary, always written together. Nothing of
// another player is read or written, whoever signs in meanwhile.
class CloudProgressBridge final : public Core::Application::ICloudProgressStore {
    template <class T>
    using Task = Platform::Task<T>;
    using Account = Core::Application::PlatformAccount;
    using Token = Platform::CancellationToken;
    using ReadResult = Core::Application::CloudReadResult;
    using WriteResult = Core::Application::CloudWriteResult;
    using WriteRequest = Core::Application::CloudWriteRequest;

public:
    explicit CloudProgressBridge(std::shared_ptr<Platform::OnlineServices> services);

    std::string NamespaceId() const override;
    Task<ReadResult> ReadAsync(Account account, Token token) override {
        return ReadAsync(services, last, std::move(account), std::move(token));
    }
    Task<WriteResult> WriteAsync(Account account, WriteRequest request, Token token) override {
        return WriteAsync(services, last, std::move(account), std::move(request), std::move(token));
    }
    Task<bool> HasMovedOnFromAsync(std::string version) override {
        return services->Cloud.HasMovedOnFromAsync(std::move(version));
    }
    Task<bool> HasAccountAsync(std::string ownerKey) override { return HasAccountAsync(services, std::move(ownerKey)); }
    Platform::Task<> DeletePlayerDataAsync(Account account, Token token) override {
        return DeleteAsync(services, std::move(account), std::move(token));
    }

private:
    using Services = std::shared_ptr<Platform::OnlineServices>;
    struct Reading;
    static Task<ReadResult> ReadAsync(Services services, std::shared_ptr<Reading> last, Account account, Token token);
    static Task<WriteResult> WriteAsync(
        Services services, std::shared_ptr<Reading> last, Account account, WriteRequest request, Token token);
    static Task<bool> HasAccountAsync(Services services, std::string ownerKey);
    static Platform::Task<> DeleteAsync(Services services, Account account, Token token);

    const Services services;
    const std::shared_ptr<Reading> last;
};

}  // namespace Pelmora::Integrations
