#pragma once

#include <exception>
#include <functional>
#include <string>
#include <string_view>

namespace Platform {

enum class LogLevel { Info, Warning, Error };

// Writes a line to the developer's log. Any thread may call it.
void Log(LogLevel level, std::string_view source, std::string_view message);
// Logs the exception and its causes.
void LogFailure(std::string_view source, const std::exception_ptr& failure);
// Logs only the first of several equal failures, for code that may fail again in every frame.
void LogFailureOnce(std::string_view source, const std::exception_ptr& failure);

// Sends the log to `sink`, such as a test's list; an empty sink restores standard error.
using LogSink = std::function<void(LogLevel, std::string_view source, std::string_view message)>;
void SetLogSink(LogSink sink);

// The exit code for a program that prints: `result`, or 1 if some output could not be written, as on a full disk.
int ExitCode(int result);

}  // namespace Platform
