/*
 * Builds an account and checks its three texts on the way, so construction fails before an account
 * with a blank text or a control character exists.
 */
#include "Pelmora.Core.Application/Accounts/VerifiedPlatformAccount.h"

#include "Platform.Base/Errors.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

namespace {

// Returns the text unchanged, without trimming, so that it can check inside the initializer list.
// `parameter` names the rejected argument in the exception.
std::string Checked(std::string text, std::string parameter) {
    if (Platform::IsBlank(text)) throw Platform::ArgumentException("A non-empty value is required.", parameter);
    if (Platform::HasControl(text)) throw Platform::ArgumentException("Control characters are not allowed.", parameter);
    return text;
}

}  // namespace

VerifiedPlatformAccount::VerifiedPlatformAccount(
    PlatformAccountProvider provider, std::string platformSubject, std::string gamePlayerId, std::string bindingId)
    : Provider(provider), PlatformSubject(Checked(std::move(platformSubject), "platformSubject")),
      GamePlayerId(Checked(std::move(gamePlayerId), "gamePlayerId")),
      BindingId(Checked(std::move(bindingId), "bindingId")) {}

}  // namespace Pelmora::Core::Application
