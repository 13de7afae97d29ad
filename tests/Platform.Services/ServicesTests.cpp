/*
 * Runs accounts, cloud saves, the day service and ads against a database in a temporary folder.
 * Phone and tablet have stores of their own names in the same folder, so they share players and
 * saves, while the sign-in and the consent to ads belong to one device. Requests return tasks that
 * Await completes, Code turns a failure into its number, and Trouble switches on a simulated
 * failure. Several tests also reach past the services, holding a transaction on the database or
 * damaging its file, to see how the services recover.
 */
#include <atomic>
#include <filesystem>
#include <fstream>
#include <thread>

#include <gtest/gtest.h>
#include <unicode/timezone.h>

#include "Platform.Base/Log.h"
#include "Platform.Base/Tasks/MainQueue.h"
#include "Platform.Base/TemporaryPath.h"
#include "Platform.Services/Services.h"

namespace Platform {
namespace {

using MainQueue::Await;

class ServicesTests : public testing::Test {
protected:
    std::shared_ptr<ServiceStore> Device(const char* name) const {
        return std::make_shared<ServiceStore>(folder, name);
    }
    // Set through the phone's store, a trouble also reaches the tablet, as the tests of consent
    // show. An empty value switches it off again.
    void Trouble(const char* name, const char* value = "yes") { Await(phone.Store->MakeTrouble(name, value)); }
    // The code with which a service fails, or 0 if it does not fail.
    template <class Action>
    static int Code(Action action) {
        // Exceptions of other kinds pass through and fail the test, so 0 means that the task
        // really finished.
        try {
            (void)Await(action());
            return 0;
        } catch (const ServiceException& failure) {
            return failure.Code();
        }
    }

