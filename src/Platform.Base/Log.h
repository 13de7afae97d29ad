#pragma once

#include <exception>
#include <functional>
#include <string>
#include <string_view>

namespace Platform {

enum class LogLevel { Info, Warning, Error };

// Writes a line to the developer's log. Any thread may call it.
void Log(LogLevel level, std::string_view source, std::string_view message);
// Like Log, but ignores a line that it has written before.
void LogOnce(LogLevel level, std::string_view source, std::string_view message);
// Logs the exception and its causes.
void LogFailure(std::string_view source, const std::exception_ptr& failure);
// Logs the exception only the first time, even if it is thrown in every frame.
void LogFailureOnce(std::string_view source, const std::exception_ptr& failure);

using LogSink = std::function<void(LogLevel, std::string_view source, std::string_view message)>;
// Sends all log lines to `sink`, or to standard error if it is empty.
void SetLogSink(LogSink sink);

// The program's exit code: `result`, or 1 if some output could not be written, as on a full disk.
int ExitCode(int result);

}  // namespace Platform
