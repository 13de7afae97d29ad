#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "Pelmora.Research/Runs/ResearchDocument.h"
#include "Pelmora.Truck2.Application/Shop/Truck2ShopCatalog.h"
#include "Pelmora.Truck2.Domain/Gameplay/Truck2GameplayRules.h"

namespace Pelmora::Research {

// A run of the burger truck with all its figures, which can be written to a balance file and read back.
class Truck2ResearchProfile {
public:
    static constexpr std::string_view SchemaPrefix = "truck2-research-profile.";

    // With parameters.LegacyEconomy, the player's items come from the first version of the shop, not from today's.
    Truck2ResearchProfile(ResearchSubject subject, Truck2::Application::BurgerRuntimeParameters parameters);

    const Truck2::Application::BurgerRuntimeParameters& Parameters() const { return parameters; }
    const std::shared_ptr<const Truck2::Application::Truck2ShopCatalog>& Catalog() const { return catalog; }
    const Truck2::Domain::BurgerLoadout& EffectiveLoadout() const { return loadout; }
    const ResearchSubject& Subject() const { return subject; }
    const std::string& Fingerprint() const { return fingerprint; }
    std::unique_ptr<Core::Domain::TruckRun> CreateRun(std::string sessionId) const;

    std::string ExportJson() const;
    // Throws an InvalidDataException if the text is not a balance file of this truck, or if its figures were changed by
    // hand. `wasEdited` allows such changes.
    static Truck2ResearchProfile ImportJson(std::string_view json, bool wasEdited = false);

private:
    std::string Schema() const { return std::string(SchemaPrefix) + parameters.Generation(); }

    ResearchSubject subject;
    Truck2::Application::BurgerRuntimeParameters parameters;
    std::shared_ptr<const Truck2::Application::Truck2ShopCatalog> catalog;
    Truck2::Domain::BurgerLoadout loadout;
    std::string fingerprint;
};

}  // namespace Pelmora::Research
