#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

#include "Platform.Base/Errors.h"
#include "Platform.Base/Files.h"
#include "Platform.Base/Tasks/AsyncGate.h"
#include "Platform.Base/Tasks/Worker.h"
#include "Platform.Services/Database.h"

namespace Platform {

// A service that answers with a failure instead. A few of them pass if one waits.
class ServiceException final : public Exception {
public:
    enum Reason { Transport = 1, TimedOut = 2, Unavailable = 3, Refused = 100 };

    explicit ServiceException(int code)
        : Exception("The service failed with code " + std::to_string(code) + "."), code(code) {}
    std::string_view Name() const noexcept override { return "ServiceException"; }
    int Code() const { return code; }

private:
    int code;
};

// What all services keep, in a folder of its own. Two games that share the folder are two devices of one world.
//
// Developers can make trouble: a named fault that a service then answers with, until it is taken back. Troubles.h lists
// them.
class ServiceStore : public std::enable_shared_from_this<ServiceStore> {
public:
    // `device` tells the games apart. Nothing is opened before the first question.
    ServiceStore(std::filesystem::path folder, std::string device)
        : folder(std::move(folder)), device(std::move(device)) {}

    const std::string& Device() const { return device; }

    // Lets a function work on the tables, on a worker thread, in one transaction. The answer comes a turn later, as from
    // any other service.
    template <class Work>
    Task<std::invoke_result_t<Work&, Database&>> Ask(Work work) {
        // One question at a time: however long the store takes, the other workers are free to save the game.
        const auto lease = co_await turn.Enter();
        co_return co_await RunOnWorker([this, work = std::move(work)]() mutable {
            auto& tables = Open();
            Database::Transaction transaction(tables);
            if constexpr (std::is_void_v<std::invoke_result_t<Work&, Database&>>) {
                work(tables);
                transaction.Commit();
            } else {
                auto answer = work(tables);
                transaction.Commit();
                return answer;
            }
        });
    }

    // While this stays the same, so does every answer that does not depend on the time. None when it would not tell.
    Task<std::optional<Files::Mark>> FindMarkAsync() const {
        return RunOnWorker([file = File()] { return Files::FindMark(file); });
    }

    // The trouble's value, or none when there is no such trouble now.
    static std::optional<std::string> Trouble(Database& database, std::string_view name);
    // An empty value takes it back.
    Task<> MakeTrouble(std::string name, std::string value = "yes");

private:
    std::filesystem::path File() const { return folder / "services.db"; }
    Database& Open();

    const std::filesystem::path folder;
    const std::string device;
    AsyncGate turn;
    std::unique_ptr<Database> database;
    bool wasOpen = false;
};

}  // namespace Platform
