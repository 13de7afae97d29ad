/*
 * Sends log lines to one replaceable sink, or to standard error if none is set. The other logging
 * functions build their text first and end in Log, whose lock also guards the change of the sink.
 */
#include "Platform.Base/Log.h"

#include <cstdio>
#include <mutex>
#include <set>
#include <string>

#include "Platform.Base/Errors.h"

namespace Platform {

namespace {

std::mutex sinkLock;
LogSink currentSink;

std::exception_ptr CauseOf(const std::exception_ptr& failure) {
    try {
        std::rethrow_exception(failure);
    } catch (const Exception& error) {
        return error.Cause();
    } catch (...) {
        return nullptr;
    }
}

// Describes the exception and all its causes.
std::string Explain(const std::exception_ptr& failure) {
    auto text = Describe(failure);
    // Follows the chain until an exception has no cause, for example "JsonException: a Cause:
    // IOException: b".
    for (auto cause = CauseOf(failure); cause; cause = CauseOf(cause)) text += " Cause: " + Describe(cause);
    return text;
}

}  // namespace

void Log(LogLevel level, std::string_view source, std::string_view message) {
    const std::scoped_lock lock(sinkLock);
    // The sink runs while the lock is held, so its calls never overlap. It must not call Log or
    // SetLogSink itself.
    if (currentSink) return currentSink(level, source, message);
    // The order must match LogLevel, whose values are the indices.
    constexpr const char* names[] = {"info", "warning", "error"};
    std::fprintf(stderr, "%s: %.*s: %.*s\n", names[static_cast<int>(level)], static_cast<int>(source.size()),
        source.data(), static_cast<int>(message.size()), message.data());
}

void LogOnce(LogLevel level, std::string_view source, std::string_view message) {
    static std::mutex lock;
    static std::set<std::string> known;
    {
        const std::scoped_lock held(lock);
        // The level is not part of the key. Texts stay in the set until the program ends, so a
        // message with a changing number is new each time.
        if (!known.insert(std::string(source) + ": " + std::string(message)).second) return;
    }
    Log(level, source, message);
}

void LogFailure(std::string_view source, const std::exception_ptr& failure) {
    Log(LogLevel::Error, source, Explain(failure));
}

void LogFailureOnce(std::string_view source, const std::exception_ptr& failure) {
    LogOnce(LogLevel::Error, source, Explain(failure));
}

void SetLogSink(LogSink sink) {
    const std::scoped_lock lock(sinkLock);
    currentSink = std::move(sink);
}

int ExitCode(int result) {
    // Flushes first, because an error may show only when buffered text is written. ferror also
    // reports earlier failures.
    if (std::fflush(stdout) == 0 && !std::ferror(stdout)) return result;
    Log(LogLevel::Error, "output", "Not all of it could be written.");
    return 1;
}

}  // namespace Platform
