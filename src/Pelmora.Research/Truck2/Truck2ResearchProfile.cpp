/*
 * Turns a subject and a set of figures into a burger run setup, writes that setup as JSON and
 * reads it back. The constructor derives the shop, the loadout and a SHA-256 fingerprint from its
 * two inputs; CreateRun and ExportJson work from these stored results. ImportJson first settles
 * which generation a document belongs to and whether its shop matches, then builds the profile
 * through the same constructor. This gives it a freshly computed fingerprint to hold against the
 * stored one.
 */
#include "Pelmora.Research/Truck2/Truck2ResearchProfile.h"

#include "Pelmora.Core.Application/Serialization/StoredFields.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Research {

using namespace Truck2::Application;
using namespace Truck2::Domain;
using Core::Application::JsonValue;
using Core::Domain::ConservedTripletArrivalSequence;

namespace {

// The chosen shop also supplies the two hashes that go into the fingerprint and the exported file.
// If entry 0 stopped being the first shop, existing files with the legacy economy would no longer
// match.
std::shared_ptr<const Truck2ShopCatalog> CatalogOf(const BurgerRuntimeParameters& parameters) {
    return parameters.LegacyEconomy ? Truck2ShopCatalog::Tables()[0] : Truck2ShopCatalog::Newest();
}

constexpr std::string_view Waves = ConservedTripletArrivalSequence::PolicyVersion;
constexpr std::string_view RandomWaves = ConservedTripletArrivalSequence::RandomSizedPolicyVersion;

// Files of the first generation have no "arrivalPolicy": customers came at fixed intervals, not in waves.
BurgerArrivalMode ReadArrivalMode(const JsonValue& root, bool isFirstGeneration) {
    const auto policy = root.ReadText("arrivalPolicy");
    // In the first generation the key itself must be absent, so a policy of any kind is refused
    // there. In later generations a missing policy equals neither name and fails as well.
    Platform::RequireData(isFirstGeneration ? !root.Find("arrivalPolicy") : policy == Waves || policy == RandomWaves,
        "Burger research source/schema does not match this catalog.");
    if (isFirstGeneration) return BurgerArrivalMode::LegacyFixed;
    return policy == Waves ? BurgerArrivalMode::ConservedTriplet : BurgerArrivalMode::RandomSizedWave;
}

}  // namespace

// The arguments are moved away at once, so the later initializers read the members instead.
// Members are set up in the order of their declaration: subject and parameters must stay before
// catalog, and catalog before loadout and fingerprint.
Truck2ResearchProfile::Truck2ResearchProfile(ResearchSubject who, BurgerRuntimeParameters figures)
    : subject(std::move(who)), parameters(std::move(figures)), catalog(CatalogOf(parameters)),
      loadout(catalog->Resolve(subject.PurchasedItemIds, parameters, BurgerRunPurpose::IsolatedResearch)),
      fingerprint(Platform::Sha256Hex(
          subject.Canonical(Schema(), catalog->Fingerprint(), catalog->SourceSha256(), parameters.Canonical()))) {}

// The profile stays unchanged, so it can start several runs with equal seed and loadout that
// differ in their session id.
std::unique_ptr<Core::Domain::TruckRun> Truck2ResearchProfile::CreateRun(std::string sessionId) const {
    return std::make_unique<BurgerRun>(
        Core::Domain::RunSessionId(std::move(sessionId)), static_cast<std::uint64_t>(subject.Seed), loadout);
}

