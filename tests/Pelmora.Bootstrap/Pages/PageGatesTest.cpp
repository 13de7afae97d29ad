/*
 * Turns the flags of a PageGates object into a line of words, one for each allowed action, and
 * compares it with the line expected for that state. The cases start from a loaded home page and
 * change only the flags that make up their state. Because the whole line is compared, an action
 * that is wrongly allowed fails a case just like one that is wrongly blocked. The expected words
 * must stand in the order in which Allowed asks its questions.
 */
#include <functional>
#include <string>

#include <gtest/gtest.h>

#include "Pelmora.Bootstrap/Pages/PageGates.h"

namespace Pelmora::Bootstrap {
namespace {

// Returns one word for each action that the player may take in a state.
std::string Allowed(const PageGates& gates) {
    std::string words;
    // Puts a space only between words, so "leave" and "cook" give "leave cook", and a state that
    // allows nothing gives an empty string.
    const auto add = [&](const char* word, bool allowed) {
        if (allowed) words += (words.empty() ? "" : " ") + std::string(word);
    };
    add("leave", gates.CanLeaveScope());
    add("finish", gates.CanResolveHomeSourceOperation());
    add("navigate", gates.CanNavigateHome());
    add("exchange", gates.CanOpenWalletCommerce());
    // This gate answers the opposite question, whether input is blocked, so it is negated to fit
    // the others.
    add("cook", !gates.BlocksWalletCommerceInput());
    add("page", gates.PageTakesInput());
    add("settings", gates.CanActOnSettings());
    add("language", gates.CanUseLanguageList());
    add("panel", gates.CanUsePanel());
    add("reward", gates.CanUseReward());
    add("sign-out", gates.CanLeaveAccount());
    add("reload", gates.CanRetryWallet());
    add("celebrate", gates.CanCelebrate());
    return words;
}

TEST(PageGatesTest, OpenPopupsAndUnfinishedOperationsBlockOtherActions) {
    const struct {
        const char* State;
        std::function<void(PageGates&)> Change;
        const char* Allowed;
    } cases[] = {
        {"home at rest", [](auto&) {}, "leave finish navigate exchange cook page celebrate"},
        {"not loaded yet", [](auto& g) { g.Loaded = false; }, "leave cook page celebrate"},
        {"disposed", [](auto& g) { g.Disposed = true; }, "cook page celebrate"},
        {"the screen below is busy", [](auto& g) { g.HostReady = false; }, "leave finish cook page celebrate"},
        {"a save runs", [](auto& g) { g.Working = true; }, "page"},
        {"the cloud is being applied", [](auto& g) { g.CloudWorking = true; }, "page"},
        {"a question about the cloud", [](auto& g) { g.CloudCovers = true; }, ""},
        {"exchange open", [](auto& g) { g.PanelOpen = true; }, "panel"},
        {"exchange open while saving", [](auto& g) { g.PanelOpen = g.Working = true; }, ""},
        {"exchange open without a wallet", [](auto& g) { g.PanelOpen = g.WalletUnknown = true; }, "panel"},
        {"gift open", [](auto& g) { g.RewardOpen = true; }, "reward"},
        {"gift open without a wallet", [](auto& g) { g.RewardOpen = g.WalletUnknown = true; }, ""},
        {"an exchange without an answer", [](auto& g) { g.ExchangeUnresolved = true; }, "exchange page celebrate"},
        {"a journey without an answer", [](auto& g) { g.ChangeUnresolved = true; }, "cook page celebrate"},
        {"wallet unknown", [](auto& g) { g.WalletUnknown = true; }, "page reload celebrate"},
        {"settings",
            [](auto& g) {
                // Leaving home takes away "finish" and "navigate", and the open settings add
                // "settings".
                g.AtHome = false;
                g.SettingsOpen = true;
            },
            "leave exchange cook page settings celebrate"},
        {"settings without a wallet",
            [](auto& g) {
                // Without a wallet, "leave", "exchange" and "cook" go and "reload" comes, but the
                // settings themselves stay usable.
                g.AtHome = false;
                g.SettingsOpen = g.WalletUnknown = true;
            },
            "page settings reload celebrate"},
        {"settings while saving",
            [](auto& g) {
                // The settings keep taking input during a save, so that several switches can be
                // pressed in a row.
                g.AtHome = false;
                g.SettingsOpen = g.Working = true;
            },
            "page settings"},
        {"languages",
            [](auto& g) {
                // The list lies over the settings, so even "settings" and "page" are blocked until
                // it closes.
                g.AtHome = false;
                g.SettingsOpen = g.LanguageListOpen = true;
            },
            "language"},
        {"languages while saving", [](auto& g) { g.LanguageListOpen = g.Working = true; }, ""},
        {"account options",
            [](auto& g) {
                g.AtHome = false;
                g.SettingsOpen = g.AccountOpen = true;
            },
            "sign-out"},
        {"account options without a wallet", [](auto& g) { g.AccountOpen = g.WalletUnknown = true; }, ""},
        {"daily rewards",
            [](auto& g) {
                // As long as the wallet is known, PageNeedsWallet makes no difference: the words
                // are the same as for travel.
                g.AtHome = false;
                g.PageNeedsWallet = true;
            },
            "leave exchange cook page celebrate"},
        {"daily rewards without a wallet",
            [](auto& g) {
                // Here the flag matters. Compared with travel without a wallet, "page" is missing,
                // so the player can only reload the wallet while celebrations go on.
                g.AtHome = false;
                g.PageNeedsWallet = g.WalletUnknown = true;
            },
            "reload celebrate"},
        {"travel loading", [](auto& g) { g.AtHome = g.HostReady = false; }, "leave cook page celebrate"},
        {"travel", [](auto& g) { g.AtHome = false; }, "leave exchange cook page celebrate"},
        {"travel without a wallet",
            [](auto& g) {
                g.AtHome = false;
                g.WalletUnknown = true;
            },
            "page reload celebrate"},
    };
    for (const auto& [state, change, allowed] : cases) {
        // A new object for each case keeps the flags of one state out of the next. Loaded is set
        // here because the table describes changes to a loaded home, and the case "not loaded yet"
        // clears it again.
        PageGates gates{.Loaded = true};
        change(gates);
        EXPECT_EQ(Allowed(gates), allowed) << state;
    }
}

}  // namespace
}  // namespace Pelmora::Bootstrap