    // The folder must be declared before the devices: Device uses it while they are built, and it
    // is destroyed after them.
    const TemporaryPath folder;
    OnlineServices phone{Device("phone")}, tablet{Device("tablet")};
};

TEST_F(ServicesTests, AnAccountIsTheSamePlayerOnEveryDevice) {
    // With false, a sign-in may not create a player, so it is refused as long as there is none to
    // return to.
    EXPECT_EQ(Code([&] { return phone.Accounts->SignInAnonymouslyAsync(false); }), ServiceException::Refused);
    const auto guest = Await(phone.Accounts->SignInAnonymouslyAsync());
    EXPECT_EQ(Await(phone.Accounts->SignInAnonymouslyAsync()), guest);
    EXPECT_NE(Await(tablet.Accounts->SignInAnonymouslyAsync()), guest);

    EXPECT_EQ(Code([&] { return phone.Accounts->SignInAsync("fox", false); }), ServiceException::Refused);
    const auto fox = Await(phone.Accounts->SignInAsync("fox"));
    EXPECT_EQ(fox.Subject, "fox");
    EXPECT_EQ(Await(tablet.Accounts->SignInAsync("fox")), fox);
    // These services are new but carry the phone's name, so the player can come just from what was
    // stored, not from memory.
    EXPECT_EQ(Await(OnlineServices(Device("phone")).Accounts->FetchAsync()), fox) << "after a restart";
}

TEST_F(ServicesTests, ADeletedPlayerIsGoneOnEveryDevice) {
    Await(phone.Accounts->SignInAsync("fox"));
    Await(tablet.Accounts->SignInAsync("fox"));
    Await(phone.Cloud.SaveAsync({{"progress", "1"}}));
    Await(phone.Accounts->DeleteAsync());
    EXPECT_EQ(phone.Accounts->Current(), std::nullopt);
    EXPECT_EQ(Await(tablet.Accounts->FetchAsync()), std::nullopt);
    // The same name now makes a new player, who must not inherit the cloud data of the deleted
    // one.
    Await(tablet.Accounts->SignInAsync("fox"));
    EXPECT_TRUE(Await(tablet.Cloud.LoadAsync({.Keys = {"progress"}})).empty());
}

TEST_F(ServicesTests, RefusesCloudDataOfAPlayerWhoIsNotSignedIn) {
    const auto fox = Await(phone.Accounts->SignInAsync("fox")).Id;
    Await(phone.Cloud.SaveAsync({{"progress", "1"}}, fox));
    EXPECT_EQ(Await(phone.Cloud.LoadAsync({.Keys = {"progress"}, .Player = fox})).size(), 1u);
    // From here on the phone belongs to another player. A request that still names the fox must be
    // refused, or it would read or change the wrong player's data.
    Await(phone.Accounts->SignInAsync("bear"));
    EXPECT_EQ(
        Code([&] { return phone.Cloud.LoadAsync({.Keys = {"progress"}, .Player = fox}); }), ServiceException::Refused);
    EXPECT_EQ(Code([&] { return phone.Cloud.SaveAsync({{"progress", "2"}}, fox); }), ServiceException::Refused);
}

TEST_F(ServicesTests, RefusesToOverwriteChangesOfAnotherDevice) {
    Await(phone.Accounts->SignInAsync("fox"));
    Await(tablet.Accounts->SignInAsync("fox"));
    const CloudWrite first{.Key = "progress", .Value = "1", .MustBeNew = true};
    // Saving returns the new version of each key. A later write passes on the version it knows and
    // is accepted just as long as that is still the current one.
    const auto version = Await(phone.Cloud.SaveAsync({first}))["progress"];
    EXPECT_THROW(Await(tablet.Cloud.SaveAsync({first})), CloudConflictException);
    const auto next = Await(tablet.Cloud.SaveAsync({{"progress", "1", version}}))["progress"];
    EXPECT_NE(next, version) << "equal content is a new version, too";
    // The item named other would be accepted on its own, but the outdated version of progress must
    // stop the whole request.
    EXPECT_THROW(Await(phone.Cloud.SaveAsync({{"other", "2"}, {"progress", "2", version}})), CloudConflictException);
    const auto items = Await(phone.Cloud.LoadAsync({.Keys = {"progress", "other"}}));
    EXPECT_EQ(items.size(), 1u) << "all or nothing";
    EXPECT_EQ(items.at("progress").Version, next);

    // Protected items are kept apart: the plain key does not find them, and deleting the player's
    // data leaves them in place.
    Await(phone.Cloud.ProtectAsync(phone.Accounts->Current()->Id, "grant", "{}"));
    Await(phone.Cloud.DeleteAllAsync());
    EXPECT_TRUE(Await(phone.Cloud.LoadAsync({.Keys = {"progress", "grant"}})).empty());
    EXPECT_EQ(Await(phone.Cloud.LoadAsync({.Keys = {}, .ProtectedKeys = {"grant"}})).at("grant").Value, "{}");
}

TEST_F(ServicesTests, RemembersEarlierVersionsOfACloudItem) {
    Await(phone.Accounts->SignInAsync("fox"));
    const auto player = phone.Accounts->Current()->Id;
    // Tells whether the version belongs to the history of the present item. For an unknown version
    // the load returns nothing, which is not equal to the stored 1.
    const auto isBasedOn = [&](const std::string& version) {
        return Await(phone.Cloud.LoadByVersionAsync(player, "progress", version)) == "1";
    };
    // Without a known version the item must be new, otherwise the write is based on the version
    // given.
    const auto write = [&](std::optional<std::string> known) {
        return Await(phone.Cloud.SaveAsync({{"progress", "1", known, !known}}))["progress"];
    };
    const auto first = write({}), second = write(first);
    // The copy knows the first and second version but not the third. Putting it back later plays a
    // store that has lost its latest change.
    std::filesystem::copy_file(folder / "services.db", folder / "old.db");
    const auto third = write(second);
    EXPECT_TRUE(isBasedOn(first) && isBasedOn(second) && isBasedOn(third));
    EXPECT_FALSE(Await(phone.Cloud.LoadByVersionAsync("bear", "progress", third)));
    std::filesystem::rename(folder / "old.db", folder / "services.db");
    // Two more writes bring the history past the length it had with the lost version. If versions
    // were merely counted, the lost one would now seem to be known.
    write(write(second));
    EXPECT_TRUE(isBasedOn(second));
    EXPECT_FALSE(isBasedOn(third)) << "however much came after the old copy";
    Await(phone.Cloud.DeleteAllAsync());
    // The item starts over after the deletion, so versions from before it no longer count.
    write({});
    EXPECT_FALSE(isBasedOn(second));

    // In older versions of the game, the version of a cloud save was a number. Here, the last such number is 17.
    Await(phone.Store->Ask([](Database& database) { database.Query("INSERT INTO facts VALUES ('version', '17')"); }));
    // 15 is not above the last number 17 and so counts as an earlier version, while 18 was never
    // given out.
    EXPECT_TRUE(isBasedOn("15"));
    EXPECT_FALSE(isBasedOn("18"));
}

TEST_F(ServicesTests, TheDayDependsOnTheClockAndTheTimeZone) {
    // Gives the body of a good answer and otherwise the status as text, so that a test can compare
    // either with one string.
    const auto call = [&](const std::string& parameters) {
        const auto answer = Await(phone.Days.CallAsync("{\"params\":" + parameters + "}"));
        return answer.Status == 200 ? answer.Body : std::to_string(answer.Status);
    };
    const auto day = [&](const std::string& timeZone) {
        const auto answer = call(R"({"action":"day","timeZone":")" + timeZone + "\"}");
        const auto at = answer.find("\"dayKey\":\"");
        // The text searched for is 10 characters long, and the day behind it has 10 as well. An
        // answer without a day, such as 401, is returned as it is.
        return at == answer.npos ? answer : answer.substr(at + 10, 10);
    };
    EXPECT_EQ(day("Europe/Vienna"), "401") << "nobody is signed in";
    Await(phone.Accounts->SignInAnonymouslyAsync());
    const auto today = day("Europe/Vienna");
    // The signs of these zones are reversed: the first is 14 hours ahead of UTC and the second 12
    // behind. At 26 hours apart their dates differ at any time of day. Days are compared as text,
    // so a later one must also sort later.
    EXPECT_GT(day("Etc/GMT-14"), day("Etc/GMT+12"));
    // 86400000 milliseconds are 24 hours, which moves the clock on by one day.
    Trouble("days.shift", "86400000");
    EXPECT_GT(day("Europe/Vienna"), today);
    Trouble("days.shift", "");
    EXPECT_EQ(day("Europe/Vienna"), today) << "the clock was set back";
    EXPECT_EQ(call(R"({"action":"delete"})"), R"({"output":{"deleted":true}})");
    Trouble("days.keep-profile");
    // A profile that was kept is no error: the status is still 200, and just the answer says that
    // nothing was deleted.
    EXPECT_EQ(call(R"({"action":"delete"})"), R"({"output":{"deleted":false}})");
    Trouble("days.offline");
    EXPECT_EQ(day("Europe/Vienna"), "503");
    // ICU takes ownership of the new zone, so it is not deleted here.
    icu::TimeZone::adoptDefault(icu::TimeZone::createTimeZone("Asia/Tokyo"));
    EXPECT_EQ(TrustedDays::LocalTimeZone(), "Asia/Tokyo");
}

TEST_F(ServicesTests, CanSimulateFailuresOfEveryService) {
    Await(phone.Accounts->SignInAnonymouslyAsync());
    const auto save = [&] { return phone.Cloud.SaveAsync({{"progress", "1"}}); };
    const struct {
        const char *Trouble, *Value;
        std::function<int()> Call;
        int Expected;
    } cases[] = {
        {"accounts.fail", "2", [&] { return Code([&] { return phone.Accounts->FetchAsync(); }); }, 2},
        {"cloud.offline", "yes", [&] { return Code(save); }, 1},
        {"cloud.lost-answer", "yes", [&] { return Code(save); }, 2},
        {"ads.no-fill", "yes", [&] { return Code([&] { return phone.Ads->LoadAsync("rewarded"); }); }, 3},
    };
    for (const auto& [trouble, value, call, expected] : cases) {
        // Each service must fail with the expected code while its trouble is on and work again
        // once it is off, or one row would disturb the next.
        Trouble(trouble, value);
        EXPECT_EQ(call(), expected) << trouble;
        Trouble(trouble, "");
        EXPECT_EQ(call(), 0) << trouble;
    }
    Trouble("cloud.lost-answer");
    EXPECT_EQ(Code([&] { return phone.Cloud.SaveAsync({{"lost", "1"}}); }), 2);
    EXPECT_EQ(Await(phone.Cloud.LoadAsync({.Keys = {"lost"}})).size(), 1u) << "it was stored all the same";
    Trouble("cloud.lost-answer", "");
    Trouble("cloud.conflict");
    // No other device has written anything here, so the conflict comes from the trouble alone.
    EXPECT_THROW(Await(save()), CloudConflictException);
    Trouble("cloud.conflict", "");
    Trouble("cloud.blank-version");
    EXPECT_EQ(Await(save())["progress"], "");
    Trouble("cloud.blank-version", "");
    // The value names the key that is left out. The answer then has no entry at all, whereas
    // before it had one with an empty version.
    Trouble("cloud.missing-version", "progress");
    EXPECT_TRUE(Await(save()).empty());
    // Unknown names are turned down at once. If they were merely stored, a misspelt trouble would
    // have no effect and a test could pass without its failure.
    EXPECT_THROW(Trouble("clouds.offline"), ArgumentException) << "a slip of the pen";
    EXPECT_THROW(Trouble("accounts.fail"), ArgumentException) << "with which code?";
}

TEST_F(ServicesTests, ManyGamesCanCreateTheSameDatabaseAtOnce) {
    std::vector<std::thread> games;
    std::atomic<int> failures = 0;
    for (int game = 0; game < 8; ++game)
        games.emplace_back([&] {
            try {
                // Nobody has created this folder yet, so the eight threads compete to make it, the
                // database and its tables.
                const auto store = folder / "shared" / "services.db";
                Database database(store);
                Database::Transaction change(database);
                // Eight random bytes written in hexadecimal give a key of 16 characters, so the
                // players do not collide.
                database.Query("INSERT INTO players VALUES (hex(randomblob(8)), NULL)");
                change.Commit();
            } catch (const Exception&) {
                ++failures;
            }
        });
    for (auto& game : games) game.join();
    EXPECT_EQ(failures, 0);
    // Eight rows show that no game replaced a database in which another had already written.
    EXPECT_EQ(Database(folder / "shared" / "services.db").Query("SELECT * FROM players").size(), 8u);
}

TEST_F(ServicesTests, WaitingForAnotherGameDoesNotBlockOtherWork) {
    Await(phone.Accounts->SignInAnonymouslyAsync());
    Database other(folder / "services.db");
    // An open transaction on a second connection plays another game that is writing. The optional
    // lets the test end it at a chosen moment.
    std::optional<Database::Transaction> writing(other);
    std::vector<Task<std::optional<ServicePlayer>>> questions;
    // If each waiting request held on to a worker thread, the empty job below could find none free
    // and would not be done within a second.
    for (int question = 0; question < 8; ++question) questions.push_back(phone.Accounts->FetchAsync());
    const auto start = std::chrono::steady_clock::now();
    Await(RunOnWorker([] {}));
    EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(1));
    writing.reset();
    for (const auto& question : questions) EXPECT_EQ(Await(question), phone.Accounts->Current());
}

