#pragma once

#include <memory>

#include "Pelmora.Core.Application/Persistence/IAtomicSaveStore.h"
#include "Pelmora.Integrations/Persistence/AtomicFileSaveStore.h"
#include "Pelmora.Research/Player/ResearchFolder.h"

namespace Pelmora::Research {

// How the save of a daily claim fails in a test.
enum class ResearchDailySaveFault {
    None,
    BeforeCommit,  // nothing is written
    AfterCommitLostAck,  // the save is written, but the caller gets an error
};

// The save of a research player. Each access first checks that the folder still belongs to the player, else it throws.
class ResearchSaveStore final : public Core::Application::IAtomicSaveStore {
    using Text = Core::Application::StoredText;
    using Token = Platform::CancellationToken;

public:
    explicit ResearchSaveStore(std::shared_ptr<const ResearchFolder> folder);

    // Returns another store for this save. Its first write fails in the given way.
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
    // The cache of the save. IsolatedResearchPlayer::Open creates a new one, so that it reads the save from the disk.
    std::shared_ptr<Core::Application::SaveGameSynchronization> synchronization =
        std::make_shared<Core::Application::SaveGameSynchronization>();
    ResearchDailySaveFault fault = ResearchDailySaveFault::None;
};

}  // namespace Pelmora::Research
