/*
 * Checks how player settings are kept in the "settings" node of a save. Each test hands the
 * Repository of a MemorySave to a PlayerSettingsPersistenceService and looks at the snapshots, the
 * failure messages or the stored payload. A change names the settings revision that the caller
 * last saw, and an applied change returns a snapshot with the next revision for the following
 * call.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Persistence/MemorySave.h"
#include "Pelmora.Core.Application/Settings/PlayerSettingsPersistenceService.h"

namespace Pelmora::Core::Application {
namespace {

using Platform::MainQueue::Await;
using enum SaveCommitStatus;

TEST(PlayerSettings, AreStoredInTheSave) {
    const MemorySave save;
    const auto service = std::make_shared<PlayerSettingsPersistenceService>(save.Repository, "abc");
    EXPECT_EQ(Await(service->LoadAsync()), PlayerSettingsSnapshot());

    // The values in each PlayerSettingsSnapshot below: revision of the settings, whether music and sound effects are
    // on, language, revision of the save.
    const auto quiet = Await(service->SetMusicAsync(0, false));
    EXPECT_EQ(quiet.Status, Applied);
    EXPECT_EQ(quiet.Snapshot, (PlayerSettingsSnapshot{1, false, true, "en", 0}));
    // The switches are stored as 0 and 1, not as JSON booleans. The test of invalid values below
    // relies on true being refused.
    EXPECT_EQ(save.Payload(),
        R"({"settings":{"locale":"en","musicEnabled":0,"revision":1,"schemaVersion":1,"sfxEnabled":1}})");
    // Music is already off at revision 1, so nothing is written and the revision stays at 1, which
    // the locale change below relies on.
    EXPECT_EQ(Await(service->SetMusicAsync(1, false)).Status, AlreadyApplied);
    // An old revision is refused even though the wanted value is already in place, so the revision
    // is judged before the value.
    EXPECT_EQ(Await(service->SetMusicAsync(0, false)).Status, StaleExpectedRevision);
    EXPECT_EQ(
        Await(service->SetLocaleAsync(1, "pt-BR")).Snapshot, (PlayerSettingsSnapshot{2, false, true, "pt-BR", 1}));
    EXPECT_EQ(Await(service->SetSfxAsync(2, false)).Status, Applied);
    // The two revisions count separately: after three applied changes the settings are at 3, while
    // the save, which was at 0 after the first, is at 2.
    EXPECT_EQ(Await(service->LoadAsync()), (PlayerSettingsSnapshot{3, false, false, "pt-BR", 2}));

    // The allowlist is case-sensitive: "pt-BR" was accepted above.
    EXPECT_EQ(MessageOf(service->SetLocaleAsync(3, "pt-br")), "Locale is not in the supported locale allowlist.");
    // A negative revision is an error of the caller and fails, while an outdated one is reported
    // as a status.
    EXPECT_NE(MessageOf(service->SetMusicAsync(-1, true)), "");
}

TEST(PlayerSettings, RefuseInvalidStoredValues) {
    const std::string invalid = "Player settings fields are missing, unsupported or invalid.";
    // An empty message means that the node must load. A node with a locale and no schemaVersion is
    // accepted, and a future version gets its own message although the other fields are absent.
    // The switches must be 0 or 1, and an additional member makes the node invalid.
    const std::pair<std::string_view, std::string> cases[] = {
        {R"({"locale":"ja"})", ""},
        {R"({"locale":"xx"})", invalid},
        {R"([])", "Player settings must be a versioned object."},
        {R"({"schemaVersion":3,"future":true})", "Unsupported future player settings schema version: 3"},
        {R"({"locale":"en","musicEnabled":1,"revision":1,"schemaVersion":1,"sfxEnabled":1})", ""},
        {R"({"locale":"en","musicEnabled":1,"revision":1,"schemaVersion":0,"sfxEnabled":1})", invalid},
        {R"({"locale":"en","musicEnabled":true,"revision":1,"schemaVersion":1,"sfxEnabled":1})", invalid},
        {R"({"locale":"en","musicEnabled":2,"revision":1,"schemaVersion":1,"sfxEnabled":1})", invalid},
        {R"({"locale":"en","musicEnabled":1,"revision":-1,"schemaVersion":1,"sfxEnabled":1})", invalid},
        {R"({"locale":"en","musicEnabled":1,"revision":1,"schemaVersion":1,"sfxEnabled":1,"x":1})", invalid},
    };
    for (const auto& [node, message] : cases) {
        const MemorySave save("{\"settings\":" + std::string(node) + "}");
        EXPECT_EQ(
            MessageOf(std::make_shared<PlayerSettingsPersistenceService>(save.Repository, "abc")->LoadAsync()), message)
            << node;
    }
    const MemorySave save(R"({"settings":{"locale":"ja"}})");
    // A node with just a locale counts as settings revision 0. The first change writes revision 1
    // and must keep "ja" instead of returning to English.
    EXPECT_EQ(Await(std::make_shared<PlayerSettingsPersistenceService>(save.Repository, "abc")->SetMusicAsync(0, false))
                  .Snapshot,
        (PlayerSettingsSnapshot{1, false, true, "ja", 5}));
}

TEST(PlayerSettings, RequireAValidListOfLanguages) {
    const MemorySave save;
    // The duplicate case does include "en", so it fails for the repetition alone. "en-" has an
    // empty part at its end and "e--n" one in the middle.
    const std::pair<std::vector<std::string>, std::string_view> cases[] = {
        {{"en", "en"}, "Supported locales cannot contain duplicates."},
        {{"ja"}, "Supported locales must include the English default."},
        {{"en", "en-"}, "Supported locales must be non-empty ASCII language tags."},
        {{"en", "e--n"}, "Supported locales must be non-empty ASCII language tags."},
    };
    for (const auto& [locales, message] : cases) {
        try {
            // The constructor itself refuses the list, before any load or change, so the cases can
            // share one save.
            const auto refused = std::make_shared<PlayerSettingsPersistenceService>(save.Repository, "abc", locales);
            ADD_FAILURE() << message;
        } catch (const Platform::ArgumentException& error) {
            EXPECT_EQ(error.what(), message);
        }
    }
}

}  // namespace
}  // namespace Pelmora::Core::Application
