#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Core.Application/Cloud/CloudConflictWorkflow.h"
#include "Pelmora.Core.Application/Cloud/CloudProgressSummary.h"
#include "Pelmora.Presentation/Canvas/Popup.h"

namespace Pelmora::Presentation {

enum class CloudConflictAction { None, ChooseLocal, ChooseCloud, Back, Confirm };

// The content of one of the two saves between which the player chooses.
struct CloudSaveCard {
    Core::Application::CloudProgressSummary Progress;
    std::optional<Core::Application::UtcTime> SavedAt;
    std::vector<std::string> ItemPictures = {};  // pictures of the items that only this save has
    bool IsSave = true;  // false if this is only the state in which a new player begins
};

struct CloudQuestion {
    CloudSaveCard Local, Cloud;
    std::vector<std::string> TruckIds;
    bool IsLocalUnclaimed = false;  // local progress was made without an account
    // Only if a new player has signed in on a device with another player's progress: the names of the other player
    // (Owner) and of the new one (Newcomer).
    std::string Owner = {}, Newcomer = {};
    bool IsCloudDamaged = false;  // the cloud save cannot be read, so its side is empty
};

// Asks the player which of two saves to keep. Shows both side by side, then asks for a confirmation that lists what
// will be lost. The confirm button lies away from the first answer, so that repeated taps cannot replace a save. A new
// player on this device is asked in the same way how to begin.
class CloudConflictView {
public:
    using Step = Core::Application::CloudConflictWorkflow::Step;

    CloudConflictAction Draw(
        const Canvas& page, Step step, Core::Application::CloudConflictChoice selection, const CloudQuestion& question);

    // Draws a message that does not disappear by itself, with a button beside it. Returns true when the player presses
    // the button.
    static bool DrawStatus(const Canvas& screen, std::string_view textKey, std::string_view actionKey);

private:
    CloudConflictAction DrawChoice(const Canvas& page, const CloudQuestion& question) const;
    CloudConflictAction DrawConfirmation(
        const Canvas& page, Core::Application::CloudConflictChoice selection, const CloudQuestion& question) const;

    PopupOpeningAnimation opening;
};

}  // namespace Pelmora::Presentation