TEST_F(ServicesTests, ARequestThatTimedOutChangesNothingLater) {
    Await(phone.Accounts->SignInAsync("fox"));
    Database other(folder / "services.db");
    std::optional<Database::Transaction> writing(other);
    constexpr std::chrono::milliseconds LongestAnswer{200};
    // Has the phone's name and so its player, but gives up after 200 milliseconds.
    OnlineServices game(std::make_shared<ServiceStore>(folder, "phone", LongestAnswer));
    const auto time = [&] {
        const auto start = std::chrono::steady_clock::now();
        EXPECT_EQ(Code([&] { return game.Accounts->DeleteAsync(); }), ServiceException::TimedOut);
        return std::chrono::steady_clock::now() - start;
    };
    // The first request waits for the full time. The second must fail sooner, without a wait of
    // its own.
    EXPECT_GE(time(), LongestAnswer);
    EXPECT_LT(time(), LongestAnswer) << "the store is still out of reach, so nobody waits for it again";
    // With the lock gone, the loop asks again every 20 milliseconds until the store answers.
    writing.reset();
    while (Code([&] { return game.Accounts->FetchAsync(); }) != 0) Await(MainQueue::Delay(LongestAnswer / 10));
    // Both deletions were reported as failed, so the player must still be there. A request carried
    // out late would have removed the fox.
    EXPECT_EQ(game.Accounts->Current()->Subject, "fox");
}

