/*
 * Carries out Windows file, folder and settings calls on Linux. Callers' paths reach the system
 * through NativePath, and SHGetFolderPathW turns its answer back into backslashes. CreateFileW
 * puts a descriptor behind a handle, which the write, seek and truncate calls look up again.
 * Settings are read from the file at each call, and a change writes the whole file anew through
 * ReplaceWholeFile. Failed system calls leave their cause in errno, where GetLastError reads it.
 */
#include "Windows/Files.h"

#include "Windows/Handles.h"
#include "Windows/Process.h"
#include "Windows/Text.h"

#include <fcntl.h>
#include <glib.h>
#include <sys/stat.h>
#include <unistd.h>
#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <optional>
#include <utility>

namespace fs = std::filesystem;

namespace {

struct OpenFile : HandleObject {
    explicit OpenFile(int descriptor) : descriptor(descriptor) {}
    ~OpenFile() override { close(descriptor); }
    const int descriptor;
};

// Puts the error where GetLastError finds it; on success errno keeps its old value.
BOOL Done(const std::error_code& error) {
    if (error) errno = error.value();
    return !error;
}

// Callers look for a library's file before they load it.
bool IsRegisteredLibrary(const wchar_t* path) {
    wchar_t place[MAX_PATH];
    // The whole path must match, whatever the case, so a loaded module of the same name from
    // another folder does not count.
    const HINSTANCE module = GetModuleHandleW(path);
    return module && GetModuleFileNameW(module, place, MAX_PATH) &&
           strcasecmp(NativePath(place).c_str(), NativePath(path).c_str()) == 0;
}

CString Trimmed(const std::string& text, size_t start, size_t count = std::string::npos) {
    return CString(FromUtf8(text.substr(start, count))).Trim();
}

// Gives the first match, comparing section and key without case. A line that starts with [ counts
// as a section even if it holds an equals sign. "key=" gives an empty value, not a missing one.
std::optional<CString> FindProfileValue(const wchar_t* section, const wchar_t* key, const wchar_t* file) {
    const std::wstring wanted = FormatText(L"[%s]", section);
    std::ifstream lines(NativePath(file));
    bool inside = false;
    for (std::string line; std::getline(lines, line);) {
        const size_t equals = line.find('=');
        if (const CString head = Trimmed(line, 0); head.Left(1) == L"[")
            inside = head.CompareNoCase(wanted.c_str()) == 0;
        else if (inside && equals != std::string::npos && Trimmed(line, 0, equals).CompareNoCase(key) == 0)
            return Trimmed(line, equals + 1);
    }
    return {};
}

// Looks at the start only: "-5" and "12px" pass, "+5" and an empty text do not.
bool IsNumber(const wchar_t* text) {
    if (*text == L'-') ++text;
    return *text >= L'0' && *text <= L'9';
}

// The user's own choice, such as XDG_PICTURES_DIR="$HOME/Bilder".
std::string FindUserFolder(const std::string& home, const char* setting, const char* usual) {
    const char* settings = std::getenv("XDG_CONFIG_HOME");
    std::ifstream lines((settings && *settings ? settings : home + "/.config") + "/user-dirs.dirs");
    const std::string start = std::string(setting) + "=\"";
    for (std::string line; std::getline(lines, line);) {
        if (!line.starts_with(start)) continue;
        // Without a closing quote rfind meets the opening one, the count wraps to npos and the
        // rest of the line is taken.
        const std::string folder = line.substr(start.size(), line.rfind('"') - start.size());
        if (folder.starts_with("/")) return folder;
        // Drops $HOME but keeps its slash: $HOME/Bilder under /home/me gives /home/me/Bilder.
        if (folder.starts_with("$HOME/")) return home + folder.substr(5);
    }
    return home + "/" + usual;
}

}  // namespace

std::string NativePath(const wchar_t* path) {
    std::string native = ToUtf8(path ? path : L"");
    std::replace(native.begin(), native.end(), '\\', '/');
    // Of slashes side by side one stays, so a\/b and a//b both become a/b.
    native.erase(std::unique(native.begin(), native.end(), [](char a, char b) { return a == '/' && b == '/'; }), native.end());
    return native;
}

DWORD GetFileAttributesW(const wchar_t* path) {
    struct stat state;
    if (stat(NativePath(path).c_str(), &state) == 0)
        return S_ISDIR(state.st_mode) ? FILE_ATTRIBUTE_DIRECTORY : FILE_ATTRIBUTE_NORMAL;
    return path && IsRegisteredLibrary(path) ? FILE_ATTRIBUTE_NORMAL : INVALID_FILE_ATTRIBUTES;
}

std::string ReadWholeFile(const wchar_t* path) {
    const fs::path file = NativePath(path);
    std::error_code error;
    const uintmax_t size = fs::file_size(file, error);
    if (error) return {};
    std::string data(size, '\0');
    // A file that shrank since its size was taken makes read fail and gives an empty text rather
    // than a part.
    return std::ifstream(file, std::ios::binary).read(data.data(), static_cast<std::streamsize>(size)) ? data : "";
}

HANDLE CreateFileW(const wchar_t* path, DWORD, DWORD, void*, DWORD disposition, DWORD, HANDLE) {
    const int emptied = disposition == CREATE_ALWAYS ? O_TRUNC : 0;
    // Dispositions other than CREATE_ALWAYS keep the old content. O_CLOEXEC keeps the descriptor
    // from programs started later.
    const int descriptor = open(NativePath(path).c_str(), O_WRONLY | O_CREAT | O_CLOEXEC | emptied, 0666);
    return descriptor < 0 ? INVALID_HANDLE_VALUE : AddHandle(std::make_shared<OpenFile>(descriptor));
}

