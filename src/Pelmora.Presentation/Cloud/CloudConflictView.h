#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Pelmora.Core.Application/Cloud/CloudConflictWorkflow.h"
#include "Pelmora.Core.Application/Cloud/CloudProgressSummary.h"
#include "Pelmora.Presentation/Canvas/Popup.h"

namespace Pelmora::Presentation {

enum class CloudConflictAction { None, ChooseLocal, ChooseCloud, Back, Confirm };

// One of the two saves between which the player chooses.
struct CloudSaveCard {
    Core::Application::CloudProgressSummary Progress;
    std::optional<Core::Application::UtcTime> SavedAt;
    std::vector<std::string> ItemPictures = {};  // pictures of the items that only this save has
    bool IsSave = true;  // false if there is no save: `Progress` is then that of a new player
};

struct CloudQuestion {
    CloudSaveCard Local, Cloud;
    std::vector<std::string> TruckIds;
    bool IsLocalUnclaimed = false;  // the progress on this device was made without an account
    std::string Owner = {};  // name of another player whose progress is on this device; empty if there is none
    std::string Newcomer = {};  // name of the signed-in player; empty if this device has no other player's progress
    bool IsCloudDamaged = false;
};

// Asks the player which of two saves to keep, then lists what will be lost and asks for a confirmation. Also asks a new
// player whether to copy the progress of another player on this device.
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
    CloudConflictAction DrawConfirmation(const Canvas& page, bool isSaving,
        Core::Application::CloudConflictChoice selection, const CloudQuestion& question) const;

    PopupOpeningAnimation choiceOpening, confirmationOpening;
};

}  // namespace Pelmora::Presentation
