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
    std::vector<std::string> ItemPictures = {};  // of what was bought in this one only
    bool IsSave = true;  // and not only what somebody new begins with
};

struct CloudQuestion {
    CloudSaveCard Local, Cloud;
    std::vector<std::string> TruckIds;
    bool IsLocalUnclaimed = false;  // what is on this device was there before the account came
    // Names: whose progress is on this device, when somebody new has signed in, and who that is.
    std::string Owner = {}, Newcomer = {};
    bool IsCloudDamaged = false;  // so its side is empty
};

// The question which of two saves to keep: both side by side, then once more what that means for the other one. A second
// tap on the same place never answers it. Somebody new is asked in the same way how to begin.
class CloudConflictView {
public:
    using Step = Core::Application::CloudConflictWorkflow::Step;

    CloudConflictAction Draw(
        const Canvas& page, Step step, Core::Application::CloudConflictChoice selection, const CloudQuestion& question);

    // A message that stays, with a button beside it. True when that was pressed.
    static bool DrawStatus(const Canvas& screen, std::string_view textKey, std::string_view actionKey);

private:
    CloudConflictAction DrawChoice(const Canvas& page, const CloudQuestion& question) const;
    CloudConflictAction DrawConfirmation(
        const Canvas& page, Core::Application::CloudConflictChoice selection, const CloudQuestion& question) const;

    PopupOpeningAnimation opening;
};

}  // namespace Pelmora::Presentation
