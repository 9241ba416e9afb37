// The program's log. Formats are those of FormatText. Passwords, tickets and other secrets stay out of it.
#pragma once

#include "Windows/Text.h"

#include <functional>
#include <source_location>

enum class LogLevel { Information = 1, Warning, Error };

// A format that knows where it stands.
struct LogFormat {
    LogFormat(const wchar_t* text, std::source_location place = std::source_location::current()) : text(text), place(place) {}
    const wchar_t* text;
    std::source_location place;
};

bool IsLogOpen();
void WriteLog(LogLevel level, const std::source_location& place, const std::wstring& text);

// Any thread. Without a reader nothing is formatted.
template <class... Arguments>
void LogInfo(const LogFormat& format, const Arguments&... arguments) {
    if (IsLogOpen()) WriteLog(LogLevel::Information, format.place, FormatText(format.text, arguments...));
}
template <class... Arguments>
void LogWarning(const LogFormat& format, const Arguments&... arguments) {
    if (IsLogOpen()) WriteLog(LogLevel::Warning, format.place, FormatText(format.text, arguments...));
}
template <class... Arguments>
void LogError(const LogFormat& format, const Arguments&... arguments) {
    if (IsLogOpen()) WriteLog(LogLevel::Error, format.place, FormatText(format.text, arguments...));
}

namespace Standin {

// Gets every entry as one line, from any thread, one at a time. Null closes the log.
void SetLogReader(std::function<void(const std::wstring& line)> reader);

}  // namespace Standin
