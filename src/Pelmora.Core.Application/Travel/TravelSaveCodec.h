#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Persistence/SaveGamePayloadDocument.h"
#include "Pelmora.Core.Application/Travel/TravelOperationReceipt.h"
#include "Pelmora.Core.Domain/Travel/TravelProgressState.h"
#include "Platform.Base/Records.h"

namespace Pelmora::Core::Application {

// The travel journal of a save and the progress computed from it. Cheap to copy, even if the journal is long.
class TravelSaveRecord {
public:
    using OperationList = Platform::RecordList<TravelOperationReceipt, &TravelOperationReceipt::OperationId>;

    const std::shared_ptr<const Domain::TravelProgressState>& State() const { return state; }
    const OperationList& Operations() const { return operations; }
    std::int64_t Revision() const { return static_cast<std::int64_t>(operations.Size()); }
    // The number of journal entries from old versions of the game, in which each truck counted its own days at a
    // location.
    std::int32_t LegacyOperationCount() const { return legacyOperationCount; }
    // Returns the receipt of an operation; null if there is none.
    std::shared_ptr<const TravelOperationReceipt> FindOperation(std::string_view operationId) const {
        return operations.Find(operationId);
    }

private:
    friend class TravelSaveCodec;
    TravelSaveRecord(std::shared_ptr<const Domain::TravelCatalog> catalog, std::size_t legacyOperationCount);
    void Apply(TravelOperationReceipt receipt);

    std::shared_ptr<const Domain::TravelProgressState> state;
    OperationList operations;
    std::int32_t legacyOperationCount;
};

// Stores the travel journal in the save. Reading replays the journal and throws if it breaks the rules.
class TravelSaveCodec {
public:
    using Catalog = std::shared_ptr<const Domain::TravelCatalog>;

    // Throws an InvalidDataException if the journal is damaged or breaks the rules. The newest table of locations must
    // also fit old journals: the index of a location must never change.
    static TravelSaveRecord Read(const SaveGamePayloadDocument& document,
        const Domain::TablesOf<Domain::TravelCatalog>& tables = Domain::TravelCatalog::Tables());
    static TravelSaveRecord Restore(
        const Catalog& catalog, std::vector<TravelOperationReceipt> receipts, std::size_t legacyOperationCount = 0);
    // Returns the record with one more receipt. Throws if the receipt breaks the rules.
    static TravelSaveRecord Append(TravelSaveRecord previous, TravelOperationReceipt receipt);
    static void Write(SaveGamePayloadDocument& document, const TravelSaveRecord& record);
};

}  // namespace Pelmora::Core::Application
