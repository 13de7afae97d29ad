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
    bool IsSave = true;  // false if there is no save and `Progress` is that of a new player
};

struct CloudQuestion {
    CloudSaveCard Local, Cloud;
    std::vector<std::string> TruckIds;
    bool IsLocalUnclaimed = false;  // local progress was made without an account
    // Set if a new player has signed in on a device with another player's progress: Owner is the other player's name,
    // Newcomer the new player's.
    std::string Owner = {}, Newcomer = {};
    bool IsCloudDamaged = false;  // the cloud save cannot be read, so its side is empty
};

// Asks the player which of two saves to keep. Shows both side by side, then asks for a confirmation that lists what
// will be lost. A new player on a device with another player's progress chooses in the same way whether to copy that
// progress or to begin without it.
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
