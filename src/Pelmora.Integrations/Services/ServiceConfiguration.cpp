#include "Pelmora.Integrations/Services/ServiceConfiguration.h"

#include <algorithm>
#include <regex>
#include <span>

#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"
#include "Platform.Base/Log.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Integrations {

using Core::Application::CanonicalJson;
using Core::Application::JsonValue;

namespace {

// A text in a file, and the regular expression that it must match. Without a Form, any text that is not blank is valid.
struct Field {
    std::string_view Name;
    const char* Form = nullptr;
};
constexpr std::size_t LongestForm = 256;  // std::regex needs too much memory for a very long text

// Accounts and cloud saves belong to this project, so its id must never change.
constexpr Field Project[] = {
    {"cloudServiceProjectId", "7e1c9a52-3b64-4f0d-8a17-5d2e60c4b9f3"},
    {"cloudEnvironmentName", "[a-z0-9][a-z0-9_-]{0,63}"},
    {"googleWebClientId", "[0-9]+-[a-z0-9_-]+\\.apps\\.googleusercontent\\.com"},
    {"playGamesAppId", "[0-9]{1,20}"},
};
constexpr Field Build[] = {
    {"channel", "managed-services-(sandbox|production)"},
    {"store", "GooglePlay"},
    {"appId", "pelmora\\.foodtrucks"},
};
constexpr Field TestBuild[] = {
    {"channel", "login-cloud-test"},
    {"platform", "android"},
};
constexpr Field Ads[] = {
    {"channel", "pause-mrec"},
    {"platform", "android"},
    {"appId", "pelmora\\.foodtrucks"},
    {"appKey"},
    {"rewardedAdUnitId"},
    {"interstitialAdUnitId"},
    {"pauseMrecBannerAdUnitId"},
};

bool IsValid(const JsonValue& file, std::span<const Field> fields) {
    return file.ReadInteger("schemaVersion") == 1 && std::ranges::all_of(fields, [&](const Field& field) {
        const auto text = file.ReadText(field.Name);
        if (!text || !field.Form) return text && !Platform::IsBlank(*text);
        return text->size() <= LongestForm && std::regex_match(text->begin(), text->end(), std::regex(field.Form));
    });
}

// None if the file does not exist, JSON null if it cannot be read.
std::optional<JsonValue> Open(const ServiceConfiguration::FindText& find, const std::string& name) {
    try {
        const auto text = find("Monetization/" + name);
        return text ? std::optional(CanonicalJson::Parse(*text)) : std::nullopt;
    } catch (const Platform::Exception&) {
        return JsonValue();
    }
}

bool IsProduction(const JsonValue& file) {
    return file.ReadText("cloudEnvironmentName") == "production";
}

// Whether the files of a test build are valid. It must not use the production environment, which has players' data.
bool IsValidTestBuild(const JsonValue& test, const std::optional<JsonValue>& project) {
    return IsValid(test, TestBuild) && project && IsValid(*project, Project) && !IsProduction(*project);
}

// Whether the file of a build is valid, unless it is a test build. Only the production channel may use the production
// environment.
bool IsValidBuild(const JsonValue& file) {
    return file.Members().size() == 1 + std::size(Project) + std::size(Build) && IsValid(file, Project) &&
        IsValid(file, Build) && IsProduction(file) == (file.ReadText("channel") == "managed-services-production");
}

// The ids of the build's ads. None if the file is missing or belongs to another game.
std::optional<Platform::AdUnits> ReadAds(const ServiceConfiguration::FindText& find) {
    const auto file = Open(find, "pause-mrec-runtime.v1");
    if (!file || !IsValid(*file, Ads)) return std::nullopt;
    const auto text = [&](std::string_view name) { return std::string(*file->ReadText(name)); };
    return Platform::AdUnits{
        text("appKey"), text("rewardedAdUnitId"), text("interstitialAdUnitId"), text("pauseMrecBannerAdUnitId")};
}

}  // namespace

std::optional<Platform::ServiceProject> ServiceConfiguration::Read(const FindText& find) {
    const auto test = Open(find, "login-cloud-test.v1");  // only test builds have this file
    // Despite its name, commerce-test-build.v1 is not for test builds.
    const auto file = Open(find, test ? "managed-commerce.v1" : "commerce-test-build.v1");
    if (!test && !file) return std::nullopt;
    const bool isValid = test ? IsValidTestBuild(*test, file) : IsValidBuild(*file);
    if (!isValid) {
        Platform::Log(Platform::LogLevel::Error, "online services",
            std::string(test ? "Login/cloud test" : "Service") + " configuration is unavailable; values withheld.");
        return std::nullopt;
    }
    return Platform::ServiceProject{std::string(*file->ReadText("cloudServiceProjectId")),
        std::string(*file->ReadText("cloudEnvironmentName")), ReadAds(find)};
}

}  // namespace Pelmora::Integrations
