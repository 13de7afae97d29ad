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

// The travel journal of a save and the progress that follows from it. Cheap to copy, whatever its length.
class TravelSaveRecord {
public:
    using OperationList = Platform::RecordList<TravelOperationReceipt, &TravelOperationReceipt::OperationId>;

    const std::shared_ptr<const Domain::TravelProgressState>& State() const { return state; }
    const OperationList& Operations() const { return operations; }
    std::int64_t Revision() const { return static_cast<std::int64_t>(operations.Size()); }
    // The first receipts, which stem from the time when each truck counted its own days.
    std::int32_t LegacyOperationCount() const { return legacyOperationCount; }
    // The receipt of an operation, or null.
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

// Keeps travelling in the save as a journal of receipts. Whoever reads it lets everything happen again, so that
// nothing comes back that the rules do not allow.
class TravelSaveCodec {
public:
    using Catalog = std::shared_ptr<const Domain::TravelCatalog>;

    // Fails with an InvalidDataException when the journal breaks its format or the rules. Places keep their index, so
    // that a journey which began with an older table goes on with today's.
    static TravelSaveRecord Read(const SaveGamePayloadDocument& document,
        const Domain::TablesOf<Domain::TravelCatalog>& tables = Domain::TravelCatalog::Tables());
    static TravelSaveRecord Restore(
        const Catalog& catalog, std::vector<TravelOperationReceipt> receipts, std::size_t legacyOperationCount = 0);
    // The record with one more receipt, checked like those before it.
    static TravelSaveRecord Append(TravelSaveRecord previous, TravelOperationReceipt receipt);
    static void Write(SaveGamePayloadDocument& document, const TravelSaveRecord& record);
};

}  // namespace Pelmora::Core::Application
