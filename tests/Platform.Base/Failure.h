#pragma once

#include <string>

#include "Platform.Base/Errors.h"

namespace Platform {

// The message of the exception that the action throws; for an argument out of range, the parameter's name; "none" if
// the action throws nothing.
std::string FailureOf(const auto& action) {
    try {
        action();
    } catch (const ArgumentOutOfRangeException& error) {
        return error.Parameter();
    } catch (const Exception& error) {
        return error.what();
    }
    return "none";
}

}  // namespace Platform
