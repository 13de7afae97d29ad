/*
 * Writes a research profile as JSON and plays a random run from such a text. Write chooses the
 * truck by its id, while the public Play has no id and goes by the schema name in the text. Both
 * trucks share the template below, which takes the seed for the random presses from the profile
 * itself, so the JSON is all that Play needs.
 */
#include "Pelmora.Research/Studies.h"

#include "Pelmora.Core.Domain/Random/DeterministicRandomStreamFactory.h"
#include "Pelmora.Research/Runs/Purchases.h"
#include "Pelmora.Research/Truck2/Truck2Research.h"
#include "Pelmora.Research/Truck2/Truck2ResearchProfile.h"
#include "Pelmora.Research/Truck3/Truck3Research.h"
#include "Pelmora.Research/Truck3/Truck3ResearchProfile.h"

namespace Pelmora::Research::Studies {

namespace {

template <class Profile>
PlayedRun Play(const ITruckResearch& truck, const Profile& profile) {
    // A negative seed is allowed and wraps around: -1 becomes the largest 64-bit number.
    Core::Domain::SplitMix64RandomSource random(static_cast<std::uint64_t>(profile.Subject().Seed));
    return RandomPlay::Play(truck, [&] { return profile.CreateRun("study-" + profile.Fingerprint()); }, random);
}

}  // namespace

std::string Write(std::string_view truckId, std::int32_t level, std::int64_t seed) {
    // The catalogs of the two trucks have different types, hence the generic parameter.
    const auto subject = [&](const auto& catalog) {
        return ResearchSubject(level, seed, PurchasesAt(*catalog, level));
    };
    if (truckId == "truck2")
        return Truck2ResearchProfile(subject(Truck2::Application::Truck2ShopCatalog::CreateV1()),
            Truck2::Application::BurgerRuntimeParameters::CurrentGameplayDefaults())
            .ExportJson();
    if (truckId == "truck3")
        return Truck3ResearchProfile(subject(Truck3::Application::Truck3ShopCatalog::CreateV1()),
            Truck3::Application::CakeRuntimeParameters::DevelopmentDefaults())
            .ExportJson();
    // Only the two ids above are known; anything else ends here, even an id that differs only in
    // case.
    throw Platform::ArgumentException("This truck has no research profiles.");
}

PlayedRun Play(std::string_view json) {
    // This searches the raw text before it is parsed, so the name counts wherever it stands. Any
    // text without it goes to the import for truck 2, including one that is no profile at all.
    if (json.find(Truck3ResearchProfile::Schema) != std::string_view::npos)
        return Play(Truck3Research(), Truck3ResearchProfile::ImportJson(json));
    return Play(Truck2Research(), Truck2ResearchProfile::ImportJson(json));
}

}  // namespace Pelmora::Research::Studies
