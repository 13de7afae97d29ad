/*
 * Reports reads and writes as Unavailable, so synchronization code can treat them like an outage,
 * and throws for requests whose results have no such status.
 */
#pragma once

#include "Pelmora.Core.Application/Cloud/ICloudProgressStore.h"

namespace Pelmora::Core::Application {

// Used if the game has no online services. Players cannot sign in then.
class UnavailableCloudProgressStore final : public ICloudProgressStore {
    template <class T = void>
    using Task = Platform::Task<T>;
    using Token = Platform::CancellationToken;

public:
    std::string NamespaceId() const override { return ""; }
    Task<CloudReadResult> ReadAsync(PlatformAccount, Token token) override {
        // Cancellation comes before the status, as callers of the interface expect an exception in
        // that case.
        token.ThrowIfCancellationRequested();
        co_return CloudReadResult{CloudReadStatus::Unavailable};
    }
    Task<CloudWriteResult> WriteAsync(PlatformAccount, CloudWriteRequest, Token token) override {
        token.ThrowIfCancellationRequested();
        co_return CloudWriteResult{CloudWriteStatus::Unavailable};
    }
    // This method and the next two are not coroutines: they throw during the call itself, before a
    // task exists to await.
    Task<PlatformAccount> FindAccountAsync(std::string) override { throw NoServices(); }
    Task<bool> StillHasAsync(PlatformAccount, std::string) override { throw NoServices(); }
    Task<> DeletePlayerDataAsync(PlatformAccount, Token) override { throw NoServices(); }

private:
    static Platform::NotSupportedException NoServices() {
        return Platform::NotSupportedException("This game has no online services.");
    }
};

}  // namespace Pelmora::Core::Application
