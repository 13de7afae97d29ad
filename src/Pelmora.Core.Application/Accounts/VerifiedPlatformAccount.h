#pragma once

#include <array>
#include <memory>
#include <string>

#include "Platform.Base/EnumNames.h"

namespace Pelmora::Core::Application {

// The provider of the account that a player signs in with. Stored keys contain these numbers and names, so they must
// never change.
enum class PlatformAccountProvider { Apple = 0, Google = 1 };
constexpr auto EnumMembers(PlatformAccountProvider) {
    using enum PlatformAccountProvider;
    return std::array{Platform::EnumMember{Apple, "Apple"}, Platform::EnumMember{Google, "Google"}};
}

// An account that the online services have verified. To check whether two accounts are from the same sign-in, compare
// the pointers, not the fields.
struct VerifiedPlatformAccount {
    // Throws an ArgumentException if a text is blank or contains a control character.
    VerifiedPlatformAccount(
        PlatformAccountProvider provider, std::string platformSubject, std::string gamePlayerId, std::string bindingId);

    PlatformAccountProvider Provider;
    std::string PlatformSubject;  // the player's id with the provider
    std::string GamePlayerId;     // the player's id with the game's online services
    std::string BindingId;        // a hash of the provider, the online services, PlatformSubject and GamePlayerId
};
using PlatformAccount = std::shared_ptr<const VerifiedPlatformAccount>;

}  // namespace Pelmora::Core::Application
