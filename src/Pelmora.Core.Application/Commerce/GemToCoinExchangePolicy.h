#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace Pelmora::Core::Application {

// How many coins the player gets for one gem. The save stores the policy's fingerprint with each exchange.
class GemToCoinExchangePolicy {
public:
    static constexpr std::int32_t SchemaVersion = 1;
    static constexpr std::string_view Direction = "gem-to-coin";

    GemToCoinExchangePolicy(std::string policyId, std::int64_t coinsPerGem, std::string sourceFingerprint);
    // Throws an InvalidDataException if the document is damaged or from a newer game.
    static GemToCoinExchangePolicy Parse(std::string_view json);

    std::int64_t CoinsPerGem() const { return coinsPerGem; }
    const std::string& CanonicalJson() const { return canonicalJson; }
    const std::string& Fingerprint() const { return fingerprint; }
    // So far nothing uses PolicyId and SourceFingerprint.
    const std::string& PolicyId() const { return policyId; }
    const std::string& SourceFingerprint() const { return sourceFingerprint; }

    // Throws an OverflowException if the number of coins is too large.
    std::int64_t GetCoinAmount(std::int64_t gemAmount) const;

private:
    std::string policyId;
    std::int64_t coinsPerGem;
    std::string sourceFingerprint;
    std::string canonicalJson;
    std::string fingerprint;
};

}  // namespace Pelmora::Core::Application
