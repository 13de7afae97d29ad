/*
 * Checks which environment and ads the configuration yields for the shipped files and for altered
 * copies of them. ServiceConfiguration::Read gets its files through a function from name to text,
 * so a test can answer from the `files` map, from the shipped folder, or from a mix of both. The
 * fixture's Read reduces the outcome to one string: the environment, else the first logged
 * message, else an empty text.
 */
#include <cstdlib>
#include <map>

#include <gtest/gtest.h>

#include "Pelmora.Integrations/Services/ServiceConfiguration.h"
#include "Platform.Base/Files.h"
#include "Platform.Base/Log.h"

namespace Pelmora::Integrations {
namespace {

constexpr auto BuildFile = "Monetization/commerce-test-build.v1", TestMarker = "Monetization/login-cloud-test.v1",
               TestBuildFile = "Monetization/managed-commerce.v1";

class ServiceConfigurationTests : public testing::Test {
protected:
    ServiceConfigurationTests() {
        Platform::SetLogSink([this](auto, auto, std::string_view message) { log.emplace_back(message); });
    }
    ~ServiceConfigurationTests() override { Platform::SetLogSink({}); }

    // Needs PELMORA_RESOURCES in the environment, since a path can't be made from a null pointer.
    // The names above lack the .json ending, which is added here.
    static std::optional<std::string> FindShipped(std::string_view path) {
        return Platform::Files::Read(
            std::filesystem::path(std::getenv("PELMORA_RESOURCES")) / (std::string(path) + ".json"));
    }
    // Returns the environment that the files select. If the files are refused, returns the logged reason.
    std::string Read() {
        // Forgets earlier messages, so that a reason returned below belongs to this call.
        log.clear();
        const auto project = ServiceConfiguration::Read([this](std::string_view path) {
            const auto file = files.find(path);
            return file == files.end() ? std::nullopt : std::optional(file->second);
        });
        if (project) return project->Environment;
        return log.empty() ? "" : log.front();
    }
    // The shipped file with one piece of text replaced.
    static std::string With(const std::string& piece, const std::string& other) {
        auto text = *FindShipped(BuildFile);
        const auto at = text.find(piece);
        // Names the missing piece, but doesn't stop the test; the replacement at npos then throws
        // std::out_of_range.
        EXPECT_NE(at, text.npos) << piece;
        return text.replace(at, piece.size(), other);
    }

