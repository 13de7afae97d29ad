#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Domain/Travel/TravelLocationProgress.h"
#include "Pelmora.Core.Domain/Travel/TravelRunContext.h"
#include "Platform.Base/Records.h"

namespace Pelmora::Core::Domain {

// The present location of one truck and its progress at each location that it has visited.
struct TravelTruckProgress {
    std::string TruckId;
    std::optional<std::int32_t> CurrentLocationIndex;
    std::vector<TravelLocationProgress> Locations;  // sorted by location index

    TravelTruckProgress(std::string truckId, std::optional<std::int32_t> currentLocationIndex,
        std::vector<TravelLocationProgress> locations);

    // The truck's progress at the location; null if the truck has never been there.
    const TravelLocationProgress* FindLocation(std::int32_t locationIndex) const;
};

// The player's progress in travelling: unlocked locations, the trucks' visit days and the counted runs.
// Only TravelTransitionRules changes it.
class TravelProgressState {
public:
    static constexpr std::int32_t CurrentSchemaVersion = 3;
    static constexpr std::string_view CurrentPolicyVersion = "travel.progress.v3-shared-location-days";
    using RunReceiptList = Platform::RecordList<TravelRunReceipt, &TravelRunReceipt::RunId>;

    TravelProgressState(std::shared_ptr<const TravelCatalog> catalog, std::vector<std::int32_t> unlockedLocationIndices,
        std::vector<TravelTruckProgress> trucks, std::vector<TravelRunReceipt> runReceipts, bool sharedLocationDays);

    const std::shared_ptr<const TravelCatalog>& Catalog() const { return catalog; }
    const std::string& CatalogFingerprint() const { return catalog->Fingerprint(); }
    const std::vector<std::int32_t>& UnlockedLocationIndices() const { return unlockedLocationIndices; }
    const std::vector<TravelTruckProgress>& Trucks() const { return trucks; }
    const RunReceiptList& RunReceipts() const { return runReceipts; }
    // Whether all trucks share their visit days at a location. In old saves each truck counts its own.
    bool SharedLocationDays() const { return sharedLocationDays; }

    bool IsLocationUnlocked(std::int32_t locationIndex) const;
    // The truck's progress; null if the truck has never travelled.
    const TravelTruckProgress* FindTruck(std::string_view truckId) const;
    std::optional<std::int32_t> GetCurrentLocationIndex(std::string_view truckId) const;
    // The truck's progress at the location; null if there is none. If all trucks share their visit days, the highest
    // number stored for a truck counts for all.
    const TravelLocationProgress* GetLocationProgress(std::string_view truckId, std::int32_t locationIndex) const;
    // Returns the record of a finished run; null if there is none.
    std::shared_ptr<const TravelRunReceipt> FindRunReceipt(std::string_view runId) const {
        return runReceipts.Find(runId);
    }

private:
    friend class TravelTransitionRules;

    std::shared_ptr<const TravelCatalog> catalog;
    std::vector<std::int32_t> unlockedLocationIndices;  // ascending
    std::vector<TravelTruckProgress> trucks;  // sorted by truck id
    RunReceiptList runReceipts;
    bool sharedLocationDays;
};

}  // namespace Pelmora::Core::Domain
