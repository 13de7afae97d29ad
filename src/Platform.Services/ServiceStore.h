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
    ServiceStore(std::filesystem::path folder, std::string device,
        std::chrono::milliseconds longestAnswer = std::chrono::seconds(10))
        : folder(std::move(folder)), device(std::move(device)), longestAnswer(longestAnswer) {}

    const std::string& Device() const { return device; }

    // Lets a function work on the tables, on a worker thread, in one transaction. The answer comes a turn later, as from
    // any other service. When it takes too long, nobody waits for it: that is a ServiceException::TimedOut, after which
    // nothing is changed any more, unless the disk had begun to write the change.
    template <class Work>
    Task<std::invoke_result_t<Work&, Database&>> Ask(Work work) {
        return InTimeAsync([this, work = std::move(work)](const CancellationToken& limit) mutable {
            // While one game replaces a damaged file, another that has it open would take the new file's journal for its own.
            const Files::FolderLock others(folder, IsProgramEnding);
            for (;;) {
                auto& tables = Open();
                Database::Transaction transaction(tables);
                if (!tables.IsCurrent()) continue;  // another computer has replaced the file meanwhile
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

    // While this stays the same, so does every answer that does not depend on the time. None when it would not tell.
    Task<std::optional<Files::Mark>> FindMarkAsync();

    // The trouble's value, or none when there is no such trouble now.
    static std::optional<std::string> Trouble(Database& database, std::string_view name);
    // An empty value takes it back.
    Task<> MakeTrouble(std::string name, std::string value = "yes");

private:
    template <class Question>
    using AnswerTo = Task<std::invoke_result_t<Question&, const CancellationToken&>>;

    // Every question goes this way, and ends in time.
    template <class Question>
    AnswerTo<Question> InTimeAsync(Question question) {
        // Whoever comes after somebody who gave up, and whom the store still keeps, need not wait as long to know.
        if (turn.IsTaken() && asked.IsCancellationRequested()) throw ServiceException(ServiceException::TimedOut);
        const CancellationSource limit;
        limit.CancelAfter(longestAnswer);
        try {
            co_return co_await WithCancellation(AnswerAsync(std::move(question), limit.Token()), limit.Token());
        } catch (const OperationCanceledException&) {
            throw ServiceException(ServiceException::TimedOut);
        }
    }

    // One question at a time: however long the store takes, the other workers are free to save the game.
    template <class Question>
    AnswerTo<Question> AnswerAsync(Question question, CancellationToken limit) {
        const auto lease = co_await turn.Enter(limit);
        asked = limit;
        co_return co_await RunOnWorker([question = std::move(question), limit]() mutable { return question(limit); });
    }

    std::filesystem::path File() const { return folder / "services.db"; }
    Database& Open();
    // Puts the copy in the place of a damaged store, which is kept beside it; without a copy a new store begins.
    // `isCopy`: what is damaged has just come into that place.
    void Repair(bool isCopy) const;

    const std::filesystem::path folder;
    const std::string device;
    const std::chrono::milliseconds longestAnswer;
    AsyncLock turn;
    CancellationToken asked;  // ends the patience of whoever has the turn, or had it last
    std::unique_ptr<Database> database;
    bool wasOpen = false;
};

}  // namespace Platform
