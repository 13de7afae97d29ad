#pragma once

#include <exception>
#include <string>
#include <string_view>

namespace Platform {

// What every failure of the game derives from. The message is exact and may be shown or compared;
// the parameter's name and the cause stand in fields of their own.
class Exception : public std::exception {
public:
    explicit Exception(std::string message, std::exception_ptr cause = nullptr)
        : message(std::move(message)), cause(std::move(cause)) {}

    const char* what() const noexcept override { return message.c_str(); }
    const std::exception_ptr& Cause() const noexcept { return cause; }
    // The kind of failure as it stands in messages and logs.
    virtual std::string_view Name() const noexcept = 0;

private:
    std::string message;
    std::exception_ptr cause;
};

// An argument that breaks a rule. Codecs catch this family.
class ArgumentException : public Exception {
public:
    explicit ArgumentException(std::string message, std::string parameter = {}, std::exception_ptr cause = nullptr)
        : Exception(std::move(message), std::move(cause)), parameter(std::move(parameter)) {}

    const std::string& Parameter() const noexcept { return parameter; }
    std::string_view Name() const noexcept override { return "ArgumentException"; }

private:
    std::string parameter;
};

class ArgumentNullException final : public ArgumentException {
public:
    explicit ArgumentNullException(std::string parameter)
        : ArgumentException("Value cannot be null.", std::move(parameter)) {}
    std::string_view Name() const noexcept override { return "ArgumentNullException"; }
};

class ArgumentOutOfRangeException final : public ArgumentException {
public:
    explicit ArgumentOutOfRangeException(
        std::string parameter, std::string message = "Specified argument was out of the range of valid values.")
        : ArgumentException(std::move(message), std::move(parameter)) {}
    std::string_view Name() const noexcept override { return "ArgumentOutOfRangeException"; }
};

// A failure that only has a message, under a name of its own.
#define PLATFORM_EXCEPTION(type, base)                    \
    class type : public base {                            \
    public:                                               \
        using base::base;                                 \
        std::string_view Name() const noexcept override { \
            return #type;                                 \
        }                                                 \
    }

PLATFORM_EXCEPTION(InvalidOperationException, Exception);  // the state or a rule does not allow the call
PLATFORM_EXCEPTION(ObjectDisposedException, InvalidOperationException);
PLATFORM_EXCEPTION(InvalidDataException, Exception);       // a document or stored data breaks its format
PLATFORM_EXCEPTION(KeyNotFoundException, Exception);
PLATFORM_EXCEPTION(OverflowException, Exception);
PLATFORM_EXCEPTION(FormatException, Exception);
PLATFORM_EXCEPTION(NotSupportedException, Exception);
PLATFORM_EXCEPTION(TimeoutException, Exception);
PLATFORM_EXCEPTION(IOException, Exception);
PLATFORM_EXCEPTION(FileNotFoundException, IOException);
PLATFORM_EXCEPTION(JsonException, Exception);

class OperationCanceledException final : public Exception {
public:
    explicit OperationCanceledException(std::string message = "The operation was canceled.")
        : Exception(std::move(message)) {}
    std::string_view Name() const noexcept override { return "OperationCanceledException"; }
};

// Fails with an InvalidDataException that tells the rule unless stored data keeps it.
inline void RequireData(bool isKept, std::string_view rule) {
    if (!isKept) throw InvalidDataException(std::string(rule));
}

// The message, and in brackets what it is about if the failure knows.
std::string MessageOf(const std::exception& failure);
// "Name: message" of any failure, for logs and error lines.
std::string Describe(const std::exception_ptr& failure);
// The failure's kind alone: its Name(), or "Exception" for one that is not ours.
std::string FailureName(const std::exception_ptr& failure);

}  // namespace Platform
