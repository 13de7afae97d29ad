#pragma once

namespace Pelmora::Core::Application {

// How a change to the save ended.
enum class SaveCommitStatus {
    Applied = 0,
    AlreadyApplied = 1,         // it had been made before; nothing was written
    StaleExpectedRevision = 2,  // what it was based on has changed since; nothing was written
};

template <class T>
struct SaveCommitResult {
    SaveCommitStatus Status;
    T Snapshot;  // what is stored now
};

}  // namespace Pelmora::Core::Application
