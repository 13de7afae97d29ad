/*
 * Declares a reader for a single text: construct it, then call ReadRoot once, which leaves the
 * cursor at the end. Its methods share the cursor and the stacks.
 */
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Pelmora.Core.Application/Serialization/JsonValue.h"

namespace Pelmora::Core::Application {

// Parses one JSON text; see CanonicalJson::Parse.
class JsonReader {
public:
    JsonReader(std::string_view json, int maximumDepth);
    JsonValue ReadRoot();

private:
    JsonValue ReadValue(int depth);
    JsonValue ReadObject(int depth);
    JsonValue ReadArray(int depth);
    Platform::SharedText ReadString();
    char32_t ReadCodePoint();
    unsigned ReadHexUnit();
    JsonValue ReadNumber();
    JsonValue ReadDecimal(std::string_view digits, std::string_view fraction, bool negative);
    JsonValue ReadWord(std::string_view word, JsonValue value);

    // Lets callers look ahead without testing for the end, since 0 matches no character they
    // search for.
    char Peek() const { return at == end ? '\0' : *at; }
    bool Take(char expected);
    void Expect(char expected);
    std::string_view TakeDigits();
    void SkipBlanks();
    [[noreturn]] void Fail(std::string_view reason) const;

    // The order matters: members are initialised as declared, and the constructor derives `at` and
    // `end` from `begin`.
    const char* begin;
    const char* at;
    const char* end;
    int maximumDepth;
    // Stacks with the content of the arrays and objects that are still being read.
    std::vector<JsonValue> items;
    std::vector<JsonMember> members;
};

}  // namespace Pelmora::Core::Application
