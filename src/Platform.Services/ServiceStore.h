#pragma once

#include <chrono>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

#include "Platform.Base/Errors.h"
#include "Platform.Base/Files.h"
#include "Platform.Base/Tasks/AsyncLock.h"
#include "Platform.Base/Tasks/Worker.h"
#include "Platform.Services/Database.h"

namespace Platform {

// Thrown if a service fails. Codes up to Unavailable are temporary: the caller may try again.
class ServiceException final : public IOException {
public:
    enum Reason { Transport = 1, TimedOut = 2, Unavailable = 3, Refused = 100 };

    explicit ServiceException(int code)
        : IOException("The service failed with code " + std::to_string(code) + "."), code(code) {}
    std::string_view Name() const noexcept override { return "ServiceException"; }
    int Code() const { return code; }

private:
    int code;
};

// The data of all services, in one folder. Games that share the folder are like several devices with the same services.
//
// Developers can switch on a "trouble": a service then simulates this failure until it is switched off. Troubles.h
// lists them.
class ServiceStore : public std::enable_shared_from_this<ServiceStore> {
public:
    // `device` identifies this game to the services. The folder is not opened before the first call of Ask.
    ServiceStore(std::filesystem::path folder, std::string device,
        std::chrono::milliseconds longestAnswer = std::chrono::seconds(10))
        : folder(std::move(folder)), device(std::move(device)), longestAnswer(longestAnswer) {}

    const std::string& Device() const { return device; }

    // Calls `work` on a worker thread, in one transaction, and returns its result. After `longestAnswer`, throws a
    // ServiceException with the code TimedOut and undoes the transaction, unless it is already being written.
    template <class Work>
    Task<std::invoke_result_t<Work&, Database&>> Ask(Work work) {
        return InTimeAsync([this, work = std::move(work)](const CancellationToken& limit) mutable {
            // Without this lock, one game could replace a damaged database while another still uses the old file. Both
            // would then use the same journal file.
            const Files::FolderLock lock(folder, IsProgramEnding);
            for (;;) {
                auto& tables = Open();
                Database::Transaction transaction(tables);
                if (!tables.IsCurrent()) continue;  // another computer has replaced the file in the meantime
                if constexpr (std::is_void_v<std::invoke_result_t<Work&, Database&>>) {
                    work(tables);
                    limit.ThrowIfCancellationRequested();
                    return transaction.Commit();
                } else {
                    auto answer = work(tables);
                    limit.ThrowIfCancellationRequested();
                    transaction.Commit();
                    return answer;
                }
            }
        });
    }

    // Returns a mark that changes whenever the services' data changes. None if the services do not answer, or if the
    // last change is less than 2 seconds old: another change might then give the same mark.
    Task<std::optional<Files::Mark>> FindMarkAsync();

    // Returns the value of a simulated failure, such as "3" for "accounts.fail". None if it is switched off.
    static std::optional<std::string> SimulatedTrouble(Database& database, std::string_view name);
    // Switches a simulated failure on, or off if `value` is empty.
    Task<> MakeTrouble(std::string name, std::string value = "yes");

private:
    template <class Question>
    using AnswerTo = Task<std::invoke_result_t<Question&, const CancellationToken&>>;

    // Calls `question` on a worker thread. After `longestAnswer`, throws a ServiceException with the code TimedOut.
    template <class Question>
    AnswerTo<Question> InTimeAsync(Question question) {
        // If the previous call has timed out and still blocks the store, a new call fails at once.
        if (turn.IsTaken() && latestLimit.IsCancellationRequested()) throw ServiceException(ServiceException::TimedOut);
        const CancellationSource limit;
        limit.CancelAfter(longestAnswer);
        try {
            co_return co_await WithCancellation(AnswerAsync(std::move(question), limit.Token()), limit.Token());
        } catch (const OperationCanceledException&) {
            throw ServiceException(ServiceException::TimedOut);
        }
    }

    // Lets only one `question` at a time use the store. So a slow store blocks only one worker thread, and the others
    // can save the game.
    template <class Question>
    AnswerTo<Question> AnswerAsync(Question question, CancellationToken limit) {
        const auto lease = co_await turn.Enter(limit);
        latestLimit = limit;
        co_return co_await RunOnWorker([question = std::move(question), limit]() mutable { return question(limit); });
    }

    std::filesystem::path File() const { return folder / "services.db"; }
    Database& Open();
    // Replaces a damaged database by its backup copy, if there is one, and keeps the damaged file under another name.
    // `isRestoredCopy`: the damaged file is itself a backup copy and need not be kept.
    void Repair(bool isRestoredCopy) const;

    const std::filesystem::path folder;
    const std::string device;
    const std::chrono::milliseconds longestAnswer;
    AsyncLock turn;
    CancellationToken latestLimit;  // cancelled if the latest call to the store takes too long
    std::unique_ptr<Database> database;
    bool wasOpen = false;
};

}  // namespace Platform
