/*
 * Checks how a save remembers that the player was offered to sign in, using a save in memory. One
 * test records the offer and compares the exact payload and revision. The other feeds stored
 * states to the reader and compares the failure messages.
 */
#include <gtest/gtest.h>

#include "Pelmora.Core.Application/Accounts/OptionalSignInPromptPersistenceService.h"
#include "Pelmora.Core.Application/Persistence/MemorySave.h"

namespace Pelmora::Core::Application {
namespace {

using Platform::MainQueue::Await;

TEST(OptionalSignInPromptTests, SaveRecordsThatThePlayerWasAsked) {
    MemorySave save(R"({"settings":{"locale":"ja"}})");
    const auto prompt = std::make_shared<OptionalSignInPromptPersistenceService>(save.Repository, "abc");
    EXPECT_FALSE(Await(prompt->HasBeenOfferedAsync()));
    // The second call finds the offer already recorded and must leave the save as it is, which the
    // revision below shows.
    for (int times = 0; times < 2; ++times) Await(prompt->MarkOfferedAsync());
    EXPECT_TRUE(Await(prompt->HasBeenOfferedAsync()));
    EXPECT_EQ(save.Payload(), R"({"optionalSignInPrompt":{"offered":1,"schemaVersion":1},"settings":{"locale":"ja"}})");
    EXPECT_EQ(Await(save.Repository->LoadAsync()).Envelope->Revision(), 5) << "written once";
}

TEST(OptionalSignInPromptTests, RefusesInvalidStoredData) {
    // An empty `Failure` means that the state can be read. A state without a version is reported
    // as a field error, not as one from a future version.
    const struct {
        const char *Stored, *Failure;
    } cases[] = {
        {R"({"schemaVersion":1,"offered":0})", ""},
        {R"([1])", "Sign-in prompt state must be a versioned object."},
        {R"({"schemaVersion":2,"offered":1})", "Unsupported future sign-in prompt schema version: 2"},
        {R"({"schemaVersion":1,"offered":2})", "Sign-in prompt fields are missing, unsupported or invalid."},
        {R"({"schemaVersion":1,"offered":1,"extra":0})", "Sign-in prompt fields are missing, unsupported or invalid."},
        {R"({"offered":1})", "Sign-in prompt fields are missing, unsupported or invalid."},
    };
    for (const auto& [stored, failure] : cases) {
        // The stored text goes in as raw JSON, so a case can also be an array.
        MemorySave save(std::string(R"({"optionalSignInPrompt":)") + stored + "}");
        const auto prompt = std::make_shared<OptionalSignInPromptPersistenceService>(save.Repository, "abc");
        EXPECT_EQ(MessageOf(prompt->HasBeenOfferedAsync()), failure) << stored;
    }
}

}  // namespace
}  // namespace Pelmora::Core::Application
