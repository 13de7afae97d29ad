#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "Pelmora.Core.Application/Persistence/SaveGameTransaction.h"
#include "Pelmora.Ledger/Journal/LedgerJournals.h"

namespace Pelmora::Ledger {

// The save while one operation of the ledger works on it.
//
// An operation is a function that reads the journals, checks the rules and adds entries. It runs on a worker thread
// while the save is locked, and must capture its variables by value:
//
//     co_return co_await context->Run([=](LedgerTransaction& save) {
//         if (const auto recorded = save.Find(operationId)) return save.Replay(*recorded);
//         if (save.Economy().Revision() != expectedRevision) return save.Stale();
//         return save.Record({.OperationId = operationId, .Kind = ..., ...});
//     }, token);
//
// All changes are saved together at the end. If the operation throws, nothing is saved.
class LedgerTransaction {
public:
    const LedgerConfiguration& Configuration() const { return configuration; }
    const LedgerJournals& Journals() const { return next ? *next : *loaded; }
    const LedgerHistory& Economy() const { return Journals().Economy; }
    // The entry with this operation id; null if there is none.
    std::shared_ptr<const LedgerEntry> Find(std::string_view operationId) const { return Economy().Find(operationId); }
    // The save's revision, including this operation's changes. -1 if there is no save yet.
    std::int64_t SaveGameRevision() const { return next ? loadedRevision + 1 : loadedRevision; }
    LedgerSnapshot Snapshot() const;
    Core::Application::WalletSnapshot Wallet() const {
        return {Economy().Revision(), Economy().CoinBalance(), Economy().GemBalance(), SaveGameRevision()};
    }

    // The result for an operation id that was used before.
    LedgerCommitResult Replay(const LedgerEntry& recorded) const;
    // The result if the revision that the caller expects is outdated.
    LedgerCommitResult Stale() const;
    LedgerCommitResult Record(LedgerEntryFields entry);
    // Returns the outcome of the last entry. The operation must have added an entry before.
    LedgerCommitResult Applied() const;

    // Adds an entry and sets its sequence.
    const LedgerEntry& Add(LedgerEntryFields entry);
    void Add(DailySourceReceipt receipt);
    void Set(Core::Application::DailyRewardSaveRecord journal);
    void Set(Core::Application::InterstitialSaveRecord journal);
    void Set(Core::Application::TravelSaveRecord journal);
    void Set(Core::Application::FirstHomeGiftSaveRecord journal);
    // The whole save, for data that is in no journal, such as the trucks' progress.
    const Core::Application::SaveGamePayloadDocument& Document() const { return document; }
    Core::Application::SaveGamePayloadDocument& EditDocument();

private:
    friend struct LedgerContext;
    // Journals that have passed all checks. They are cached: the next operation uses them if `Document` is unchanged.
    struct Verified {
        Core::Application::SaveGamePayloadDocument Document;
        std::string Configuration;
        std::shared_ptr<const LedgerJournals> Journals;
    };
    struct Cache {
        std::shared_ptr<const Verified> Value;
    };
    struct Step;
    struct OldState {
        Core::Application::SaveGame Save;
        std::shared_ptr<const Verified> Journals;
    };

    LedgerTransaction(const LedgerConfiguration& configuration, const Verified& verified, std::int64_t revision)
        : configuration(configuration), loaded(verified.Journals), document(verified.Document),
          loadedRevision(revision) {}

    static std::shared_ptr<const Verified> Load(Core::Application::SaveGamePayloadDocument document,
        const LedgerConfiguration& configuration, std::shared_ptr<const Verified> cached);
    LedgerJournals& Edit();
    std::shared_ptr<const Verified> Finish() const;

    const LedgerConfiguration& configuration;
    std::shared_ptr<const LedgerJournals> loaded;
    std::shared_ptr<LedgerJournals> next;  // null until the operation changes something
    Core::Application::SaveGamePayloadDocument document;
    std::int64_t loadedRevision;
};

// The save and the configuration that all operations of one ledger share.
struct LedgerContext : std::enable_shared_from_this<LedgerContext> {
    LedgerContext(Core::Application::SaveGameAccess save, LedgerConfiguration configuration)
        : Save(std::move(save)), Configuration(std::move(configuration)) {}

    const Core::Application::SaveGameAccess Save;
    const LedgerConfiguration Configuration;

    template <class Operation>
    auto Run(Operation operation, Platform::CancellationToken token) const
        -> Platform::Task<std::invoke_result_t<Operation&, LedgerTransaction&>> {
        auto answer = std::make_shared<std::optional<std::invoke_result_t<Operation&, LedgerTransaction&>>>();
        co_await RunAsync([answer, operation](LedgerTransaction& save) mutable { answer->emplace(operation(save)); },
            std::move(token));
        co_return std::move(**answer);
    }

private:
    using Operation = std::function<void(LedgerTransaction&)>;
    Platform::Task<> RunAsync(Operation operation, Platform::CancellationToken token) const;
    // Returns the old save and journals. The caller must destroy them on a worker thread, because that takes time.
    Platform::Task<LedgerTransaction::OldState> ApplyAsync(
        Operation operation, Platform::CancellationToken token) const;
};

}  // namespace Pelmora::Ledger
