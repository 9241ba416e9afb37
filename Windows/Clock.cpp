// Calendar time.
#include "Windows/Messages.h"

#include <chrono>
#include <ctime>

using namespace std::chrono;

namespace {

// File times count steps of 100 nanoseconds since 1601.
using FileTicks = duration<int64_t, std::ratio<1, 10'000'000>>;
constexpr sys_days kFileTimeStart = year{1601} / January / 1;

}  // namespace

void GetLocalTime(SYSTEMTIME* time) {
    if (!time) return;
    const int64_t now = GetUnixTimeMs();
    const std::time_t seconds = now / 1000;
    std::tm local{};
    localtime_r(&seconds, &local);
    *time = {.wYear = static_cast<WORD>(local.tm_year + 1900),
             .wMonth = static_cast<WORD>(local.tm_mon + 1),
             .wDayOfWeek = static_cast<WORD>(local.tm_wday),
             .wDay = static_cast<WORD>(local.tm_mday),
             .wHour = static_cast<WORD>(local.tm_hour),
             .wMinute = static_cast<WORD>(local.tm_min),
             .wSecond = static_cast<WORD>(local.tm_sec),
             .wMilliseconds = static_cast<WORD>(now % 1000)};
}

BOOL SystemTimeToFileTime(const SYSTEMTIME* time, FILETIME* ticks) {
    if (!time || !ticks) return FALSE;
    const year_month_day date{year{time->wYear}, month{time->wMonth}, day{time->wDay}};
    const bool isTime = time->wHour < 24 && time->wMinute < 60 && time->wSecond < 60 && time->wMilliseconds < 1000;
    if (time->wYear < 1601 || time->wYear > 30827 || !date.ok() || !isTime) return FALSE;
    const FileTicks since = sys_days(date) - kFileTimeStart + hours(time->wHour) + minutes(time->wMinute) +
                            seconds(time->wSecond) + milliseconds(time->wMilliseconds);
    *ticks = {.dwLowDateTime = static_cast<DWORD>(since.count()), .dwHighDateTime = static_cast<DWORD>(since.count() >> 32)};
    return TRUE;
}

BOOL FileTimeToSystemTime(const FILETIME* ticks, SYSTEMTIME* time) {
    if (!ticks || !time || ticks->dwHighDateTime > INT32_MAX) return FALSE;
    const FileTicks since(static_cast<int64_t>(ticks->dwHighDateTime) << 32 | ticks->dwLowDateTime);
    const days wholeDays = floor<days>(since);
    const year_month_day date(kFileTimeStart + wholeDays);
    const hh_mm_ss clock(floor<milliseconds>(since - wholeDays));
    *time = {.wYear = static_cast<WORD>(static_cast<int>(date.year())),
             .wMonth = static_cast<WORD>(static_cast<unsigned>(date.month())),
             .wDayOfWeek = static_cast<WORD>(weekday(kFileTimeStart + wholeDays).c_encoding()),
             .wDay = static_cast<WORD>(static_cast<unsigned>(date.day())),
             .wHour = static_cast<WORD>(clock.hours().count()),
             .wMinute = static_cast<WORD>(clock.minutes().count()),
             .wSecond = static_cast<WORD>(clock.seconds().count()),
             .wMilliseconds = static_cast<WORD>(clock.subseconds().count())};
    return TRUE;
}
