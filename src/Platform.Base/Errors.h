#pragma once

#include <exception>
#include <string>
#include <string_view>

namespace Platform {

// The base class of the game's exceptions. The message can be shown or compared as it is: the parameter's name and the
// cause are stored separately.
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

// Thrown for an argument that breaks a rule. Code that reads documents catches this type and its subclasses.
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

// Throws an InvalidDataException with the text of the rule if stored data breaks the rule.
inline void RequireData(bool isKept, std::string_view rule) {
    if (!isKept) throw InvalidDataException(std::string(rule));
}

// The exception's message; for an ArgumentException, the parameter's name follows in brackets.
std::string MessageOf(const std::exception& failure);
// "Name: message" of any exception, for logs and error lines.
std::string Describe(const std::exception_ptr& failure);
// The Name() of the exception, or "Exception" for a type that is not derived from Platform::Exception.
std::string FailureName(const std::exception_ptr& failure);

}  // namespace Platform
