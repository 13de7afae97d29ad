#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "Pelmora.Core.Application/Persistence/SaveGameTransaction.h"
#include "Pelmora.Ledger/Journal/LedgerJournals.h"

namespace Pelmora::Ledger {

// The save while one operation of the ledger works on it.
//
// An operation is a plain function that looks at the journals, decides, and adds what happened. It runs on a worker
// thread between the load and the save, with the save's lock held, and must own what it uses:
//
//     co_return co_await context->Run([=](LedgerTransaction& save) {
//         if (const auto recorded = save.Find(operationId)) return save.Replay(*recorded);
//         if (save.Economy().Revision() != expectedRevision) return save.Stale();
//         return save.Record({.OperationId = operationId, .Kind = ..., ...});
//     }, token);
//
// What it adds is checked like a stored save, then written as one new revision. An operation that adds nothing writes
// nothing, and neither does one that fails.
class LedgerTransaction {
public:
    const LedgerConfiguration& Configuration() const { return configuration; }
    const LedgerJournals& Journals() const { return next ? *next : *loaded; }
    const LedgerHistory& Economy() const { return Journals().Economy; }
    // The recorded entry of an operation, or null.
    std::shared_ptr<const LedgerEntry> Find(std::string_view operationId) const { return Economy().Find(operationId); }
    // The revision of the save that will hold the present state, -1 when there is none.
    std::int64_t SaveGameRevision() const { return next ? loadedRevision + 1 : loadedRevision; }
    LedgerSnapshot Snapshot() const;
    Core::Application::WalletSnapshot Wallet() const {
        return {Economy().Revision(), Economy().CoinBalance(), Economy().GemBalance(), SaveGameRevision()};
    }

    // The answers of most operations: to a repeated id, to an outdated one, and to a new one.
    LedgerCommitResult Replay(const LedgerEntry& recorded) const;
    LedgerCommitResult Stale() const;
    LedgerCommitResult Record(LedgerEntryFields entry);
    // The last one, for what was added step by step.
    LedgerCommitResult Applied() const;

    // Adds an entry, which gets the next sequence.
    const LedgerEntry& Add(LedgerEntryFields entry);
    void Add(DailySourceReceipt receipt);
    // Each puts a journal's next state in place of its present one.
    void Set(Core::Application::DailyRewardSaveRecord journal);
    void Set(Core::Application::InterstitialSaveRecord journal);
    void Set(Core::Application::TravelSaveRecord journal);
    void Set(Core::Application::FirstHomeGiftSaveRecord journal);
    // Nodes that are no journal of the ledger: the trucks' progress.
    const Core::Application::SaveGamePayloadDocument& Document() const { return document; }
    Core::Application::SaveGamePayloadDocument& EditDocument();

private:
    friend struct LedgerContext;
    // Journals that were read and found in order, with the document that holds them. Kept with the save's file: while
    // its roots are unchanged, nobody needs to read them again.
    struct Verified {
        Core::Application::SaveGamePayloadDocument Document;
        std::string Configuration;
        std::shared_ptr<const LedgerJournals> Journals;
    };
    struct Known {
        std::shared_ptr<const Verified> Value;
    };
    struct Step;
    struct Replaced {
        Core::Application::SaveGame Save;
        std::shared_ptr<const Verified> Journals;
    };

    LedgerTransaction(const LedgerConfiguration& configuration, const Verified& verified, std::int64_t revision)
        : configuration(configuration), loaded(verified.Journals), document(verified.Document),
          loadedRevision(revision) {}

    static std::shared_ptr<const Verified> Load(Core::Application::SaveGamePayloadDocument document,
        const LedgerConfiguration& configuration, std::shared_ptr<const Verified> known);
    LedgerJournals& Edit();
    std::shared_ptr<const Verified> Finish() const;

    const LedgerConfiguration& configuration;
    std::shared_ptr<const LedgerJournals> loaded;
    std::shared_ptr<LedgerJournals> next;  // once something is changed
    Core::Application::SaveGamePayloadDocument document;
    std::int64_t loadedRevision;
};

// What all operations of one ledger share.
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
    // Gives what was replaced, for a worker to let go of: taking a whole save apart would hold up a frame.
    Platform::Task<LedgerTransaction::Replaced> ApplyAsync(
        Operation operation, Platform::CancellationToken token) const;
};

}  // namespace Pelmora::Ledger
