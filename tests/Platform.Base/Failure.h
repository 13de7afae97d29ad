#pragma once

#include <string>

#include "Platform.Base/Errors.h"

namespace Platform {

// What an action fails with: its message or, for a value out of its range, the parameter's name; "none" when it succeeds.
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