BOOL WriteFile(HANDLE handle, const void* data, DWORD size, DWORD* written, void*) {
    const auto file = FindHandle<OpenFile>(handle);
    DWORD done = 0;
    while (file && done < size) {
        // write may take less than asked, so the loop goes on behind `done`; an interruption by a
        // signal is no failure.
        const ssize_t count = write(file->descriptor, static_cast<const char*>(data) + done, size - done);
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) break;
        done += static_cast<DWORD>(count);
    }
    if (written) *written = done;
    return file && done == size;
}

BOOL SetFilePointerEx(HANDLE handle, int64_t distance, int64_t* position, DWORD) {
    const auto file = FindHandle<OpenFile>(handle);
    const off_t now = file ? lseek(file->descriptor, distance, SEEK_SET) : -1;
    if (position && now >= 0) *position = now;
    return now >= 0;
}

BOOL SetEndOfFile(HANDLE handle) {
    const auto file = FindHandle<OpenFile>(handle);
    // The end moves to the current position: after SetFilePointerEx to 100 the file has 100 bytes,
    // cut or filled with zeros.
    return file && ftruncate(file->descriptor, lseek(file->descriptor, 0, SEEK_CUR)) == 0;
}

// Later library calls may change errno, so this must be asked directly after the failure.
DWORD GetLastError() {
    return static_cast<DWORD>(errno);
}

BOOL DeleteFileW(const wchar_t* path) {
    return unlink(NativePath(path).c_str()) == 0;
}

BOOL MoveFileExW(const wchar_t* from, const wchar_t* to, DWORD flags) {
    if (!to) return flags & MOVEFILE_DELAY_UNTIL_REBOOT && DeleteFileW(from);  // there is no next start to wait for
    const std::string source = NativePath(from), target = NativePath(to);
    const bool replace = flags & MOVEFILE_REPLACE_EXISTING;
    // RENAME_NOREPLACE makes the check for an existing target and the rename one step.
    if (renameat2(AT_FDCWD, source.c_str(), AT_FDCWD, target.c_str(), replace ? 0 : RENAME_NOREPLACE) == 0) return TRUE;
    // A rename cannot cross file systems. The source is deleted only after the copy has succeeded.
    return errno == EXDEV && CopyFileW(from, to, !replace) && DeleteFileW(from);
}

BOOL CopyFileW(const wchar_t* from, const wchar_t* to, BOOL failIfExists) {
    std::error_code error;
    fs::copy_file(NativePath(from), NativePath(to), failIfExists ? fs::copy_options::none : fs::copy_options::overwrite_existing,
                  error);
    return Done(error);
}

UINT GetPrivateProfileIntW(const wchar_t* section, const wchar_t* key, INT defaultValue, const wchar_t* file) {
    const std::optional<CString> value = FindProfileValue(section, key, file);
    return static_cast<UINT>(value && IsNumber(*value) ? TextToInt(*value) : defaultValue);
}

bool ReplaceWholeFile(const wchar_t* path, const std::string& bytes) {
    // The draft lies beside the target because a rename works only within one file system; the
    // thread's id keeps two writers apart.
    const std::string target = NativePath(path), draft = target + '.' + std::to_string(gettid());
    std::ofstream file(draft, std::ios::binary);
    file << bytes;
    // Buffered bytes may fail as late as here, so `file` is tested after close.
    file.close();
    std::error_code error;
    if (file) fs::rename(draft, target, error);
    if (!file || error) unlink(draft.c_str());
    return file && Done(error);
}

// Copies the file line by line, puts the new entry directly below the section's header and leaves
// out the key's old lines: [A], x=1, y=2 with y=3 becomes [A], y=3, x=1. A second section of that
// name gets no second entry.
BOOL WritePrivateProfileStringW(const wchar_t* section, const wchar_t* key, const wchar_t* value, const wchar_t* file) {
    const std::wstring wanted = FormatText(L"[%s]", section);
    const std::string entry = ToUtf8(FormatText(L"%s=%s\n", key, value));
    std::ifstream lines(NativePath(file));
    if (!lines && errno != ENOENT) return FALSE;  // all other settings would be lost
    std::string text;
    bool inside = false, written = false;
    for (std::string line; std::getline(lines, line);) {
        const size_t equals = line.find('=');
        if (const CString head = Trimmed(line, 0); head.Left(1) == L"[")
            inside = head.CompareNoCase(wanted.c_str()) == 0;
        else if (inside && equals != std::string::npos && Trimmed(line, 0, equals).CompareNoCase(key) == 0)
            continue;
        text += line + '\n';
        if (inside && !std::exchange(written, true)) text += entry;
    }
    if (!written) text += ToUtf8(wanted) + '\n' + entry;
    return ReplaceWholeFile(file, text);
}

HRESULT SHGetFolderPathW(HWND, int folder, HANDLE, DWORD, wchar_t* path) {
    if (!path) return E_FAIL;
    const char* const home = g_get_home_dir();
    std::string found;
    switch (folder & ~CSIDL_FLAG_CREATE) {
        case CSIDL_DESKTOPDIRECTORY: found = FindUserFolder(home, "XDG_DESKTOP_DIR", "Desktop"); break;
        case CSIDL_MYPICTURES: found = FindUserFolder(home, "XDG_PICTURES_DIR", "Pictures"); break;
        default: return E_INVALIDARG;
    }
    std::error_code error;
    if (folder & CSIDL_FLAG_CREATE) fs::create_directories(found, error);
    std::wstring wide = FromUtf8(found);
    std::replace(wide.begin(), wide.end(), L'/', L'\\');
    // MAX_PATH includes the terminating zero, so 259 characters are the most that fit.
    if (!Done(error) || wide.size() >= MAX_PATH) return E_FAIL;
    std::wcscpy(path, wide.c_str());
    return S_OK;
}
