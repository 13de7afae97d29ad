#pragma once

#include <array>
#include <memory>
#include <string>

#include "Platform.Base/EnumNames.h"

namespace Pelmora::Core::Application {

// With whom a player signs in. Stored keys hold the numbers and the names.
enum class PlatformAccountProvider { Apple = 0, Google = 1 };
constexpr auto EnumMembers(PlatformAccountProvider) {
    using enum PlatformAccountProvider;
    return std::array{Platform::EnumMember{Apple, "Apple"}, Platform::EnumMember{Google, "Google"}};
}

// An account for which the online services vouch. Two of the same content are two sign-ins: compare the pointers.
struct VerifiedPlatformAccount {
    // Fails with an ArgumentException for a text that is blank or holds a control character.
    VerifiedPlatformAccount(
        PlatformAccountProvider provider, std::string platformSubject, std::string gamePlayerId, std::string bindingId);

    PlatformAccountProvider Provider;
    std::string PlatformSubject;  // who the player is to the provider
    std::string GamePlayerId;     // and to the game's services
    std::string BindingId;        // stands for both, and for the services that know them
};
using PlatformAccount = std::shared_ptr<const VerifiedPlatformAccount>;

}  // namespace Pelmora::Core::Application
