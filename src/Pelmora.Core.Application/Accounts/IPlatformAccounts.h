#pragma once

#include <string>

#include "Pelmora.Core.Application/Accounts/VerifiedPlatformAccount.h"
#include "Platform.Base/Tasks/Cancellation.h"

namespace Pelmora::Core::Application {

enum class PlatformSignInStatus { Verified, Cancelled, Unavailable, Failed };

struct PlatformSignInResult {
    PlatformSignInStatus Status;
    PlatformAccount Account;  // null unless Verified
    std::string ErrorCode;    // empty unless Unavailable or Failed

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

// The player's accounts with the online services.
class IPlatformAccounts {
public:
    virtual ~IPlatformAccounts() = default;

    // Lets the player choose an account and signs in with it.
    virtual Platform::Task<PlatformSignInResult> SignInAsync(Platform::CancellationToken token) = 0;
    // Returns the account that is still signed in on this device, without asking the player.
    virtual Platform::Task<PlatformSignInResult> RestoreAsync(Platform::CancellationToken token) = 0;
    // SignOutAsync and DeleteAccountAsync throw unless `account` is the object that SignInAsync or RestoreAsync has
    // returned last.
    virtual Platform::Task<> SignOutAsync(PlatformAccount account, Platform::CancellationToken token) = 0;
    virtual Platform::Task<> DeleteAccountAsync(PlatformAccount account, Platform::CancellationToken token) = 0;
    // Whether the account with this player id was deleted, on this computer or another one.
    virtual Platform::Task<bool> WasDeletedAsync(std::string gamePlayerId) = 0;
};

}  // namespace Pelmora::Core::Application
