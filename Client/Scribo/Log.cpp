/*
 * Builds one line from the time, level, place and text of an entry and hands it to the reader
 * under a lock. `isOpen` is atomic, so callers can skip formatting without taking that lock.
 */
#include "Client/Scribo/Log.h"

#include "Windows/Messages.h"

#include <string_view>

namespace {

// Held while the reader runs, so the reader must not write to the log or replace itself.
std::mutex mutex;
std::function<void(const std::wstring&)> logReader;
std::atomic<bool> isOpen = false;

// Levels start at 1, which leaves the first name unused.
constexpr const wchar_t* kLevelNames[] = {L"", L"info", L"warning", L"error"};

}  // namespace

bool IsLogOpen() {
    return isOpen;
}

void WriteLog(LogLevel level, const std::source_location& place, const std::wstring& text) {
    SYSTEMTIME time;
    GetLocalTime(&time);
    const std::string_view path = place.file_name();
    std::wstring line =
        FormatText(L"%02d:%02d:%02d.%03d %s %S:%u %s", time.wHour, time.wMinute, time.wSecond, time.wMilliseconds,
                   kLevelNames[static_cast<int>(level)], std::string(path.substr(path.rfind('/') + 1)), place.line(), text);
    // A text from outside must not look like entries of its own.
    const auto isControl = [](wchar_t c) { return c < 0x20 || (c >= 0x7F && c < 0xA0) || c == 0x2028 || c == 0x2029; };
    std::replace_if(line.begin(), line.end(), isControl, L' ');
    const std::lock_guard lock(mutex);
    // Tested again, as the log may have closed since the caller asked `IsLogOpen`.
    if (logReader) logReader(line);
}

void Standin::SetLogReader(std::function<void(const std::wstring& line)> reader) {
    const std::lock_guard lock(mutex);
    logReader = std::move(reader);
    isOpen = logReader != nullptr;
}
