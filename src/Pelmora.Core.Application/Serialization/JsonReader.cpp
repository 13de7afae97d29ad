/*
 * Parses JSON in one pass by recursive descent, with a cursor that moves from `begin` to `end`.
 * ReadValue picks a method by the next character; arrays and objects call it again for their
 * content and gather the results on two stacks shared by all levels. Each method leaves the cursor
 * just behind what it read, and the callers skip blanks and comments. Errors leave through Fail,
 * which adds the cursor's position.
 */
#include "Pelmora.Core.Application/Serialization/JsonReader.h"

#include <algorithm>
#include <iterator>

#include "Pelmora.Core.Application/Serialization/JsonNodes.h"
#include "Platform.Base/Text.h"

namespace Pelmora::Core::Application {

namespace {

constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";

// Decimal numbers have up to 96 bits, and up to 28 digits after the point.
constexpr std::string_view LargestDecimal = "79228162514264337593543950335";
constexpr std::size_t MaximumFraction = 28;
// Longer exponents are cut to this value digit by digit, so reading them cannot overflow.
constexpr std::int64_t MaximumExponent = 1000;

// Removes the elements of the stack from index `first` on, and returns them.
template <class T>
std::vector<T> TakeFrom(std::vector<T>& stack, std::size_t first) {
    // Elements before `first` stay, because they belong to outer arrays or objects that are not
    // finished.
    const auto start = stack.begin() + static_cast<std::ptrdiff_t>(first);
    std::vector<T> taken(std::move_iterator(start), std::move_iterator(stack.end()));
    stack.erase(start, stack.end());
    return taken;
}

bool IsDigit(char c) {
    return c >= '0' && c <= '9';
}

// Returns the character for an escape such as \n, given its letter; 0 if there is no such escape.
constexpr char EscapeMeaning(char letter) {
    switch (letter) {
        case '"':
        case '\\':
        case '/': return letter;
        case 'b': return '\b';
        case 'f': return '\f';
        case 'n': return '\n';
        case 'r': return '\r';
        case 't': return '\t';
        default: return 0;
    }
}

}  // namespace

// The reader keeps pointers into the text, not a copy, so the text must outlive it. A byte order
// mark is skipped but still counts in the positions of error messages.
JsonReader::JsonReader(std::string_view json, int maximumDepth)
    : begin(json.data()), at(begin), end(begin + json.size()), maximumDepth(maximumDepth) {
    if (json.starts_with(ByteOrderMark)) at += ByteOrderMark.size();
}

JsonValue JsonReader::ReadRoot() {
    SkipBlanks();
    auto root = ReadValue(1);
    SkipBlanks();
    // Catches leftovers such as the second value in "1 2", since ReadValue stops after the first.
    if (at != end) throw Platform::JsonException("Additional JSON content is not allowed.");
    return root;
}

JsonValue JsonReader::ReadValue(int depth) {
    switch (Peek()) {
        case '{': return ReadObject(depth);
        case '[': return ReadArray(depth);
        case '"': return ReadString();
        case 't': return ReadWord("true", true);
        case 'f': return ReadWord("false", false);
        case 'n': return ReadWord("null", {});
        // Anything else ends here too, including the end of the text, and ReadNumber then reports
        // a missing value.
        default: return ReadNumber();
    }
}

JsonValue JsonReader::ReadObject(int depth) {
    // Only arrays and objects count as levels: with a maximum of 1, [1] is accepted and [[1]] is
    // not. The limit also bounds the recursion.
    if (depth > maximumDepth) Fail("Too many levels");
    Expect('{');
    SkipBlanks();
    const std::size_t first = members.size();  // members before this index belong to outer objects
    bool ordered = true;
    if (!Take('}')) {
        do {
            SkipBlanks();
            if (Peek() != '"') Fail("A member name is missing");
            auto name = ReadString();
            const bool isFirst = members.size() == first;
            // Compares each name with the one before. An equal name clears the flag as well, so
            // the search for duplicates below is skipped only when there can be none.
            ordered = ordered && (isFirst || Platform::CompareOrdinal(members.back().Name, name) < 0);
            SkipBlanks();
            Expect(':');
            SkipBlanks();
            auto value = ReadValue(depth + 1);
            // The value is read before the push. Inner objects have then taken their own members
            // off the stack, and its top is again this object's previous member.
            members.push_back({std::move(name), std::move(value)});
            SkipBlanks();
        } while (Take(','));
        Expect('}');
    }
    auto* object = new JsonValue::ObjectNode(TakeFrom(members, first), ordered);
    JsonValue value(JsonValue::Tag::Object, object);
    if (!ordered) {  // sorted names cannot repeat
        std::vector<std::string_view> names;
        for (const auto& member : object->Members) names.push_back(member.Name);
        // Sorts views of the names, not the members, which keep the order of the text until
        // Canonicalize.
        std::ranges::sort(names);
        if (std::ranges::adjacent_find(names) != names.end()) Fail("A member name occurs twice");
    }
    return value;
}

JsonValue JsonReader::ReadArray(int depth) {
    if (depth > maximumDepth) Fail("Too many levels");
    Expect('[');
    SkipBlanks();
    const std::size_t first = items.size();  // items before this index belong to outer arrays
    if (!Take(']')) {
        do {
            SkipBlanks();
            // For [1,[2,3]] the stack holds 1 when the inner array starts at index 1. That array
            // pushes 2 and 3, takes both off, and is then pushed itself behind the 1.
            items.push_back(ReadValue(depth + 1));
            SkipBlanks();
        } while (Take(','));
        Expect(']');
    }
    return JsonValue::Array(TakeFrom(items, first));
}

Platform::SharedText JsonReader::ReadString() {
    std::string unescaped;
    ++at;  // the opening quotation mark
    while (true) {
        const char* start = at;
        // Stops at a quotation mark, a backslash, a control character or a byte that is not ASCII.
        at = std::find_if_not(at, end, IsPlainCharacter);
        if (Peek() == '"' && unescaped.empty()) {  // without escapes, the text is used as it is
            const std::string_view text(start, at);
            ++at;
            return text;
        }
        unescaped.append(start, at);
        // Has to come before `*at` is read below. Peek returns 0 both at the end and for a zero
        // byte in the text, so only this comparison tells them apart.
        if (at == end) Fail("A string does not end");
        if (Take('"')) return unescaped;
        if (Take('\\')) {
            if (const char meaning = EscapeMeaning(Peek())) {
                unescaped += meaning;
                ++at;
            } else {
                // ReadCodePoint moves the cursor itself, unlike the branch above. It also refuses
                // unknown letters and a text that ends after the backslash.
                Platform::AppendCodePoint(unescaped, ReadCodePoint());
            }
        } else {
            if (static_cast<unsigned char>(*at) < 0x20) Fail("A control character stands in a string");
            std::string_view rest(at, end);  // begins with a character that is not ASCII
            Platform::AppendCodePoint(unescaped, Platform::TakeCodePoint(rest));
            // The view now begins behind the decoded character, and the cursor follows it.
            at = rest.data();
        }
    }
}

char32_t JsonReader::ReadCodePoint() {
    if (!Take('u')) Fail("An escape is unknown");
    const char32_t unit = ReadHexUnit();
    const bool isSurrogate = unit >= 0xD800 && unit < 0xE000;
    if (!isSurrogate) return unit;
    // Replaces half a surrogate pair, because it is not a character.
    constexpr char32_t replacement = 0xFFFD;
    const bool isFirstHalf = unit < 0xDC00;
    const bool escapeFollows = std::string_view(at, end).starts_with("\\u");
    if (!isFirstHalf || !escapeFollows) return replacement;
    const char* second = at;
    at += 2;
    const char32_t low = ReadHexUnit();
    // Each half carries 10 bits. For D83D and DE00 this is 0x10000 + 0xF400 + 0x200 = 0x1F600.
    if (low >= 0xDC00 && low < 0xE000) return 0x10000 + ((unit - 0xD800) << 10) + (low - 0xDC00);
    // The second escape is not the other half, so the cursor goes back and the escape is read as a
    // character of its own: D83D and then 0041 give the replacement and "A".
    at = second;
    return replacement;
}

unsigned JsonReader::ReadHexUnit() {
    unsigned unit = 0;
    for (int i = 0; i < 4; ++i, ++at) {
        const char c = Peek();
        if (IsDigit(c)) unit = unit * 16 + static_cast<unsigned>(c - '0');
        else if (c >= 'a' && c <= 'f') unit = unit * 16 + static_cast<unsigned>(c - 'a' + 10);
        else if (c >= 'A' && c <= 'F') unit = unit * 16 + static_cast<unsigned>(c - 'A' + 10);
        else Fail("An escape needs four hexadecimal digits");
    }
    return unit;
}

std::string_view JsonReader::TakeDigits() {
    const char* start = at;
    while (at != end && IsDigit(*at)) ++at;
    if (start == at) Fail("A digit is missing");
    return {start, at};
}

JsonValue JsonReader::ReadNumber() {
    const char* start = at;
    const bool negative = Take('-');
    if (!IsDigit(Peek())) Fail("A value is missing");
    const auto digits = TakeDigits();
    // "0" and "0.5" pass, because their whole part is a single digit; "07" and "-01" do not.
    if (digits.size() > 1 && digits.front() == '0') Fail("A number begins with a needless zero");
    if (Peek() == '.' || Peek() == 'e' || Peek() == 'E') {
        const auto fraction = Take('.') ? TakeDigits() : std::string_view();
        return ReadDecimal(digits, fraction, negative);
    }
    // Integers that do not fit, such as 9223372036854775808, keep their digits as text instead of
    // losing precision.
    if (const auto number = Platform::ParseInteger<std::int64_t>({start, at})) return *number;
    return JsonValue::Digits(std::string_view(start, at));
}

// Brings equal decimals to one text: 1.50 and 15e-1 both become "1.5", and 1e2 becomes "100.0". At
// least one digit stands on each side of the point.
JsonValue JsonReader::ReadDecimal(std::string_view digits, std::string_view fraction, bool negative) {
    std::int64_t exponent = 0;
    if (Take('e') || Take('E')) {
        const bool isExponentNegative = Take('-');
        if (!isExponentNegative) Take('+');
        for (const char digit : TakeDigits()) exponent = std::min(MaximumExponent, exponent * 10 + (digit - '0'));
        if (isExponentNegative) exponent = -exponent;
    }
    // `row` has the digits without leading zeros, and `point` is the decimal point's position: "125" and 2 for 12.5.
    std::string row = std::string(digits) + std::string(fraction);
    // If all digits are zero, the search finds nothing and the whole row is erased. The result is
    // then "0.0", without a sign and whatever the exponent.
    const auto zeros = std::min(row.find_first_not_of('0'), row.size());
    row.erase(0, zeros);
    // For 0.05 the row "005" loses two zeros and becomes "5", and `point` is 1 - 2 = -1.
    auto point = row.empty() ? 0 : std::ssize(digits) - static_cast<std::int64_t>(zeros) + exponent;
    while (!row.empty() && row.back() == '0') row.pop_back();
    if (point < 0) {  // for 0.001, `row` is "1" and `point` is -2: adds two zeros
        const auto zerosAfterPoint = static_cast<std::size_t>(-point);
        // Adds at most MaximumFraction + 1 zeros, because a number with that many is refused below.
        row.insert(0, std::min(zerosAfterPoint, MaximumFraction + 1), '0');
        point = 0;
    }
    const auto whole = static_cast<std::size_t>(point);
    // Must precede the resize below, which it keeps to 29 digits: 1e1000 has `point` 1001 and is
    // refused here.
    if (whole > LargestDecimal.size()) Fail("A number is out of range");
    if (row.size() < whole) row.resize(whole, '0');
    // Both texts have 29 digits and no leading zeros, so comparing them as text orders them as
    // numbers.
    const bool isTooLarge = whole == LargestDecimal.size() && std::string_view(row).substr(0, whole) > LargestDecimal;
    const bool isTooPrecise = row.size() - whole > MaximumFraction;
    if (isTooLarge || isTooPrecise) Fail("A number is out of range");

    std::string text = negative && !row.empty() ? "-" : "";
    text += whole ? row.substr(0, whole) : "0";
    text += '.';
    text += row.size() > whole ? row.substr(whole) : "0";
    return JsonValue::Digits(text);
}

JsonValue JsonReader::ReadWord(std::string_view word, JsonValue value) {
    // What follows the word is not checked here: in "truex" the x is refused by the caller, which
    // expects a comma, a bracket or the end.
    if (!std::string_view(at, end).starts_with(word)) Fail("A word is unknown");
    at += word.size();
    return value;
}

bool JsonReader::Take(char expected) {
    if (at == end || *at != expected) return false;
    ++at;
    return true;
}

void JsonReader::Expect(char expected) {
    if (!Take(expected)) Fail(std::string("\"") + expected + "\" is missing");
}

void JsonReader::SkipBlanks() {
    while (at != end) {
        if (*at == ' ' || *at == '\n' || *at == '\r' || *at == '\t') {
            ++at;
        } else if (*at == '/') {
            const std::string_view rest(at, end);
            const bool isLineComment = rest.starts_with("//");
            if (!isLineComment && !rest.starts_with("/*")) return;
            const std::string_view mark = isLineComment ? "\n" : "*/";
            const auto close = rest.find(mark, 2);
            const bool isClosed = close != std::string_view::npos;
            if (!isClosed && !isLineComment) Fail("A comment does not end");
            // A line comment may end with the text instead of a line break.
            at = isClosed ? at + close + mark.size() : end;
        } else {
            return;
        }
    }
}

void JsonReader::Fail(std::string_view reason) const {
    throw Platform::JsonException(std::string(reason) + " at byte " + std::to_string(at - begin) + ".");
}

}  // namespace Pelmora::Core::Application
