#pragma once

#include <memory>
#include <string>

#include "Pelmora.Core.Application/Persistence/SaveGameTransaction.h"

namespace Pelmora::Core::Application {

// Remembers in the save that the player was offered to sign in. The game offers it once; nothing ever takes that back.
class OptionalSignInPromptPersistenceService :
    public std::enable_shared_from_this<OptionalSignInPromptPersistenceService> {
public:
    OptionalSignInPromptPersistenceService(std::shared_ptr<ISaveRepository> repository, std::string installId);

    Platform::Task<bool> HasBeenOfferedAsync(Platform::CancellationToken token = {}) const;
    // Writes nothing when it is known already.
    Platform::Task<> MarkOfferedAsync(Platform::CancellationToken token = {}) const;

private:
    SaveGameAccess access;
};

}  // namespace Pelmora::Core::Application
