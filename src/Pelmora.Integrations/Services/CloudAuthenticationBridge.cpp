/*
 * Signs a player in with a chosen account, restores an earlier sign-in, and signs out or deletes
 * the account. Sign-in and restoring share FetchAsync and Verify, and ResultOf turns their
 * failures into results; leaving an account throws instead. All of them hold
 * `services->AccountLock` while they work, so they cannot overlap. They meet in `verified`: Verify
 * sets it, and LeaveAsync accepts only the account object stored there and then clears it.
 */
#include "Pelmora.Integrations/Services/CloudAuthenticationBridge.h"

#include "Pelmora.Integrations/Services/DayRequests.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Sha256.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Pelmora::Integrations {

using Core::Application::PlatformAccount;
using Core::Application::PlatformAccountProvider;
using Core::Application::PlatformSignInResult;
using Platform::CancellationToken;
using Platform::ServiceException;
using Platform::ServicePlayer;
using Platform::Task;

namespace {

constexpr auto Provider = PlatformAccountProvider::Google;
constexpr int FetchAttempts = 3;
constexpr std::chrono::milliseconds FetchPause{250};
constexpr std::chrono::minutes LongestChoice{2};  // for the player to choose an account; other requests wait meanwhile

// Relies on the numeric order of the codes: every code up to and including Unavailable counts as
// temporary.
bool IsTemporary(const ServiceException& failure) {
    return failure.Code() <= ServiceException::Unavailable;
}

// Describes the failure without its message, which may contain private data.
std::string NameAndCodeOf(const std::exception_ptr& failure) {
    std::string code;
    try {
        // The type behind an exception_ptr can be examined only by throwing it again and catching
        // it.
        std::rethrow_exception(failure);
    } catch (const ServiceException& answer) {
        code = " (code " + std::to_string(answer.Code()) + ")";
    } catch (...) {  // only the services' failures have a code
    }
    return Platform::FailureName(failure) + code;
}

}  // namespace

std::string CloudAuthenticationBridge::BindingId(
    const Platform::ServiceProject& project, PlatformAccountProvider provider, const ServicePlayer& player) {
    // The line breaks keep the parts apart: without them, "ab" and "c" would give the same hash as
    // "a" and "bc". Changing the order or the separators changes every id.
    return "acct." +
        Platform::Sha256Hex(project.Id + '\n' + project.Environment + '\n' + Platform::EnumName(provider) + '\n' +
            player.Subject + '\n' + player.Id);
}

PlatformSignInResult CloudAuthenticationBridge::Verify(const ServicePlayer& player) {
    // Both ids must match. Otherwise a new object replaces the old one, and LeaveAsync no longer
    // accepts the old one.
    if (!verified || verified->PlatformSubject != player.Subject || verified->GamePlayerId != player.Id)
        verified = std::make_shared<const Core::Application::VerifiedPlatformAccount>(
            Provider, player.Subject, player.Id, BindingId(services->Project, Provider, player));
    return PlatformSignInResult::Verified(verified);
}

Task<std::optional<ServicePlayer>> CloudAuthenticationBridge::FetchAsync(CancellationToken token) {
    for (int attempt = 1;; ++attempt) {
        try {
            co_return co_await services->Accounts->FetchAsync();
        } catch (const ServiceException& failure) {
            if (attempt == FetchAttempts || !IsTemporary(failure)) throw;
        }
        // A catch block cannot contain co_await, so the pause comes after it. It grows with each
        // attempt: 250 ms after the first, 500 ms after the second; a third failure is thrown.
        co_await Platform::WithCancellation(Platform::MainQueue::Delay(attempt * FetchPause), token);
    }
}

Task<PlatformSignInResult> CloudAuthenticationBridge::ResultOf(Task<PlatformSignInResult> attempt, LogLine log) {
    try {
        co_return co_await attempt;
    } catch (const Platform::OperationCanceledException&) {
        // Caught before the general case, so that a cancelled sign-in is neither logged nor
        // reported as failed.
        co_return PlatformSignInResult::Cancelled();
    } catch (...) {
        log(Platform::LogLevel::Warning, "sign-in",
            "Platform sign-in failed: " + NameAndCodeOf(std::current_exception()));
        co_return PlatformSignInResult::Failed("account.signInFailed");
    }
}

Task<PlatformSignInResult> CloudAuthenticationBridge::SignInAsync(CancellationToken token) {
    return ResultOf(ChooseAsync(std::move(token)), Platform::Log);
}

Task<PlatformSignInResult> CloudAuthenticationBridge::ChooseAsync(CancellationToken token) {
    const auto lock = co_await services->AccountLock.Enter(token);
    const auto last = co_await FetchAsync(token);
    // A guest is a player without an account. Deletes the guest's data first, because after signing in, the game no
    // longer has access to them.
    const bool isGuest = last && last->Subject.empty();
    // Without a confirmed deletion, this throws before the player can choose, so the guest stays
    // signed in and can try again.
    if (isGuest && !co_await DayRequests::ForgetPlayerAsync(services))
        throw Platform::InvalidOperationException("Technical session cleanup pending.");
    const Platform::CancellationSource limit({token});
    limit.CancelAfter(LongestChoice);
    const auto subject = co_await choose(limit.Token());
    if (!subject) co_return PlatformSignInResult::Cancelled();
    // The token is not used from here on: once the player has chosen, the sign-in runs to its end.
    co_return Verify(co_await services->Accounts->SignInAsync(*subject));
}

Task<PlatformSignInResult> CloudAuthenticationBridge::RestoreAsync(CancellationToken token) {
    // The game keeps trying, so it logs each failure only once.
    return ResultOf(RecallAsync(std::move(token)), Platform::LogOnce);
}

Task<PlatformSignInResult> CloudAuthenticationBridge::RecallAsync(CancellationToken token) {
    const auto lock = co_await services->AccountLock.Enter(token);
    const auto player = co_await FetchAsync(token);
    // Having no account to restore is an expected result, so it does not go through the logging in
    // ResultOf.
    if (!player || player->Subject.empty()) co_return PlatformSignInResult::Unavailable("account.serviceUnavailable");
    co_return Verify(*player);
}

Task<> CloudAuthenticationBridge::SignOutAsync(PlatformAccount account, CancellationToken token) {
    return LeaveAsync(std::move(account), &Platform::PlayerAccounts::SignOutAsync, std::move(token));
}

Task<> CloudAuthenticationBridge::DeleteAccountAsync(PlatformAccount account, CancellationToken token) {
    return LeaveAsync(std::move(account), &Platform::PlayerAccounts::DeleteAsync, std::move(token));
}

Task<> CloudAuthenticationBridge::LeaveAsync(PlatformAccount account, Method method, CancellationToken token) {
    const auto lock = co_await services->AccountLock.Enter(token);
    auto& accounts = *services->Accounts;
    const auto& player = accounts.Current();
    // A null account, an older account object or a different current player all fail this test, so
    // the method cannot run on another player's account.
    const bool isSignedIn = account && account == verified && player && player->Id == account->GamePlayerId;
    if (!isSignedIn) throw Platform::InvalidOperationException("The verified account changed.");
    co_await (accounts.*method)();
    // Reached only if the method succeeded. After a failure, the caller can try again with the
    // same account object.
    verified = nullptr;
}

}  // namespace Pelmora::Integrations
