#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Pelmora::Bootstrap {

// Where the settings page leads outside the game. What is empty here does not appear there.
struct PageLinks {
    std::vector<std::string> Games;    // six of our other games, in the order of their pictures
    std::vector<std::string> Socials;  // photos, short videos, long videos, web site, shop
    std::string HelpAddress;           // receives the players' mails

    // The links of this game.
    static const PageLinks& Ours();

    // A mail to the help address that tells who writes.
    std::string HelpDraft(
        const std::string& playerId, const std::function<std::string(std::string_view key)>& resolveText) const;
};

}  // namespace Pelmora::Bootstrap
