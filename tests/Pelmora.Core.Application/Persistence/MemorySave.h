#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Persistence/MemorySaveStore.h"
#include "Pelmora.Core.Application/Persistence/SaveGameRepository.h"
#include "Platform.Base/Tasks/MainQueue.h"

namespace Pelmora::Core::Application {

// A save in memory for services under test.
struct MemorySave {
    std::shared_ptr<MemorySaveStore> Store;
    std::shared_ptr<SaveGameRepository> Repository;

    // Begins with a save that has this payload and the revision 4. Without a payload, there is no save yet.
    explicit MemorySave(std::string_view payload = {})
        : Store(std::make_shared<MemorySaveStore>(
              payload.empty() ? nullptr : SaveGameJsonCodec::Create(4, "abc", payload)->FileText())),
          Repository(std::make_shared<SaveGameRepository>(Store)) {}

    std::string Payload() const {
        const auto loaded = Platform::MainQueue::Await(Repository->LoadAsync());
        return loaded.Envelope ? std::string(loaded.Envelope->PayloadCanonicalJson()) : "";
    }
};

// Returns the message of the exception that a task throws; "" if it throws none.
template <class T>
std::string MessageOf(Platform::Task<T> task) {
    try {
        Platform::MainQueue::Await(std::move(task));
    } catch (const std::exception& error) {
        return error.what();
    }
    return "";
}

}  // namespace Pelmora::Core::Application
