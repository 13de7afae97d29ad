/*
 * Checks that progress is uploaded only with the current version of the values set by support, and
 * only while the account's own player is signed in. The same document is sent three times: without
 * that version, with it, and after somebody else has signed in.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Persistence/SaveGameJsonCodec.h"
#include "Pelmora.Integrations/Services/CloudProgressBridge.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Base/TemporaryPath.h"

namespace Pelmora::Integrations {
namespace {

using namespace Core::Application;
using Platform::MainQueue::Await;

TEST(CloudProgressBridge, UploadsOnlyAfterReadingValuesSetBySupport) {
    const Platform::TemporaryPath folder;
    const auto services =
        std::make_shared<Platform::OnlineServices>(std::make_shared<Platform::ServiceStore>(folder, "phone"));
    const auto player = Await(services->Accounts->SignInAsync("fox"));
    const auto account = std::make_shared<const VerifiedPlatformAccount>(
        PlatformAccountProvider::Google, player.Subject, player.Id, "binding");
    const auto bridge =
        std::make_shared<CloudProgressBridge>(services, [](SaveGame) -> Platform::Task<> { co_return; });
    const CloudWriteRequest upload{.Document = CloudProgressDocument::Capture(SaveGameJsonCodec::Create(1, "abc", "{}"),
                                       CloudProgressDocument::OwnerKeyOf(*account))};

    // These values exist before the first upload, so a request that names no version of them
    // conflicts even though no progress is stored yet.
    Await(services->Cloud.ProtectAsync(player.Id, std::string(CloudAdminAdjustment::Key), R"({"coins":500})"));
    EXPECT_EQ(Await(bridge->WriteAsync(account, upload, {})).Status, CloudWriteStatus::Conflict);
    const auto read = Await(bridge->ReadAsync(account, {}));
    // Nothing was stored by the refused upload, but the read still brings the version in its
    // Offer, which the next request needs.
    EXPECT_EQ(read.Status, CloudReadStatus::NotFound);

    auto informed = upload;
    informed.ExpectedAdminVersion = read.Offer.Version;
    EXPECT_EQ(Await(bridge->WriteAsync(account, informed, {})).Status, CloudWriteStatus::Written);

    // The request and the account are the same as in the successful write; what changes is who is
    // signed in to the services.
    Await(services->Accounts->SignInAsync("bear"));
    EXPECT_EQ(Await(bridge->WriteAsync(account, informed, {})).Status, CloudWriteStatus::Unauthorized);
}

}  // namespace
}  // namespace Pelmora::Integrations
