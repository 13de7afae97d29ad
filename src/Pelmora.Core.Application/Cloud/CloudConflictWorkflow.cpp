/*
 * Moves the dialog from Choosing to Confirming to Saving; End() then closes it or returns to
 * Choosing, depending on the result. A call that does not fit the current step changes nothing, so
 * a repeated click or a late result does no harm.
 */
#include "Pelmora.Core.Application/Cloud/CloudConflictWorkflow.h"

namespace Pelmora::Core::Application {

void CloudConflictWorkflow::Show(Conflict conflict) {
    // The question is null before the first call, so its id is read only while the dialog is
    // visible. A different conflict also replaces the question in the step Confirming and goes
    // back to Choosing, so that an answer to the old question cannot be confirmed for the new one.
    if (step == Step::Saving || (IsVisible() && question->Id == conflict->Id)) return;
    question = std::move(conflict);
    step = Step::Choosing;
}

void CloudConflictWorkflow::Choose(CloudConflictChoice side) {
    if (step != Step::Choosing) return;
    selection = side;
    step = Step::Confirming;
}

void CloudConflictWorkflow::Back() {
    if (step == Step::Confirming) step = Step::Choosing;
    else if (step == Step::Choosing) step = Step::Hidden;
}

bool CloudConflictWorkflow::Confirm() {
    if (step != Step::Confirming) return false;
    step = Step::Saving;
    return true;
}

std::string_view CloudConflictWorkflow::End(const CloudSyncResult& result) {
    if (step != Step::Saving) return "";
    switch (result.Status) {
        case CloudSyncStatus::Synchronized:
        case CloudSyncStatus::ConfirmedChoicePending:
            step = Step::Hidden;
            return selection == CloudConflictChoice::Local ? "cloud.local-selected" : "";
        case CloudSyncStatus::ReloadRequired:
            step = Step::Hidden;
            return question->IsCloudDamaged ? "cloud.damaged" : "";
        case CloudSyncStatus::ForeignSave:
        case CloudSyncStatus::Closed: step = Step::Hidden; return "";
        default: break;
    }
    // All other results keep the dialog open, so that the player can choose again.
    step = Step::Choosing;
    const bool hasChanged = result.Conflict && result.Conflict->Id != question->Id;
    if (hasChanged) {
        question = result.Conflict;
        return "cloud.changed";
    }
    // The choice was not saved. `Owner` is set if the device still has another account's progress.
    const bool isOwnSave = result.Owner.empty();
    return isOwnSave ? "cloud.pending" : "globalPages.changeFailed";
}

}  // namespace Pelmora::Core::Application
