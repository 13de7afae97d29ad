#pragma once

namespace Pelmora::Core::Application {

enum class SaveCommitStatus {
    Applied = 0,
    AlreadyApplied = 1,         // the same change was made before; nothing was written
    StaleExpectedRevision = 2,  // the save has changed since the caller read it; nothing was written
};

template <class T>
struct SaveCommitResult {
    SaveCommitStatus Status;
    T Snapshot;  // the state that is stored now
};

}  // namespace Pelmora::Core::Application
