/*
 * Builds the one list of areas that GlobalPlayerPages goes through to update, draw and find
 * buttons.
 */
#include "Pelmora.Bootstrap/Pages/PageAreas.h"

#include "Pelmora.Bootstrap/Pages/AccountArea.h"
#include "Pelmora.Bootstrap/Pages/AdsArea.h"
#include "Pelmora.Bootstrap/Pages/CelebrationArea.h"
#include "Pelmora.Bootstrap/Pages/CloudArea.h"
#include "Pelmora.Bootstrap/Pages/DailyRewardsArea.h"
#include "Pelmora.Bootstrap/Pages/ExchangeArea.h"
#include "Pelmora.Bootstrap/Pages/FirstGiftArea.h"
#include "Pelmora.Bootstrap/Pages/ReviewArea.h"
#include "Pelmora.Bootstrap/Pages/SettingsArea.h"
#include "Pelmora.Bootstrap/Pages/TravelArea.h"
#include "Pelmora.Bootstrap/Pages/TrucksArea.h"
#include "Pelmora.Bootstrap/Pages/WalletArea.h"

namespace Pelmora::Bootstrap {

std::vector<std::shared_ptr<PageArea>> CreatePageAreas(const std::shared_ptr<PagesContext>& pages) {
    // The areas need shared owners: ExchangeArea::Equip uses weak_from_this(), which is empty for
    // an object without one, and its hook would then ignore each press. The constructors run
    // before the list is stored in the context, so none of them can look up another area there. A
    // later entry draws its overlay over an earlier one, as FirstGiftArea does over ExchangeArea.
    return {
        std::make_shared<SettingsArea>(pages),
        std::make_shared<DailyRewardsArea>(pages),
        std::make_shared<TravelArea>(pages),
        std::make_shared<TrucksArea>(pages),
        std::make_shared<ExchangeArea>(pages),
        std::make_shared<AccountArea>(pages),
        std::make_shared<FirstGiftArea>(pages),
        std::make_shared<CelebrationArea>(pages),
        std::make_shared<WalletArea>(pages),
        std::make_shared<AdsArea>(pages),
        std::make_shared<CloudArea>(pages),
        std::make_shared<ReviewArea>(
            pages, [player = pages->Player](auto token) { return player->AskForReviewAsync(std::move(token)); }),
    };
}

}  // namespace Pelmora::Bootstrap
