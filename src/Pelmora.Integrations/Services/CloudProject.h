#pragma once

#include <string_view>

namespace Pelmora::Integrations {

// What the online services know the game as. Accounts and saves are bound to it, so it never changes.
struct CloudProject {
    static constexpr std::string_view Id = "7e1c9a52-3b64-4f0d-8a17-5d2e60c4b9f3";
    static constexpr std::string_view Environment = "local";
};

}  // namespace Pelmora::Integrations
