#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "Pelmora.Core.Application/Cloud/CloudSyncResult.h"

namespace Pelmora::Core::Application {

// The steps of the dialog that asks which progress to keep: choose a side, confirm it, wait until it is saved.
class CloudConflictWorkflow {
public:
    enum class Step { Hidden, Choosing, Confirming, Saving };
    using Conflict = std::shared_ptr<const CloudConflict>;

    Step Current() const { return step; }
    bool IsVisible() const { return step != Step::Hidden; }
    const Conflict& Question() const { return question; }
    // The player's choice. Valid only in the steps Confirming and Saving.
    CloudConflictChoice Selection() const { return selection; }

    // Opens the dialog. Does nothing if it already asks about this conflict or is saving an answer.
    void Show(Conflict conflict);
    void Choose(CloudConflictChoice side);
    // Goes back one step. In the step Choosing, this closes the dialog.
    void Back();
    // Goes from the step Confirming to Saving. Returns false in all other steps.
    bool Confirm();
    // Ends the step Saving. Returns the text key of a message for the player; empty if there is none.
    std::string_view End(const CloudSyncResult& result);

private:
    Step step = Step::Hidden;
    Conflict question;
    CloudConflictChoice selection{};
};

}  // namespace Pelmora::Core::Application
