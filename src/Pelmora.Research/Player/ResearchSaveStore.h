#pragma once

#include <memory>

#include "Pelmora.Core.Application/Persistence/IAtomicSaveStore.h"
#include "Pelmora.Integrations/Persistence/AtomicFileSaveStore.h"
#include "Pelmora.Research/Player/ResearchFolder.h"

namespace Pelmora::Research {

// How the save of a daily claim fails.
enum class ResearchDailySaveFault {
    None,
    BeforeCommit,        // nothing is written
    AfterCommitLostAck,  // it is written, but nobody learns of it
};

// The save of a research player. Every access makes sure first that the folder is still the player's.
class ResearchSaveStore final : public Core::Application::IAtomicSaveStore {
    using Text = Core::Application::StoredText;
    using Token = Platform::CancellationToken;

public:
    explicit ResearchSaveStore(std::shared_ptr<const ResearchFolder> folder);

    // The same save, but what is written first through this object fails.
    std::shared_ptr<ResearchSaveStore> With(ResearchDailySaveFault fault) const;

    Platform::Task<Text> ReadPrimaryAsync(Token token) override { return Files().ReadPrimaryAsync(std::move(token)); }
    Platform::Task<Text> ReadBackupAsync(Token token) override { return Files().ReadBackupAsync(std::move(token)); }
    Platform::Task<> CommitAsync(Text text, Token token) override;
    Platform::Task<> RestorePrimaryAsync(Text text, Token token) override {
        return Files().RestorePrimaryAsync(std::move(text), std::move(token));
    }
    const std::shared_ptr<Core::Application::SaveGameSynchronization>& Synchronization() const override {
        return synchronization;
    }

private:
    Integrations::AtomicFileSaveStore& Files();

    std::shared_ptr<const ResearchFolder> folder;
    Integrations::AtomicFileSaveStore files;
    // Not that of the files: who opens the folder anew reads and checks all of the save again.
    std::shared_ptr<Core::Application::SaveGameSynchronization> synchronization =
        std::make_shared<Core::Application::SaveGameSynchronization>();
    ResearchDailySaveFault fault = ResearchDailySaveFault::None;
};

}  // namespace Pelmora::Research
