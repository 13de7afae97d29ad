#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "Pelmora.Core.Application/Serialization/JsonValue.h"

namespace Pelmora::Core::Application {

// An offer from player support to the player: coins, gems and truck levels that replace the current ones.
class CloudAdminAdjustment {
public:
    static constexpr std::string_view Key = "admin_adjustment";  // name of the protected cloud value with the offer
    static constexpr std::int64_t MaximumCurrency = 9'007'199'254'740'991;

    // Reads an offer from player support. `json` is the cloud value named `Key`, and `protectedVersion` is its version:
    // each version is a new offer, even if the content is the same.
    static CloudAdminAdjustment Parse(
        std::string_view json, const std::string& ownerKey, const std::string& protectedVersion);
    // Reads player support's offer from a text that ReceiptJson() has returned. Throws an InvalidDataException if the
    // text is damaged.
    static CloudAdminAdjustment ParseReceipt(std::string_view json);

    const std::optional<std::int64_t>& Coins() const { return coins; }
    const std::optional<std::int64_t>& Diamonds() const { return diamonds; }  // the player's gems
    const std::map<std::string, std::int32_t>& TruckLevels() const { return truckLevels; }
    const std::string& RequestId() const { return requestId; }
    bool IsEmpty() const { return !coins && !diamonds && truckLevels.empty(); }

    std::string OperationId() const { return "admin." + requestId; }
    std::string ValuesJson() const;
    std::string ReceiptJson() const;
    std::string Fingerprint() const;
    JsonValue Receipt() const;

private:
    CloudAdminAdjustment(const JsonValue& values, std::string requestId);
    JsonValue Values() const;

    std::optional<std::int64_t> coins;
    std::optional<std::int64_t> diamonds;
    std::map<std::string, std::int32_t> truckLevels;
    std::string requestId;
};

}  // namespace Pelmora::Core::Application
