/*
 * Signs in, restores, signs out and deletes accounts through the bridge on two simulated devices
 * that share one folder of service state. SignInAs stores the player's answer in Chosen, and the
 * bridge fetches it through Choose, which counts the questions. MakeTrouble plants a failure in
 * the store, and the tests lift it with an empty text. The fixture collects log messages, so a
 * test can also check what is logged and what is not.
 */
#include <gtest/gtest.h>

#include "Pelmora.Integrations/Services/CloudAuthenticationBridge.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Base/TemporaryPath.h"

namespace Pelmora::Integrations {
namespace {

using Core::Application::PlatformAccount;
using Core::Application::PlatformAccountProvider;
using Core::Application::PlatformSignInResult;
using Platform::MainQueue::Await;
using enum Core::Application::PlatformSignInStatus;

// A phone and a tablet that use the same online services.
class CloudAuthenticationTests : public testing::Test {
protected:
    struct Phone {
        Phone(const std::filesystem::path& folder, std::string device)
            : Services(std::make_shared<Platform::OnlineServices>(
                  std::make_shared<Platform::ServiceStore>(folder, std::move(device)))) {}

        // Must stay declared before Accounts, whose initializer reads it, because members are
        // initialized in the order of their declaration.
        std::shared_ptr<Platform::OnlineServices> Services;
        std::optional<std::string> Chosen;
        int Questions = 0;
        // The callback keeps `this`, so a Phone has to stay at its address for as long as the
        // bridge may ask.
        const std::shared_ptr<CloudAuthenticationBridge> Accounts =
            std::make_shared<CloudAuthenticationBridge>(Services, [this](auto) { return Choose(); });

        // Without a subject, the player declines to choose an account, and the sign-in ends as
        // Cancelled.
        PlatformSignInResult SignInAs(std::optional<std::string> subject) {
            Chosen = std::move(subject);
            return Await(Accounts->SignInAsync({}));
        }

    private:
        Platform::Task<std::optional<std::string>> Choose() {
            ++Questions;
            co_return Chosen;
        }
    };

    CloudAuthenticationTests() {
        Platform::SetLogSink([this](auto, auto, std::string_view message) { log.emplace_back(message); });
    }
    // The sink writes to `log` through `this`, so it is removed here, before the members are
    // destroyed.
    ~CloudAuthenticationTests() override { Platform::SetLogSink({}); }

