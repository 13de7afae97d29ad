/*
 * Holds the one shared set of links and builds the mailto: address of a help mail, encoding
 * subject and body so that the translated texts cannot break the link apart.
 */
#include "Pelmora.Bootstrap/Pages/PageLinks.h"

namespace Pelmora::Bootstrap {

namespace {

// Percent-encodes free text for a link.
std::string Escape(std::string_view text) {
    constexpr std::string_view Plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~",
                               Hex = "0123456789ABCDEF";
    std::string result;
    // Works on bytes, so each byte of a longer UTF-8 character gets its own escape. A line break
    // is byte 10: 10 >> 4 is 0 and 10 & 15 is 10, which gives %0A.
    for (const unsigned char byte : text) {
        if (Plain.find(static_cast<char>(byte)) != Plain.npos) result += static_cast<char>(byte);
        else result += {'%', Hex[byte >> 4], Hex[byte & 15]};
    }
    return result;
}

}  // namespace

const PageLinks& PageLinks::Ours() {
    static const PageLinks links;
    return links;
}

std::string PageLinks::HelpDraft(
    const std::string& playerId, const std::function<std::string(std::string_view key)>& resolveText) const {
    const std::string sender = playerId.empty() ? "" : "Player ID: " + playerId + "\n";
    return "mailto:" + HelpAddress + "?subject=" + Escape(resolveText("settings.help.subject")) +
        "&body=" + Escape(sender + resolveText("settings.help.body"));
}

}  // namespace Pelmora::Bootstrap
