#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "Pelmora.Research/Runs/ResearchDocument.h"
#include "Pelmora.Truck3.Application/Shop/Truck3ShopCatalog.h"
#include "Pelmora.Truck3.Domain/Gameplay/Truck3GameplayRules.h"

namespace Pelmora::Research {

// A run of the bundt-cake truck with all its figures, which can be written to a balance file and read back.
class Truck3ResearchProfile {
public:
    static constexpr std::string_view Schema = "truck3-research-profile.v2";

    // Throws an ArgumentException if `subject` owns an item that the shop does not sell yet at the subject's level.
    Truck3ResearchProfile(ResearchSubject subject, Truck3::Application::CakeRuntimeParameters parameters);

    const Truck3::Application::CakeRuntimeParameters& Parameters() const { return parameters; }
    const ResearchSubject& Subject() const { return subject; }
    const std::string& Fingerprint() const { return fingerprint; }
    std::unique_ptr<Core::Domain::TruckRun> CreateRun(std::string sessionId) const;

    std::string ExportJson() const;
    // Throws an InvalidDataException if the text is not a balance file of this truck, or if its figures were changed by
    // hand. `wasEdited` allows such changes.
    static Truck3ResearchProfile ImportJson(std::string_view json, bool wasEdited = false);

private:
    ResearchSubject subject;
    Truck3::Application::CakeRuntimeParameters parameters;
    Truck3::Domain::CakeLoadout loadout;
    std::string fingerprint;
};

}  // namespace Pelmora::Research
