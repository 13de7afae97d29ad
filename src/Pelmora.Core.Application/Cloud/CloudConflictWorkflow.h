#pragma once

#include <memory>
#include <optional>
#include <string_view>

#include "Pelmora.Core.Application/Cloud/CloudSyncResult.h"

namespace Pelmora::Core::Application {

// The way from the question which progress to keep to its answer: choose a side, confirm it, wait until it is saved.
class CloudConflictWorkflow {
public:
    enum class Step { Hidden, Choosing, Confirming, Saving };
    using Conflict = std::shared_ptr<const CloudConflict>;

    Step Current() const { return step; }
    bool IsVisible() const { return step != Step::Hidden; }
    const Conflict& Question() const { return question; }
    // The side that is to be confirmed, or was.
    CloudConflictChoice Selection() const { return selection; }

    // Asks, unless the same question is open or the answer to the last one is being saved.
    void Show(Conflict conflict);
    void Choose(CloudConflictChoice side);
    // One step back; from the choice itself that means later.
    void Back();
    // False unless a side was chosen.
    bool Confirm();
    // What came of the confirmed choice, and the text key for the player; empty when there is nothing to say.
    std::string_view End(const CloudSyncResult& result);

private:
    Step step = Step::Hidden;
    Conflict question;
    CloudConflictChoice selection{};
};

}  // namespace Pelmora::Core::Application
