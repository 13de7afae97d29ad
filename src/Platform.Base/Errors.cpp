/*
 * Rethrows stored exceptions to learn their type and turns them into text. The pointers passed in
 * must not be null.
 */
#include "Platform.Base/Errors.h"

namespace Platform {

std::string FailureName(const std::exception_ptr& failure) {
    try {
        std::rethrow_exception(failure);
    } catch (const Exception& error) {
        return std::string(error.Name());
    } catch (...) {
        return "Exception";
    }
}

std::string MessageOf(const std::exception& failure) {
    // Null for other types of exception, which then give only their what().
    const auto* const refusal = dynamic_cast<const ArgumentException*>(&failure);
    const bool hasSubject = refusal && !refusal->Parameter().empty();
    return failure.what() + (hasSubject ? " (" + refusal->Parameter() + ')' : "");
}

std::string Describe(const std::exception_ptr& failure) {
    try {
        std::rethrow_exception(failure);
    } catch (const std::exception& error) {
        // A std::runtime_error with the text "x" gives "Exception: x", as FailureName knows only
        // types derived from Exception.
        return FailureName(failure) + ": " + MessageOf(error);
    } catch (...) {
        return "Exception";
    }
}

}  // namespace Platform
