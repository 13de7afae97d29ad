/*
 * Lists the names under which the services simulate failures, with a text for people who choose
 * among them. ServiceStore::MakeTrouble looks a name up here and refuses one that is not listed,
 * so a new failure needs an entry before it can be switched on. The services then ask for it by
 * the same name.
 */
#pragma once

#include <string_view>

namespace Platform {

struct KnownTrouble {
    // VALUE in an Effect stands for the text that is stored with the trouble.
    std::string_view Name, Effect;
    // If true, MakeTrouble refuses a value that is not a 64-bit integer, so `trouble days.shift`
    // without a number fails: its default is "yes". An empty value still passes, as it switches
    // the trouble off.
    bool NeedsNumber = false;
};

// The failures that developers can simulate, in tests or with `tools/services`.
inline constexpr KnownTrouble Troubles[] = {
    {"accounts.fail",
        "most account requests fail with the code VALUE: 1 no connection, 2 timeout, 3 unavailable, 100 refused", true},
    {"cloud.offline", "the cloud save cannot be reached"},
    {"cloud.conflict", "the cloud save refuses each change, as if another device had changed it first"},
    {"cloud.lost-answer", "the cloud save stores each change, but the game gets a timeout instead of the answer"},
    {"cloud.blank-version", "after a change of the cloud save, all versions in the answer are empty"},
    {"cloud.missing-version", "after a change of the cloud save, the answer lacks the version of the key VALUE"},
    {"days.offline", "the server date cannot be requested"},
    {"days.answer", "the service for the server date answers VALUE, such as {}"},
    {"days.shift", "the server's clock is VALUE milliseconds ahead", true},
    {"days.keep-profile", "a player without an account cannot be deleted yet, and therefore cannot sign in to one"},
    {"ads.defaults", "all ads are switched off"},
    {"ads.off", "the switch VALUE is off, such as ads_rewarded_enabled"},
    {"ads.ask-first", "players are asked whether they want ads before they see one"},
    {"ads.no-fill", "no ad is available; with VALUE, only for this ad unit or application key, such as rewarded"},
    {"ads.no-display", "an ad is loaded, but cannot be shown"},
    {"ads.no-reward", "the player gets no reward for an ad"},
    {"ads.late-reward", "the reward comes VALUE milliseconds after the player has returned to the game", true},
    {"ads.never-closes", "the game is not told that an ad has ended"},
};

}  // namespace Platform
