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

// A text that a file must contain. `Form` is a regular expression for it; null allows any text that is not blank.
struct Field {
    std::string_view Name;
    const char* Form = nullptr;
};
constexpr std::size_t LongestValue = 256;  // longer texts are invalid: std::regex could overflow the stack

// Never change cloudServiceProjectId. Saves contain this id: with a new one, all players would have to sign in again.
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
        return text->size() <= LongestValue && std::regex_match(text->begin(), text->end(), std::regex(field.Form));
    });
}

// Reads a file. Returns none if it does not exist, JSON null if it cannot be read.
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

// Whether both configuration files of a test build are valid. Test builds must not use the production environment,
// because it contains the players' accounts.
bool IsValidTestBuild(const JsonValue& marker, const std::optional<JsonValue>& project) {
    return IsValid(marker, TestBuild) && project && IsValid(*project, Project) && !IsProduction(*project);
}

// Whether the configuration file of a sandbox or production build is valid. Only production builds use the production
// environment.
bool IsValidBuild(const JsonValue& file) {
    return file.Members().size() == 1 + std::size(Project) + std::size(Build) && IsValid(file, Project) &&
        IsValid(file, Build) && IsProduction(file) == (file.ReadText("channel") == "managed-services-production");
}

// Returns the ids of the build's ads. None if the file is missing or invalid.
std::optional<Platform::AdUnits> ReadAds(const ServiceConfiguration::FindText& find) {
    const auto file = Open(find, "pause-mrec-runtime.v1");
    if (!file || !IsValid(*file, Ads)) return std::nullopt;
    const auto text = [&](std::string_view name) { return std::string(*file->ReadText(name)); };
    return Platform::AdUnits{
        text("appKey"), text("rewardedAdUnitId"), text("interstitialAdUnitId"), text("pauseMrecBannerAdUnitId")};
}

}  // namespace

std::optional<Platform::ServiceProject> ServiceConfiguration::Read(const FindText& find) {
    const auto testMarker = Open(find, "login-cloud-test.v1");  // only test builds have this file
    const bool isTestBuild = testMarker.has_value();
    // The names mislead: test builds read managed-commerce.v1, all others commerce-test-build.v1.
    const auto file = Open(find, isTestBuild ? "managed-commerce.v1" : "commerce-test-build.v1");
    if (!isTestBuild && !file) return std::nullopt;
    const bool isValid = isTestBuild ? IsValidTestBuild(*testMarker, file) : IsValidBuild(*file);
    if (!isValid) {
        Platform::Log(Platform::LogLevel::Error, "online services",
            std::string(isTestBuild ? "Login/cloud test" : "Service") +
                " configuration is unavailable; values withheld.");
        return std::nullopt;
    }
    return Platform::ServiceProject{std::string(*file->ReadText("cloudServiceProjectId")),
        std::string(*file->ReadText("cloudEnvironmentName")), ReadAds(find)};
}

}  // namespace Pelmora::Integrations
