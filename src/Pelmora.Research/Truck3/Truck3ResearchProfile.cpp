/*
 * Builds a cake run setup from a subject and a set of figures, writes it as JSON and reads it
 * back. Shop data comes from the newest catalog throughout, and a single schema is accepted.
 * ImportJson checks the form of the document, then its shop and policies, and builds the profile
 * last, through the same constructor that ordinary callers use. The items are thus checked against
 * the level in both cases, and the fingerprint is computed anew.
 */
#include "Pelmora.Research/Truck3/Truck3ResearchProfile.h"

#include "Pelmora.Core.Application/Serialization/StoredFields.h"
#include "Platform.Base/Sha256.h"

namespace Pelmora::Research {

using namespace Truck3::Application;
using namespace Truck3::Domain;

// `who` and `figures` are moved away first, so the loadout and the fingerprint are made from the
// members. For this, subject and parameters must be declared before those two in the class.
Truck3ResearchProfile::Truck3ResearchProfile(ResearchSubject who, CakeRuntimeParameters figures)
    : subject(std::move(who)), parameters(std::move(figures)),
      loadout(
          Truck3ShopCatalog::Newest()->Resolve(subject.PurchasedItemIds, parameters, CakeRunPurpose::IsolatedResearch)),
      fingerprint(Platform::Sha256Hex(subject.Canonical(Schema, Truck3ShopCatalog::Newest()->Fingerprint(),
          Truck3ShopCatalog::Newest()->SourceSha256(), parameters.Canonical()))) {
    // An item that becomes available at level 3 is refused for a subject of level 2 and accepted
    // from level 3 on. As the constructor throws, no profile with such an item comes into being.
    for (const auto& itemId : subject.PurchasedItemIds)
        if (Truck3ShopCatalog::Newest()->Require(itemId).AvailableAtLevel > subject.Level)
            throw Platform::ArgumentException(
                "Purchased items are unavailable at this research level.", "purchasedItemIds");
}

// Seed and loadout are the same for each run of this profile; the session id is the caller's
// choice.
std::unique_ptr<Core::Domain::TruckRun> Truck3ResearchProfile::CreateRun(std::string sessionId) const {
    return std::make_unique<CakeRun>(
        Core::Domain::RunSessionId(std::move(sessionId)), static_cast<std::uint64_t>(subject.Seed), loadout);
}

// The policy names and the price unit are not among the values handed to the fingerprint. They are
// written as separate fields, which ImportJson compares one by one. A new field also has to be
// added to the names there, or the exported file can't be read back.
std::string Truck3ResearchProfile::ExportJson() const {
    return ResearchDocument::Write({
        {"schema", Schema},
        {"catalogFingerprint", Truck3ShopCatalog::Newest()->Fingerprint()},
        {"sourceCsvSha256", Truck3ShopCatalog::Newest()->SourceSha256()},
        {"arrivalPolicy", Core::Domain::ConservedTripletArrivalSequence::RandomSizedPolicyVersion},
        {"drinkAddonPolicy", CakePolicies::DrinkAddons},
        {"cupUpgradePolicy", CakePolicies::CupUpgrade},
        {"salePriceUnit", CakeSalePrices::UnitVersion},
        {"roundingPolicy", CakePolicies::Rounding},
        {"fingerprint", fingerprint},
        {"level", subject.Level},
        {"baseOrderScoreUnits", parameters.BaseOrderScoreUnits},
        {"timeoutDebtUnits", parameters.TimeoutDebtUnits},
        {"seed", subject.Seed},
        {"baseArrivalMilliseconds", parameters.BaseArrivalMilliseconds},
        {"basePatienceMilliseconds", parameters.BasePatienceMilliseconds},
        {"saleContributionHalfUnits", ResearchDocument::List(parameters.SalePrices.ContributionHalfUnits())},
        {"purchasedItemIds", ResearchDocument::List(subject.PurchasedItemIds)},
    });
}

Truck3ResearchProfile Truck3ResearchProfile::ImportJson(std::string_view json, bool wasEdited) {
    static constexpr std::string_view Names[] = {"schema", "catalogFingerprint", "sourceCsvSha256", "arrivalPolicy",
        "drinkAddonPolicy", "cupUpgradePolicy", "salePriceUnit", "roundingPolicy", "fingerprint", "level",
        "baseOrderScoreUnits", "timeoutDebtUnits", "seed", "baseArrivalMilliseconds", "basePatienceMilliseconds",
        "saleContributionHalfUnits", "purchasedItemIds"};
    constexpr const char* WrongPrices = "Bundt Cake prices require fourteen integer half-coin units.";
    const auto root = ResearchDocument::Parse(json, "Invalid Bundt Cake research JSON.");
    // Comes before the check of the names, so that a file with another schema gets this
    // explanation and not a complaint about its fields.
    Platform::RequireData(root.ReadText("schema") == Schema,
        "Bundt Cake research input requires schema v2. Older profiles cannot be silently replayed with confirmed cup "
        "and "
        "half-coin rules.");
    constexpr const char* WrongFields = "Missing, unknown or noncanonical Bundt Cake research field.";
    ResearchDocument::RequireNames(root, Names, WrongFields);
    // RequireNames deals with names that don't belong; the count makes sure that none is missing.
    // A document with 16 of the 17 fields stops here.
    Platform::RequireData(root.Members().size() == std::size(Names), WrongFields);
    // The prices are read ahead of the other figures, so that a wrong entry or a wrong number of
    // them is reported with a message of its own.
    auto prices = ResearchDocument::ReadNumbers(root, "saleContributionHalfUnits", WrongPrices);
    Platform::RequireData(prices.size() == CakeSalePrices::ContributionCount, WrongPrices);
    // Any file that this version of the game would write: all of them name the same shop and rules.
    const Truck3ResearchProfile current({1, 1, {}}, CakeRuntimeParameters::DevelopmentDefaults());
    // The subject and figures of `current` play no part in this: the compared fields come from the
    // newest shop and from constants.
    ResearchDocument::RequireCurrent(root, current.ExportJson(),
        {"catalogFingerprint", "sourceCsvSha256", "arrivalPolicy", "drinkAddonPolicy", "cupUpgradePolicy",
            "salePriceUnit", "roundingPolicy"},
        "Bundt Cake research source or policy does not match.");

    std::optional<Truck3ResearchProfile> profile;
    ResearchDocument::Guard("Invalid Bundt Cake research values or ownership.", [&] {
        const Core::Application::StoredFields fields(root, "Research profile");
        // The prices are moved out of the enclosing function, so this lambda can do its work just
        // once.
        profile.emplace(ResearchDocument::ReadSubject(root),
            CakeRuntimeParameters(fields.Integer("baseArrivalMilliseconds"), fields.Integer("basePatienceMilliseconds"),
                fields.Int32("baseOrderScoreUnits"), fields.Int32("timeoutDebtUnits"),
                CakeSalePrices(std::move(prices))));
    });
    // The stored fingerprint must equal the one computed from the values just read. A price
    // changed by hand makes them differ; with `wasEdited` the profile is accepted and carries the
    // new fingerprint.
    Platform::RequireData(wasEdited || root.ReadText("fingerprint") == profile->fingerprint,
        "Bundt Cake research fingerprint does not match its contents.");
    return *std::move(profile);
}

}  // namespace Pelmora::Research
