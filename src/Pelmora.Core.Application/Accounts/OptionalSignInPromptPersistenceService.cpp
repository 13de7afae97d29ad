/*
 * Keeps a flag in the save that tells whether sign-in was offered. Both methods begin a
 * SaveGameTransaction and let Read check and interpret the node. MarkOfferedAsync commits only if
 * the flag is not yet set.
 */
#include "Pelmora.Core.Application/Accounts/OptionalSignInPromptPersistenceService.h"

#include "Pelmora.Core.Application/Persistence/Identifiers.h"
#include "Pelmora.Core.Application/Serialization/CanonicalJson.h"

namespace Pelmora::Core::Application {

using Platform::CancellationToken;
using Platform::RequireData;
using Platform::Task;

namespace {

constexpr std::string_view Node = "optionalSignInPrompt";
constexpr std::int64_t Version = 1;
constexpr std::string_view Schema = "schemaVersion", Offered = "offered";

bool Read(const SaveGameTransaction& save) {
    const auto* node = save.Document.Find({Node});
    // A save without the node counts as not offered.
    if (!node) return false;
    RequireData(node->IsObject(), "Sign-in prompt state must be a versioned object.");
    const auto version = node->ReadInteger(Schema), offered = node->ReadInteger(Offered);
    // Gives a newer version its own message. A missing version is an empty optional, which
    // compares as less than any number, so it passes here and fails the next check.
    if (version > Version)
        throw Platform::InvalidDataException(
            "Unsupported future sign-in prompt schema version: " + std::to_string(*version));
    RequireData(version == Version && CanonicalJson::HasOnlyProperties(*node, {Schema, Offered}) &&
            (offered == 0 || offered == 1),
        "Sign-in prompt fields are missing, unsupported or invalid.");
    return offered == 1;
}

}  // namespace

OptionalSignInPromptPersistenceService::OptionalSignInPromptPersistenceService(
    std::shared_ptr<ISaveRepository> repository, std::string installId)
    : access{std::move(repository), std::move(installId), "Sign-in prompt cannot load from SaveGame status {0}: {1}"} {
    // Checks the id in `access`, because the parameter has already been moved from.
    Identifiers::RequireInstallId(access.InstallId);
}

Task<bool> OptionalSignInPromptPersistenceService::HasBeenOfferedAsync(CancellationToken token) const {
    co_return Read(co_await SaveGameTransaction::BeginAsync(access, std::move(token)));
}

Task<> OptionalSignInPromptPersistenceService::MarkOfferedAsync(CancellationToken token) const {
    auto save = co_await SaveGameTransaction::BeginAsync(access, token);
    // Read throws on an invalid node, so such a node is not overwritten here.
    if (Read(save)) co_return;
    save.Document.Set({}, Node, JsonValue::Object({{Schema, Version}, {Offered, 1}}));
    co_await save.CommitAsync(std::move(token));
}

}  // namespace Pelmora::Core::Application
