/*
 * Checks that a logged failure becomes one line, which names its exception and then each nested
 * cause down to the innermost.
 */
#include <gtest/gtest.h>

#include "Platform.Base/Errors.h"
#include "Platform.Base/Log.h"

namespace Platform {
namespace {

TEST(Log, LogsAFailureWithItsCauses) {
    std::string lines;
    SetLogSink([&](LogLevel, std::string_view source, std::string_view message) {
        lines.append(source).append(": ").append(message).append("\n");
    });
    // Built from the inside out, because each exception takes its cause when it is created. A
    // standard exception is logged simply as "Exception".
    const auto disk = std::make_exception_ptr(std::runtime_error("disk"));
    const auto reading = std::make_exception_ptr(IOException("Could not read.", disk));
    LogFailure("save", std::make_exception_ptr(InvalidDataException("No save.", reading)));
    LogFailure("save", disk);
    // The sink refers to the local lines, so it must be removed before the test ends.
    SetLogSink({});
    EXPECT_EQ(lines,
        "save: InvalidDataException: No save. Cause: IOException: Could not read. Cause: Exception: disk\n"
        "save: Exception: disk\n");
}

}  // namespace
}  // namespace Platform
