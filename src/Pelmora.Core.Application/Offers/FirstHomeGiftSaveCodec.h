#pragma once

#include <cstdint>
#include <string>

#include "Pelmora.Core.Application/Persistence/SaveGamePayloadDocument.h"
#include "Pelmora.Core.Domain/Offers/FirstHomeGiftPolicy.h"

namespace Pelmora::Core::Application {

// The first gift, as the save stores it. The two Credit fields name the ledger entry that paid the gift.
struct FirstHomeGiftSaveRecord {
    Domain::FirstHomeGiftState State{false, false, false};
    std::int64_t Revision = 0;
    std::int64_t CreditSequence = 0;
    std::string CreditIdentity;

    FirstHomeGiftSaveRecord() = default;
    FirstHomeGiftSaveRecord(Domain::FirstHomeGiftState state, std::int64_t revision, std::int64_t creditSequence,
        std::string creditIdentity);
};

namespace FirstHomeGiftSaveCodec {

// Throws an InvalidDataException if the stored gift is damaged or contradicts itself.
FirstHomeGiftSaveRecord Read(const SaveGamePayloadDocument& document);
void Write(SaveGamePayloadDocument& document, const FirstHomeGiftSaveRecord& record);

}  // namespace FirstHomeGiftSaveCodec

}  // namespace Pelmora::Core::Application
