// The process: its libraries, named memory, events and the class registry.
#pragma once

#include "Windows/Com.h"

#include <map>
#include <string>

// Libraries live in one table by file name; a path's folder does not count. No entry means that the library is missing.
HINSTANCE LoadLibraryW(const wchar_t* path);
HINSTANCE GetModuleHandleW(const wchar_t* name);
void* GetProcAddress(HINSTANCE module, const char* name);
DWORD GetModuleFileNameW(HINSTANCE module, wchar_t* buffer, DWORD count);
// The return addresses on the caller's stack, the nearest first, and the library in which such an address lies.
WORD CaptureStackBackTrace(DWORD skipped, DWORD count, void** callers, DWORD* hash);
void* RtlPcToFileHeader(void* code, void** image);
BOOL GetWindowsVersion(DWORD* major, DWORD* minor, DWORD* build);

constexpr DWORD FILE_MAP_ALL_ACCESS = 0xF001F, PAGE_READWRITE = 4, INFINITE = 0xFFFFFFFF, WAIT_OBJECT_0 = 0, WAIT_TIMEOUT = 258,
                WAIT_FAILED = 0xFFFFFFFF;

DWORD GetCurrentProcessId();
// Named memory, shared by the modules of this process.
HANDLE CreateFileMappingW(HANDLE file, void* security, DWORD protect, DWORD sizeHigh, DWORD sizeLow, const wchar_t* name);
HANDLE OpenFileMappingW(DWORD access, BOOL inherit, const wchar_t* name);
void* MapViewOfFile(HANDLE mapping, DWORD access, DWORD offsetHigh, DWORD offsetLow, size_t size);
BOOL UnmapViewOfFile(const void* address);

// Events, for any thread.
HANDLE CreateEventW(void* security, BOOL manualReset, BOOL signalled, const wchar_t* name = nullptr);
HANDLE OpenEventW(DWORD access, BOOL inherit, const wchar_t* name);
BOOL SetEvent(HANDLE event);
DWORD WaitForSingleObject(HANDLE event, DWORD ms);

inline const HKEY HKEY_CLASSES_ROOT = reinterpret_cast<HKEY>(0x80000000);
inline const HKEY HKEY_CURRENT_USER = reinterpret_cast<HKEY>(0x80000001);
inline const HKEY HKEY_LOCAL_MACHINE = reinterpret_cast<HKEY>(0x80000002);
constexpr DWORD KEY_READ = 0x20019, KEY_WRITE = 0x20006, REG_SZ = 1, REG_DWORD = 4;
constexpr LONG ERROR_SUCCESS = 0, ERROR_FILE_NOT_FOUND = 2, ERROR_MORE_DATA = 234;

LONG RegCreateKeyExW(HKEY root, const wchar_t* path, DWORD reserved, const wchar_t* kind, DWORD options, DWORD access,
                     void* security, HKEY* key, DWORD* made);
LONG RegOpenKeyExW(HKEY root, const wchar_t* path, DWORD options, DWORD access, HKEY* key);
LONG RegSetValueExW(HKEY key, const wchar_t* name, DWORD reserved, DWORD type, const BYTE* data, DWORD size);
LONG RegQueryValueExW(HKEY key, const wchar_t* name, DWORD* reserved, DWORD* type, BYTE* data, DWORD* size);
LONG RegDeleteValueW(HKEY key, const wchar_t* name);
LONG RegDeleteTreeW(HKEY root, const wchar_t* path);
LONG RegCloseKey(HKEY key);
