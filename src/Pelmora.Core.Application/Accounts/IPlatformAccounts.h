#pragma once

#include <string>

#include "Pelmora.Core.Application/Accounts/VerifiedPlatformAccount.h"
#include "Platform.Base/Tasks/Cancellation.h"

namespace Pelmora::Core::Application {

enum class PlatformSignInStatus { Verified, Cancelled, Unavailable, Failed };

struct PlatformSignInResult {
    PlatformSignInStatus Status;
    PlatformAccount Account;  // present exactly when verified
    std::string ErrorCode;    // of an unavailable or failed one

    static PlatformSignInResult Verified(PlatformAccount account) {
        return {PlatformSignInStatus::Verified, std::move(account), ""};
    }
    static PlatformSignInResult Cancelled() { return {PlatformSignInStatus::Cancelled, nullptr, ""}; }
    static PlatformSignInResult Unavailable(std::string code) {
        return {PlatformSignInStatus::Unavailable, nullptr, std::move(code)};
    }
    static PlatformSignInResult Failed(std::string code) {
        return {PlatformSignInStatus::Failed, nullptr, std::move(code)};
    }
};

// The accounts that the player may have with the online services.
class IPlatformAccounts {
public:
    virtual ~IPlatformAccounts() = default;

    // Asks the player who it is.
    virtual Platform::Task<PlatformSignInResult> SignInAsync(Platform::CancellationToken token) = 0;
    // The account that is still signed in on this device. Asks nobody.
    virtual Platform::Task<PlatformSignInResult> RestoreAsync(Platform::CancellationToken token) = 0;
    // Both work on the very account that was verified last, and fail for any other.
    virtual Platform::Task<> SignOutAsync(PlatformAccount account, Platform::CancellationToken token) = 0;
    virtual Platform::Task<> DeleteAccountAsync(PlatformAccount account, Platform::CancellationToken token) = 0;
    // Whether the account of that player was deleted, on whatever computer.
    virtual Platform::Task<bool> WasDeletedAsync(std::string gamePlayerId) = 0;
};

}  // namespace Pelmora::Core::Application