    const Platform::TemporaryPath folder;
    // The common folder makes both devices see the same accounts, while the device name keeps
    // their sign-ins apart. A new Phone with the same name therefore acts as a restart.
    Phone phone{folder, "phone"}, tablet{folder, "tablet"};
    std::vector<std::string> log;
};

TEST_F(CloudAuthenticationTests, AnAccountIsTheSamePlayerEverywhere) {
    const auto guest = Await(phone.Services->Accounts->SignInAnonymouslyAsync());
    const auto here = phone.SignInAs("fox"), there = tablet.SignInAs("fox");
    ASSERT_EQ(here.Status, Verified);
    EXPECT_EQ(here.Account->PlatformSubject, "fox");
    EXPECT_NE(here.Account->GamePlayerId, guest.Id) << "the player without an account was let go";
    EXPECT_EQ(here.Account->GamePlayerId, there.Account->GamePlayerId);
    EXPECT_EQ(here.Account->BindingId, there.Account->BindingId);
    // Accounts are shared pointers, so this compares objects and not contents: the two devices
    // hold equal IDs in separate objects, while a repeated sign-in on one device returns the same
    // object.
    EXPECT_NE(tablet.SignInAs("fox").Account, here.Account);
    EXPECT_EQ(tablet.SignInAs("fox").Account, there.Account) << "the very same, so it can sign out later";

    EXPECT_EQ(Await(tablet.Accounts->RestoreAsync({})).Account, there.Account);
    EXPECT_NE(tablet.SignInAs("bear").Account->GamePlayerId, there.Account->GamePlayerId) << "somebody else";

    // After a restart, the game finds the account without asking the player.
    Phone later(folder, "phone");
    EXPECT_EQ(Await(later.Accounts->RestoreAsync({})).Account->BindingId, here.Account->BindingId);
    EXPECT_EQ(later.Questions, 0);
}

TEST_F(CloudAuthenticationTests, AFailedSignInKeepsThePlayerWithoutAccount) {
    EXPECT_EQ(Await(phone.Accounts->RestoreAsync({})).ErrorCode, "account.serviceUnavailable");
    EXPECT_EQ(phone.SignInAs(std::nullopt).Status, Cancelled);
    Await(phone.Services->Accounts->SignInAnonymouslyAsync());
    EXPECT_EQ(Await(phone.Accounts->RestoreAsync({})).ErrorCode, "account.serviceUnavailable");

    Await(phone.Services->Store->MakeTrouble("days.keep-profile"));
    EXPECT_EQ(phone.SignInAs("fox").ErrorCode, "account.signInFailed");
    EXPECT_TRUE(phone.Services->Accounts->Current()->Subject.empty()) << "the guest is not forgotten yet, and stays";
    // The one question comes from the cancelled attempt above; the attempt that failed ended
    // before it asked.
    EXPECT_EQ(phone.Questions, 1) << "nobody is asked in vain";
    EXPECT_EQ(log, std::vector<std::string>{"Platform sign-in failed: InvalidOperationException"});

    const Platform::CancellationSource gone;
    gone.Cancel();
    EXPECT_EQ(Await(phone.Accounts->SignInAsync(gone.Token())).Status, Cancelled);
}

TEST_F(CloudAuthenticationTests, TriesAgainAfterATemporaryFailure) {
    Await(phone.Services->Store->MakeTrouble("accounts.fail", "3"));
    phone.Chosen = "fox";
    auto attempt = phone.Accounts->SignInAsync({});
    // Runs the queue for up to 100 ms. Code 3 counts as temporary, so the attempt keeps retrying
    // and is still open until the trouble is lifted; code 100 below ends it with a failure.
    Platform::MainQueue::PumpUntil([&] { return attempt.IsDone(); }, std::chrono::milliseconds(100));
    EXPECT_FALSE(attempt.IsDone());
    Await(phone.Services->Store->MakeTrouble("accounts.fail", ""));
    EXPECT_EQ(Await(attempt).Status, Verified);
    EXPECT_TRUE(log.empty());

    Await(phone.Services->Store->MakeTrouble("accounts.fail", "100"));
    EXPECT_EQ(phone.SignInAs("fox").ErrorCode, "account.signInFailed");
    EXPECT_EQ(log, std::vector<std::string>{"Platform sign-in failed: ServiceException (code 100)"});
}

TEST_F(CloudAuthenticationTests, AFailureToRestoreTheSignInIsLoggedOnceAndWithoutItsMessage) {
    Await(phone.Services->Store->MakeTrouble("accounts.fail", "101"));
    // Both attempts return the error, but the log gets a single entry, with the exception's type
    // and code.
    for (int attempt = 0; attempt < 2; ++attempt)
        EXPECT_EQ(Await(phone.Accounts->RestoreAsync({})).ErrorCode, "account.signInFailed");
    EXPECT_EQ(log, std::vector<std::string>{"Platform sign-in failed: ServiceException (code 101)"});
}

TEST_F(CloudAuthenticationTests, SignsOutOnlyTheAccountThatSignedInLast) {
    const auto account = phone.SignInAs("fox").Account;
    // Equal contents are not enough to sign out: the bridge wants the very object that its last
    // sign-in returned.
    const PlatformAccount copy = std::make_shared<const Core::Application::VerifiedPlatformAccount>(*account);
    EXPECT_THROW(Await(phone.Accounts->SignOutAsync(copy, {})), Platform::InvalidOperationException);
    Await(phone.Services->Store->MakeTrouble("accounts.fail", "100"));
    // A sign-out that fails leaves the account signed in, so the same object works again once the
    // trouble is lifted.
    EXPECT_THROW(Await(phone.Accounts->SignOutAsync(account, {})), Platform::ServiceException);
    Await(phone.Services->Store->MakeTrouble("accounts.fail", ""));
    Await(phone.Accounts->SignOutAsync(account, {}));
    EXPECT_FALSE(phone.Services->Accounts->Current());
    EXPECT_THROW(Await(phone.Accounts->DeleteAccountAsync(account, {})), Platform::InvalidOperationException);

    const auto again = phone.SignInAs("fox").Account;
    // Signing out keeps the player behind the account, whereas deleting it makes the next sign-in
    // create another one.
    EXPECT_EQ(again->GamePlayerId, account->GamePlayerId);
    Await(phone.Accounts->DeleteAccountAsync(again, {}));
    EXPECT_NE(phone.SignInAs("fox").Account->GamePlayerId, account->GamePlayerId) << "somebody new";
}

TEST(CloudAuthenticationBindingTest, TheHashOfAnAccountNeverChanges) {
    // The expected text is fixed on purpose: if the hash or the order of its inputs changed, the
    // same account would get a different binding ID.
    EXPECT_EQ(CloudAuthenticationBridge::BindingId({"p", "e"}, PlatformAccountProvider::Google, {"player-1", "s"}),
        "acct.c6599c18e42de25ee097c725905ecf9f08910cc21cd670f8c1de0dcf354bb453");
}

}  // namespace
}  // namespace Pelmora::Integrations