    // The transparent std::less<> lets find take a string_view without building a string.
    std::map<std::string, std::string, std::less<>> files;
    std::vector<std::string> log;
};

TEST_F(ServiceConfigurationTests, TheGamesProjectIdAndEnvironmentNeverChange) {
    const auto project = ServiceConfiguration::Read(FindShipped);
    ASSERT_TRUE(project);
    EXPECT_EQ(project->Id, "7e1c9a52-3b64-4f0d-8a17-5d2e60c4b9f3");
    EXPECT_EQ(project->Environment, "local");
    ASSERT_TRUE(project->Ads);
    EXPECT_EQ(project->Ads->Rewarded, "rewarded");
    EXPECT_EQ(log, std::vector<std::string>{});
}

TEST_F(ServiceConfigurationTests, AnInvalidFileMeansNoServices) {
    EXPECT_EQ(Read(), "") << "a game without services is no failure";
    constexpr auto Sandbox = "managed-services-sandbox", Production = "managed-services-production";
    // An empty Environment means that the file is refused. Names of 64 characters pass and 65 do
    // not. Changing only the environment to production, or only the sandbox text to its production
    // form, is refused because the two must agree. Added keys and text after the closing brace are
    // refused as well.
    const struct {
        std::string File, Environment;
    } cases[] = {
        {With("\"local\"", "\"beta_2\""), "beta_2"},
        {With("\"local\"", "\"" + std::string(64, 'b') + "\""), std::string(64, 'b')},
        {With("\"local\"", "\"" + std::string(65, 'b') + "\""), ""},
        {With("\"local\"", "\"../beta\""), ""},
        {With("\"local\"", "\"beta\\n\""), ""},
        {With("\"local\"", "\"production\""), ""},
        {With(Sandbox, Production), ""},
        {With(Sandbox, "login-cloud-test"), ""},
        {With("7e1c", "7E1C"), ""},
        {With("1-local.", "local."), ""},
        {With("1-local.", std::string(60'000, '1') + "-local."), ""},
        {With("GooglePlay", "AppleAppStore"), ""},
        {With("pelmora.foodtrucks", "pelmora"), ""},
        {With("{", "{\"note\": 1,"), ""},
        {With("{", "{\"appId\": \"pelmora.foodtrucks\","), ""},
        {With("}", "} x"), ""},
        {With("}", ""), ""},
        {"", ""},
    };
    for (const auto& [file, environment] : cases) {
        files = {{BuildFile, file}};
        EXPECT_EQ(Read(), environment.empty() ? "Service configuration is unavailable; values withheld." : environment)
            << file;
    }
    // Production is accepted once both texts change together, which none of the rows above does.
    auto released = With("\"local\"", "\"production\"");
    released.replace(released.find(Sandbox), std::string_view(Sandbox).size(), Production);
    files = {{BuildFile, released}};
    EXPECT_EQ(Read(), "production");
}

TEST_F(ServiceConfigurationTests, AnInvalidFileForAdsMeansNoAds) {
    constexpr auto Ads = "Monetization/pause-mrec-runtime.v1";
    const auto shipped = *FindShipped(Ads);
    const auto hasAds = [](const std::string& file) {
        const auto project = ServiceConfiguration::Read(
            [&](std::string_view path) { return path == Ads ? std::optional(file) : FindShipped(path); });
        return project && project->Ads;
    };
    EXPECT_TRUE(hasAds(shipped));
    auto longest = shipped;
    // Lengthens the name by 60,000 characters right after its opening quote. Ads accept that,
    // unlike the build file with its 60,000 added digits above.
    EXPECT_TRUE(hasAds(longest.insert(longest.find("\"rewarded\"") + 1, 60'000, 'r')));
    // A quoted piece becomes a text of one space and the others become x, so the rounds cover
    // blank texts, wrong values and, for the brace, broken JSON.
    for (const std::string piece : {"{", "pelmora.foodtrucks", "android", "\"rewarded\"", "\"pause\"", "\"appKey\""}) {
        auto damaged = shipped;
        damaged.replace(damaged.find(piece), piece.size(), piece.starts_with('"') ? "\" \"" : "x");
        EXPECT_FALSE(hasAds(damaged)) << damaged;
    }
    // Files that cost the game its ads leave no message, unlike a refused build file.
    EXPECT_EQ(log, std::vector<std::string>{});
}

TEST_F(ServiceConfigurationTests, ATestBuildNeverUsesTheProductionEnvironment) {
    constexpr auto Failure = "Login/cloud test configuration is unavailable; values withheld.";
    const std::string marker = R"({"schemaVersion":1,"channel":"login-cloud-test","platform":"android"})";
    files = {{BuildFile, *FindShipped(BuildFile)}, {TestMarker, marker}};
    // The marker alone switches to the test build's own file. That file is absent here, so the
    // read fails although the regular build file is valid.
    EXPECT_EQ(Read(), Failure) << "and not the players' environment";
    files[TestBuildFile] = With("\"local\"", "\"beta\"");
    EXPECT_EQ(Read(), "beta");
    // A marker for another platform is a failure too; it doesn't lead back to the regular build
    // file.
    files[TestMarker] = R"({"schemaVersion":1,"channel":"login-cloud-test","platform":"ios"})";
    EXPECT_EQ(Read(), Failure);
    files[TestMarker] = marker;
    files[TestBuildFile] = With("\"local\"", "\"production\"");
    EXPECT_EQ(Read(), Failure);
}

}  // namespace
}  // namespace Pelmora::Integrations
