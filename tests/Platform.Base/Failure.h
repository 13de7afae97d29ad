#pragma once

#include <string>

#include "Platform.Base/Errors.h"

namespace Platform {

// Runs the action and returns the message of its exception, or "none" if there is none. For an
// ArgumentOutOfRangeException, returns the parameter's name.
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
