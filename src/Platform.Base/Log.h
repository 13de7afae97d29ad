#pragma once

#include <exception>
#include <functional>
#include <string>
#include <string_view>

namespace Platform {

enum class LogLevel { Info, Warning, Error };

// One line in the developer's log; any thread may write.
void Log(LogLevel level, std::string_view source, std::string_view message);
// The failure and its causes.
void LogFailure(std::string_view source, const std::exception_ptr& failure);
// For what may fail again in every frame: only the first time is news.
void LogFailureOnce(std::string_view source, const std::exception_ptr& failure);

// Sends the log elsewhere (a test's list, say); an empty sink brings back standard error.
using LogSink = std::function<void(LogLevel, std::string_view source, std::string_view message)>;
void SetLogSink(LogSink sink);

// What a program that prints something returns: `result`, or 1 when not all of it could be written, as on a full disk.
int ExitCode(int result);

}  // namespace Platform
