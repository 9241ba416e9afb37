// Files, folders and settings files. Paths inside the module use backslashes; only these functions translate them.
#pragma once

#include "Windows/Types.h"

#include <string>

constexpr DWORD GENERIC_WRITE = 0x40000000, CREATE_ALWAYS = 2, OPEN_ALWAYS = 4, FILE_BEGIN = 0;
constexpr DWORD MAX_PATH = 260;  // room for a path, in characters
constexpr DWORD FILE_ATTRIBUTE_DIRECTORY = 0x10, FILE_ATTRIBUTE_NORMAL = 0x80, INVALID_FILE_ATTRIBUTES = 0xFFFFFFFF;
constexpr DWORD MOVEFILE_REPLACE_EXISTING = 1, MOVEFILE_DELAY_UNTIL_REBOOT = 4;
constexpr int CSIDL_DESKTOPDIRECTORY = 16, CSIDL_MYPICTURES = 39, CSIDL_FLAG_CREATE = 0x8000;

// For std::ifstream and C libraries: slashes and UTF-8.
std::string NativePath(const wchar_t* path);
DWORD GetFileAttributesW(const wchar_t* path);
std::string ReadWholeFile(const wchar_t* path);  // empty when it cannot be read
// Writes beside the file and renames, so that nobody ever reads a part.
bool ReplaceWholeFile(const wchar_t* path, const std::string& bytes);

// Files to write.
HANDLE CreateFileW(const wchar_t* path, DWORD access, DWORD share, void* security, DWORD disposition, DWORD flags,
                   HANDLE model = nullptr);
BOOL WriteFile(HANDLE file, const void* data, DWORD size, DWORD* written, void* overlapped = nullptr);
BOOL SetFilePointerEx(HANDLE file, int64_t distance, int64_t* position, DWORD origin);
BOOL SetEndOfFile(HANDLE file);
BOOL CloseHandle(HANDLE handle);  // files, events, named memory
DWORD GetLastError();             // of this thread, for the log

BOOL DeleteFileW(const wchar_t* path);
BOOL MoveFileExW(const wchar_t* from, const wchar_t* to, DWORD flags);
BOOL CopyFileW(const wchar_t* from, const wchar_t* to, BOOL failIfExists);
UINT GetPrivateProfileIntW(const wchar_t* section, const wchar_t* key, INT defaultValue, const wchar_t* file);
BOOL WritePrivateProfileStringW(const wchar_t* section, const wchar_t* key, const wchar_t* value, const wchar_t* file);
HRESULT SHGetFolderPathW(HWND owner, int folder, HANDLE token, DWORD flags, wchar_t* path);
