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

// A text in a file, and the form that it must have; without one it may be any that is not blank.
struct Field {
    std::string_view Name;
    const char* Form = nullptr;
};
constexpr std::size_t LongestForm = 256;  // a very long text would be too much for the search

// Accounts and saves are bound to the project, so it never changes.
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

bool IsInForm(const JsonValue& file, std::span<const Field> fields) {
    return file.ReadInteger("schemaVersion") == 1 && std::ranges::all_of(fields, [&](const Field& field) {
        const auto text = file.ReadText(field.Name);
        if (!text || !field.Form) return text && !Platform::IsBlank(*text);
        return text->size() <= LongestForm && std::regex_match(text->begin(), text->end(), std::regex(field.Form));
    });
}

// None when there is no such file, and null when nobody can read it.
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

// Players of the released game must never meet those who try things out.
bool IsManaged(const JsonValue& file) {
    return file.Members().size() == 1 + std::size(Project) + std::size(Build) && IsInForm(file, Project) &&
        IsInForm(file, Build) && IsProduction(file) == (file.ReadText("channel") == "managed-services-production");
}

// A build may have no ads, or those of another one.
std::optional<Platform::AdUnits> ReadAds(const ServiceConfiguration::FindText& find) {
    const auto file = Open(find, "pause-mrec-runtime.v1");
    if (!file || !IsInForm(*file, Ads)) return std::nullopt;
    const auto text = [&](std::string_view name) { return std::string(*file->ReadText(name)); };
    return Platform::AdUnits{
        text("appKey"), text("rewardedAdUnitId"), text("interstitialAdUnitId"), text("pauseMrecBannerAdUnitId")};
}

}  // namespace

std::optional<Platform::ServiceProject> ServiceConfiguration::Read(const FindText& find) {
    const auto test = Open(find, "login-cloud-test.v1");
    const auto file = Open(find, test ? "managed-commerce.v1" : "commerce-test-build.v1");
    if (!test && !file) return std::nullopt;
    const bool isInOrder = test ? IsInForm(*test, TestBuild) && file && IsInForm(*file, Project) && !IsProduction(*file)
                                : IsManaged(*file);
    if (!isInOrder) {
        Platform::Log(Platform::LogLevel::Error, "online services",
            std::string(test ? "Login/cloud test" : "Service") + " configuration is unavailable; values withheld.");
        return std::nullopt;
    }
    return Platform::ServiceProject{std::string(*file->ReadText("cloudServiceProjectId")),
        std::string(*file->ReadText("cloudEnvironmentName")), ReadAds(find)};
}

}  // namespace Pelmora::Integrations
