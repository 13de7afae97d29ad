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

std::string Describe(const std::exception_ptr& failure) {
    try {
        std::rethrow_exception(failure);
    } catch (const std::exception& error) {
        return FailureName(failure) + ": " + error.what();
    } catch (...) {
        return "Exception";
    }
}

}  // namespace Platform