std::string Truck2ResearchProfile::ExportJson() const {
    auto text = ResearchDocument::Write({
        {"schema", Schema()},
        {"catalogFingerprint", catalog->Fingerprint()},
        {"sourceCsvSha256", catalog->SourceSha256()},
        {"fingerprint", fingerprint},
        {"arrivalPolicy", parameters.ArrivalMode == BurgerArrivalMode::RandomSizedWave ? RandomWaves : Waves},
        {"level", subject.Level},
        {"baseOrderScoreUnits", parameters.BaseOrderScoreUnits},
        {"timeoutDebtUnits", parameters.TimeoutDebtUnits},
        {"seed", subject.Seed},
        {"baseArrivalMilliseconds", parameters.BaseArrivalMilliseconds},
        {"basePatienceMilliseconds", parameters.BasePatienceMilliseconds},
        {"saleContributions", ResearchDocument::List(parameters.SalePrices.Contributions())},
        {"purchasedItemIds", ResearchDocument::List(subject.PurchasedItemIds)},
    });
    if (parameters.ArrivalMode == BurgerArrivalMode::LegacyFixed) {  // these old files have no "arrivalPolicy"
        // The search relies on Write putting each field on its own line, indented by two spaces.
        // The newline goes too: with the key's line starting at 40 and its newline at 75, 75 + 1 -
        // 40 = 36 characters are erased.
        const auto line = text.find("  \"arrivalPolicy\"");
        text.erase(line, text.find('\n', line) + 1 - line);
    }
    return text;
}

Truck2ResearchProfile Truck2ResearchProfile::ImportJson(std::string_view json, bool wasEdited) {
    static constexpr std::string_view Names[] = {"schema", "catalogFingerprint", "sourceCsvSha256", "fingerprint",
        "arrivalPolicy", "level", "baseOrderScoreUnits", "timeoutDebtUnits", "seed", "baseArrivalMilliseconds",
        "basePatienceMilliseconds", "saleContributions", "purchasedItemIds"};
    constexpr const char* Foreign = "Burger research source/schema does not match this catalog.";
    constexpr const char* Wrong = "Invalid Burger research parameters or ownership.";
    const auto root = ResearchDocument::Parse(json, "Invalid Burger research document.");
    ResearchDocument::RequireNames(root, Names, "Unknown or noncanonical Burger research field.");
    const auto schema = root.ReadText("schema").value_or("");
    Platform::RequireData(schema.starts_with(SchemaPrefix), Foreign);
    // The rest must match in full: "truck2-research-profile.v3" leaves "v3", while an ending of
    // "v30" is refused.
    const auto generation = schema.substr(SchemaPrefix.size());
    Platform::RequireData(generation == "v1" || generation == "v2" || generation == "v3", Foreign);
    const auto arrivalMode = ReadArrivalMode(root, generation == "v1");
    // The generations differ in two ways: v1 has fixed arrivals and the legacy economy, v2 has
    // waves and the legacy economy, v3 has waves and the current one.
    const bool hasLegacyEconomy = generation != "v3";
    // Any file of this economy that this version of the game would write: all of them name the same shop.
    const Truck2ResearchProfile current({1, 1, {}},
        hasLegacyEconomy ? BurgerRuntimeParameters::LegacyDevelopmentDefaults()
                         : BurgerRuntimeParameters::CurrentGameplayDefaults());
    // Level 1, seed 1 and the empty item list of `current` don't matter here, because both hashes
    // come from the shop, which depends on the economy alone.
    ResearchDocument::RequireCurrent(root, current.ExportJson(), {"catalogFingerprint", "sourceCsvSha256"}, Foreign);

    // The profile has no default constructor, so an optional holds its place until the lambda
    // below fills it.
    std::optional<Truck2ResearchProfile> profile;
    ResearchDocument::Guard(Wrong, [&] {
        const Core::Application::StoredFields fields(root, "Research profile");
        profile.emplace(ResearchDocument::ReadSubject(root),
            BurgerRuntimeParameters(fields.Integer("baseArrivalMilliseconds"),
                fields.Integer("basePatienceMilliseconds"), fields.Int32("baseOrderScoreUnits"),
                fields.Int32("timeoutDebtUnits"),
                BurgerSalePrices(
                    ResearchDocument::ReadNumbers(root, "saleContributions", "Burger prices require whole numbers.")),
                arrivalMode, hasLegacyEconomy));
    });
    // The constructor has just hashed the values that were read. If somebody changes the seed from
    // 5 to 6 and leaves the old fingerprint, the two differ and the file is refused, unless
    // `wasEdited` is set; the profile then carries the new fingerprint, not the one in the file.
    Platform::RequireData(wasEdited || root.ReadText("fingerprint") == profile->fingerprint,
        "Burger research fingerprint does not match its contents.");
    return *std::move(profile);
}

}  // namespace Pelmora::Research
