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
    using Offer = Core::Application::CloudAdminOffer;

public:
    explicit CloudProgressBridge(std::shared_ptr<Platform::OnlineServices> services) : services(std::move(services)) {}

    std::string NamespaceId() const override;
    Task<ReadResult> ReadAsync(Account account, Token token) override {
        return ReadAsync(services, std::move(account), std::move(token));
    }
    Task<WriteResult> WriteAsync(Account account, WriteRequest request, Token token) override {
        return WriteAsync(services, std::move(account), std::move(request), std::move(token));
    }
    Task<Offer> ReadOfferAsync(Account account, Token token) override {
        return ReadOfferAsync(services, std::move(account), std::move(token));
    }
    Platform::Task<> DeletePlayerDataAsync(Account account, Token token) override {
        return DeleteAsync(services, std::move(account), std::move(token));
    }

private:
    using Services = std::shared_ptr<Platform::OnlineServices>;
    static Task<ReadResult> ReadAsync(Services services, Account account, Token token);
    static Task<WriteResult> WriteAsync(Services services, Account account, WriteRequest request, Token token);
    static Task<Offer> ReadOfferAsync(Services services, Account account, Token token);
    static Platform::Task<> DeleteAsync(Services services, Account account, Token token);

    const Services services;
};

}  // namespace Pelmora::Integrations
