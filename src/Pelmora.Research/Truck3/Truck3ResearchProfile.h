#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "Pelmora.Research/Runs/ResearchDocument.h"
#include "Pelmora.Truck3.Application/Shop/Truck3ShopCatalog.h"
#include "Pelmora.Truck3.Domain/Gameplay/Truck3GameplayRules.h"

namespace Pelmora::Research {

// One run of the bundt-cake truck for a study.
class Truck3ResearchProfile {
public:
    static constexpr std::string_view Schema = "truck3-research-profile.v2";

    // Fails when the shop does not sell all of the items at this level yet.
    Truck3ResearchProfile(ResearchSubject subject, Truck3::Application::CakeRuntimeParameters parameters);

    const Truck3::Application::CakeRuntimeParameters& Parameters() const { return parameters; }
    const ResearchSubject& Subject() const { return subject; }
    const std::string& Fingerprint() const { return fingerprint; }
    std::unique_ptr<Core::Domain::TruckRun> CreateRun(std::string sessionId) const;

    std::string ExportJson() const;
    // What is no such document fails with an InvalidDataException, and so does what was changed by hand, unless that is
    // said.
    static Truck3ResearchProfile ImportJson(std::string_view json, bool wasEdited = false);

private:
    ResearchSubject subject;
    Truck3::Application::CakeRuntimeParameters parameters;
    Truck3::Domain::CakeLoadout loadout;
    std::string fingerprint;
};

}  // namespace Pelmora::Research