TEST_F(ServicesTests, ADamagedDatabaseIsReplacedByItsCopy) {
    int failures = 0;
    SetLogSink([&](auto&&...) { ++failures; });
    const auto fox = Await(phone.Accounts->SignInAsync("fox"));
    // 10,000 characters do not fit into one page of 4096 bytes, so the value is spread over
    // several and its length shows whether they all came back.
    Await(phone.Cloud.SaveAsync({{"progress", std::string(10'000, 'f')}}));
    Await(tablet.Accounts->SignInAsync("bear"));
    Await(tablet.Cloud.SaveAsync({{"progress", "bears"}}));
    Await(tablet.Accounts->SignOutAsync());
    const auto file = folder / "services.db";
    const auto whole = *Files::Read(file);
    const auto write = [](const std::filesystem::path& path, const std::string& bytes) {
        // The stream is a temporary that closes at the end of the statement, so the bytes have
        // been written before a service looks at them. Opening it also empties the file, so a
        // shorter text leaves no old rest behind.
        std::ofstream(path, std::ios::binary) << bytes;
    };
    const auto damagedAt = [&](std::size_t place, std::size_t size, char with = 'x') {
        // As many bytes are put in as are taken out, so everything else keeps its place in the
        // file.
        return std::string(whole).replace(place, size, size, with);
    };

    // Some cases hit whole pages of 4096 bytes, others a single letter. Adding 5 skips the word
    // table and hits the first letter of items, and adding 4 skips open and hits the first letter
    // of progress.
    const std::pair<const char*, std::string> cases[] = {
        {"the file's beginning", damagedAt(0, 100)},
        {"the description of a table", damagedAt(whole.find("TABLE items"), 11)},
        {"the name of a table", damagedAt(whole.find("tableitems") + 5, 1)},
        {"the first page of a table", damagedAt(4096, 4096, '\0')},
        {"one of its indexes", damagedAt(8192, 4096)},
        {"a player's name", damagedAt(whole.find("fox"), 1)},
        {"a key in an index", damagedAt(whole.rfind("openprogress") + 4, 1)},
        {"its end", whole.substr(0, whole.size() - 4096)},
        {"all that was in it", ""},
    };
    for (const auto& [name, damaged] : cases) {
        write(file, damaged);
        // Counted afresh for each case, because a repair must be reported once, even though two
        // games then use the store.
        failures = 0;
        // One game starts on the damaged file, while the phone has been running since before the
        // damage. Both must arrive at the same restored data.
        const OnlineServices game(Device("phone"));
        EXPECT_EQ(Await(game.Accounts->FetchAsync()), fox) << name;
        EXPECT_EQ(Await(game.Cloud.LoadAsync({.Keys = {"progress"}}))["progress"].Value.size(), 10'000u) << name;
        EXPECT_EQ(Await(phone.Accounts->FetchAsync()), fox) << name << ", in a game that was open";
        EXPECT_EQ(failures, 1) << name;
        // The damaged bytes are set aside unchanged and not thrown away with the repair.
        EXPECT_EQ(Files::Read(folder / "services.db.damaged"), damaged) << name;
    }
    Await(tablet.Accounts->FetchAsync());
    write(file, damagedAt(4096, 4096));
    EXPECT_THROW(Await(tablet.Accounts->SignInAsync("bear")), InvalidDataException) << "or the copy would be no better";
    // The bear already exists, so this works although no player may be created.
    Await(tablet.Accounts->SignInAsync("bear", false));
    std::filesystem::remove(file);
    EXPECT_EQ(Await(tablet.Cloud.LoadAsync({.Keys = {"progress"}}))["progress"].Value, "bears") << "who had left";

    write(file, "the store");
    // With the copy spoiled as well, there is nothing to restore, and the store begins empty.
    write(Database::CopyOf(file), "its copy");
    EXPECT_EQ(Await(phone.Accounts->FetchAsync()), std::nullopt) << "new services";
    EXPECT_EQ(Files::Read(folder / "services.db.damaged"), "the store") << "which may still be rescued";
    // The name is the same, but the earlier player went with both files, so this one is new.
    EXPECT_NE(Await(phone.Accounts->SignInAsync("fox")), fox);
    SetLogSink({});
}

TEST_F(ServicesTests, AFailedBackupLeavesNoUnfinishedFile) {
    Await(phone.Accounts->SignInAsync("fox"));
    const auto copy = Database::CopyOf(folder / "services.db");
    std::filesystem::remove(copy);
    // A folder that is not empty cannot be replaced by a file, so a new copy cannot take its
    // place.
    std::filesystem::create_directories(copy / "in the way");
    int failures = 0;
    SetLogSink([&](auto&&...) { ++failures; });
    // Both sign-ins must succeed although the backup cannot be made, and the failure is reported
    // once, not for each of them.
    for (const char* name : {"bear", "owl"}) EXPECT_EQ(Await(phone.Accounts->SignInAsync(name)).Subject, name);
    EXPECT_EQ(failures, 1);
    EXPECT_FALSE(std::filesystem::exists(copy.string() + ".new"));
    SetLogSink({});
}

TEST_F(ServicesTests, AdsCanBeSwitchedOffRemotely) {
    const auto switches = [&] { return Await(phone.Ads->FetchTermsAsync()).Switches; };
    EXPECT_EQ(switches().size(), 3u);
    Trouble("ads.off", "ads_rewarded_enabled");
    // The value names the one switch that is missing from the answer, while the next trouble
    // leaves no switches at all.
    EXPECT_FALSE(switches().contains("ads_rewarded_enabled"));
    Trouble("ads.defaults");
    EXPECT_TRUE(switches().empty());
    for (const char* trouble : {"ads.no-display", "ads.no-reward", "ads.never-closes"}) Trouble(trouble);
    Trouble("ads.late-reward", "700");
    const auto showing = Await(phone.Ads->LoadAsync("rewarded"));
    // The load itself succeeds. The troubles appear as facts about the ad to come: not displayed,
    // no reward and no end.
    EXPECT_FALSE(showing.IsDisplayed || showing.IsRewarded || showing.Closes);
    EXPECT_EQ(showing.RewardDelayMilliseconds, 700);
}

TEST_F(ServicesTests, PlayersCanDeclineAds) {
    const auto terms = [](const OnlineServices& device) { return Await(device.Ads->FetchTermsAsync()); };
    EXPECT_EQ(terms(phone).WantsAds, true) << "nobody is asked as a rule";
    Trouble("ads.ask-first");
    // There are three states: yes, no, and nullopt while the question is open. Switches are given
    // out just for yes.
    EXPECT_EQ(terms(phone).WantsAds, std::nullopt);
    EXPECT_TRUE(terms(phone).Switches.empty()) << "no ads before the answer";
    Await(phone.Ads->SaveConsentAsync(false));
    EXPECT_EQ(terms(phone).WantsAds, false);
    EXPECT_TRUE(terms(phone).Switches.empty());
    Await(phone.Ads->SaveConsentAsync(true));
    EXPECT_EQ(terms(phone).Switches.size(), 3u);
    // The tablet is asked too, since the trouble applies to both, but the answer was stored for
    // the phone alone.
    EXPECT_EQ(terms(tablet).WantsAds, std::nullopt) << "each device has its own answer";
}

TEST_F(ServicesTests, AdsCanBeMissingForOneFormatOrForAll) {
    // Has identifiers of its own, so that the test can name one format or the whole app.
    const AdNetwork network(phone.Store, {.AppKey = "game", .Rewarded = "rewarded", .PauseBanner = "pause"});
    const auto load = [&](const std::string& unit) { return Code([&] { return network.LoadAsync(unit); }); };
    Trouble("ads.no-fill", "rewarded");
    EXPECT_EQ(load("rewarded"), ServiceException::Unavailable);
    EXPECT_EQ(load("pause"), 0);
    // The app's key stands for all its formats, so the pause banner now fails although its own
    // name was not given.
    Trouble("ads.no-fill", "game");
    EXPECT_EQ(load("pause"), ServiceException::Unavailable);
}

}  // namespace
}  // namespace Platform
