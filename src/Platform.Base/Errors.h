#pragma once

#include <exception>
#include <string>
#include <string_view>

namespace Platform {

// The base class of the game's exceptions. The message does not contain the cause: see Cause().
class Exception : public std::exception {
public:
    explicit Exception(std::string message, std::exception_ptr cause = nullptr)
        : message(std::move(message)), cause(std::move(cause)) {}

    const char* what() const noexcept override { return message.c_str(); }
    const std::exception_ptr& Cause() const noexcept { return cause; }
    // The type's name, for messages and logs.
    virtual std::string_view Name() const noexcept = 0;

private:
    std::string message;
    std::exception_ptr cause;
};

// Thrown if an argument is invalid. Functions that read saves and other files catch this type and its subclasses, to
// report the file as damaged.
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

// Defines an exception type that differs from its base only by name.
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

// Throws an InvalidDataException if stored data is not valid. The message is the broken rule.
inline void RequireData(bool isValid, std::string_view rule) {
    if (!isValid) throw InvalidDataException(std::string(rule));
}

// The exception's message. An ArgumentException adds its parameter, as in "Value cannot be null. (text)".
std::string MessageOf(const std::exception& failure);
// Describes an exception for logs, as in "IOException: The disk is full."
std::string Describe(const std::exception_ptr& failure);
// The exception's Name(), or "Exception" if it is not one of the game's own exceptions.
std::string FailureName(const std::exception_ptr& failure);

}  // namespace Platform
