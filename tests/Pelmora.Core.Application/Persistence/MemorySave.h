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

    // With a payload there is a save of revision 4.
    explicit MemorySave(std::string_view payload = {})
        : Store(std::make_shared<MemorySaveStore>(
              payload.empty() ? nullptr : SaveGameJsonCodec::Create(4, "abc", payload)->FileText())),
          Repository(std::make_shared<SaveGameRepository>(Store)) {}

    std::string Payload() const {
        const auto loaded = Platform::MainQueue::Await(Repository->LoadAsync());
        return loaded.Envelope ? std::string(loaded.Envelope->PayloadCanonicalJson()) : "";
    }
};

// The message that a task fails with, or "" when it does not.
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
