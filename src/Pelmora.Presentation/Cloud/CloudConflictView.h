#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Core.Application/Cloud/CloudConflictWorkflow.h"
#include "Pelmora.Core.Application/Cloud/CloudProgressSummary.h"
#include "Pelmora.Presentation/Canvas/Popup.h"

namespace Pelmora::Presentation {

enum class CloudConflictAction { None, ChooseLocal, ChooseCloud, Back, Confirm };

// What one of the two saves holds.
struct CloudSaveCard {
    Core::Application::CloudProgressSummary Progress;
    std::optional<Core::Application::UtcTime> SavedAt;

    // As the player reads it, with the trucks in this order.
    std::string Describe(const std::vector<std::string>& truckIds) const;
};

// The question which of two saves to keep: both side by side, then once more which one would be lost. A second tap on the
// same place never answers it.
class CloudConflictView {
public:
    using Step = Core::Application::CloudConflictWorkflow::Step;

    CloudConflictAction Draw(const Canvas& page, Step step, Core::Application::CloudConflictChoice selection,
        const std::string& local, const std::string& cloud);

    // A message that stays, with a button beside it. True when that was pressed.
    static bool DrawStatus(const Canvas& screen, std::string_view textKey, std::string_view actionKey);

private:
    CloudConflictAction DrawChoice(const Canvas& page, const std::string& local, const std::string& cloud) const;
    CloudConflictAction DrawConfirmation(
        const Canvas& page, Core::Application::CloudConflictChoice selection, bool enabled) const;

    PopupOpeningAnimation opening;
};

}  // namespace Pelmora::Presentation
