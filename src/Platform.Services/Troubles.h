#pragma once

#include <string_view>

namespace Platform {

struct KnownTrouble {
    std::string_view Name, Effect;
    bool NeedsNumber = false;
};

// The failures that developers can simulate, in tests or with `tools/services`.
inline constexpr KnownTrouble Troubles[] = {
    {"accounts.fail", "accounts fail with the code VALUE: 1 transport, 2 too late, 3 unavailable, others for good",
        true},
    {"cloud.offline", "the cloud save cannot be reached"},
    {"cloud.conflict", "somebody else has always changed what is to be saved"},
    {"cloud.lost-answer", "what is sent is stored, but the answer is lost"},
    {"cloud.blank-version", "the answer names no versions"},
    {"cloud.missing-version", "the answer says nothing of the key VALUE"},
    {"days.offline", "nobody knows the day"},
    {"days.answer", "the script says VALUE instead, such as {}"},
    {"days.shift", "the time is VALUE milliseconds later", true},
    {"days.keep-profile", "a player without an account is not forgotten yet"},
    {"ads.defaults", "all ads are switched off"},
    {"ads.off", "the switch VALUE is off, such as ads_rewarded_enabled"},
    {"ads.ask-first", "players are asked whether they want ads before they see one"},
    {"ads.no-fill", "there is no ad; VALUE: only for this unit or application key, such as rewarded"},
    {"ads.no-display", "an ad is there, but cannot be shown"},
    {"ads.no-reward", "an ad ends without its reward"},
    {"ads.late-reward", "the reward comes VALUE milliseconds after the player is back", true},
    {"ads.never-closes", "an ad does not say that it has ended"},
};

}  // namespace Platform
