#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>

#include "Pelmora.Core.Application/Cloud/CloudProgressDocument.h"
#include "Pelmora.Core.Domain/Travel/TravelProgressState.h"

namespace Pelmora::Core::Application {

// The figures by which players recognise their progress. Call Read on a worker thread, because it is slow.
struct CloudProgressSummary {
    static CloudProgressSummary Read(const CloudProgressDocument& document);

    std::int64_t Coins = 0, Gems = 0;
    std::map<std::string, std::int32_t> TruckLevels = {};
    std::shared_ptr<const Domain::TravelProgressState> Travel = {};
};

// The player's coins, gems and levels, stored next to the cloud save for player support.
namespace CloudPlayerSummary {

inline constexpr std::string_view Key = "player_summary";

JsonValue From(const CloudProgressDocument& document);
// Whether the stored summary is up to date with this document.
bool Matches(std::string_view storedJson, const CloudProgressDocument& document);

}  // namespace CloudPlayerSummary

}  // namespace Pelmora::Core::Application
