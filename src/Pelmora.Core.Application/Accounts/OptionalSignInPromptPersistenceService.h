#pragma once

#include <memory>
#include <string>

#include "Pelmora.Core.Application/Persistence/SaveGameTransaction.h"

namespace Pelmora::Core::Application {

// Records in the save that the game has asked the player to sign in. The game asks each player only once.
class OptionalSignInPromptPersistenceService :
    public std::enable_shared_from_this<OptionalSignInPromptPersistenceService> {
public:
    OptionalSignInPromptPersistenceService(std::shared_ptr<ISaveRepository> repository, std::string installId);

    Platform::Task<bool> HasBeenOfferedAsync(Platform::CancellationToken token = {}) const;
    // A second call changes nothing.
    Platform::Task<> MarkOfferedAsync(Platform::CancellationToken token = {}) const;

private:
    SaveGameAccess access;
};

}  // namespace Pelmora::Core::Application
