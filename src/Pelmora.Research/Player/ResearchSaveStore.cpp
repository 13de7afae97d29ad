/*
 * Passes the saves of a research player on to an AtomicFileSaveStore and can make one commit fail
 * for a test. Reads and writes get the file store from Files(), which checks the folder first.
 */
#include "Pelmora.Research/Player/ResearchSaveStore.h"

#include <utility>

namespace Pelmora::Research {

using Platform::IOException;
using Platform::Task;
using enum ResearchDailySaveFault;

namespace {

Task<> LoseAnswer(Task<> commit) {
    co_await commit;
    throw IOException("TEST: Daily claim was saved, but its acknowledgement was lost.");
}

}  // namespace

ResearchSaveStore::ResearchSaveStore(std::shared_ptr<const ResearchFolder> folder)
    : folder(std::move(folder)), files(this->folder->Root().string(), std::string(ResearchFolder::SaveName)) {}

std::shared_ptr<ResearchSaveStore> ResearchSaveStore::With(ResearchDailySaveFault next) const {
    // The copy shares the folder object and the synchronization object with this store; the fault
    // is its own.
    auto store = std::make_shared<ResearchSaveStore>(*this);
    store->fault = next;
    return store;
}

Task<> ResearchSaveStore::CommitAsync(Text text, Token token) {
    token.ThrowIfCancellationRequested();
    // The fault is cleared before it takes effect, so the next commit goes through normally. A
    // cancelled call leaves it set.
    const auto present = std::exchange(fault, None);
    if (present == BeforeCommit) throw IOException("TEST: Daily claim failed before the atomic save.");
    auto commit = Files().CommitAsync(std::move(text), std::move(token));
    return present == AfterCommitLostAck ? LoseAnswer(std::move(commit)) : commit;
}

Integrations::AtomicFileSaveStore& ResearchSaveStore::Files() {
    folder->RequireOwnership();
    return files;
}

}  // namespace Pelmora::Research
