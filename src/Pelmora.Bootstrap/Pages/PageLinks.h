#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace Pelmora::Bootstrap {

// The addresses that buttons on the settings page open in other programs. The page hides buttons without an address.
struct PageLinks {
    std::vector<std::string> Games;    // addresses of six other games of ours, in the order of their pictures
    std::vector<std::string> Socials;  // addresses of our pages: photos, short videos, long videos, web site, shop
    std::string HelpAddress;           // mail address for players who need help

    // The addresses that the game uses. Tests have their own.
    static const PageLinks& Ours();

    // Returns a mailto: link to the help address. The mail begins with the player's id, if there is one.
    std::string HelpDraft(
        const std::string& playerId, const std::function<std::string(std::string_view key)>& resolveText) const;
};

}  // namespace Pelmora::Bootstrap
