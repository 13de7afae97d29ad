/*
 * Measures how long the online services take to open and sign in a player without a name, and how
 * long a new day source takes to give its first snapshot. Both use one temporary folder.
 */
#include <filesystem>

#include "Bench.h"
#include "Pelmora.Integrations/Services/TrustedDaySource.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Base/Text.h"

namespace {

using Platform::MainQueue::Await;

const Bench::Case services("the online services", [] {
    const auto folder = std::filesystem::temp_directory_path() / ("pelmora-services-" + Platform::NewGuid());
    const auto open = [&] {
        const auto online = Platform::OnlineServices::Open(folder);
        Await(online->Accounts->SignInAnonymouslyAsync());
        return online;
    };
    // Opens once unmeasured, so that the measured runs find a folder that has been used before.
    open();
    Bench::Report("services-first-answer", Bench::Seconds(open) * 1000, "ms", 50);

    const auto online = open();
    const auto timeZone = []() -> Platform::Task<std::string> { co_return "Europe/Vienna"; };
    constexpr int Days = 20;
    // Times 20 sources together and divides: 0.02 s for all gives 1 ms per day.
    Bench::Report("trusted-day",
        Bench::Seconds([&] {
            for (int i = 0; i < Days; ++i)
                Await(
                    std::make_shared<Pelmora::Integrations::TrustedDaySource>(online, timeZone)->GetSnapshotAsync({}));
        }) * 1000 /
            Days,
        "ms", 2);
    std::filesystem::remove_all(folder);
});

}  // namespace
