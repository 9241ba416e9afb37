/*
 * Names and prepares the files the pictures go to, under the application's data folder. A working
 * file keeps the name it is given, so the old one is cleared before a new one is written. Saved
 * copies are named from title, time and a counter in the user's ini file, and the counter is moved
 * past names already on disk.
 */
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/PictureFiles.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Windows/Files.h"

namespace Dialogue {
namespace {

std::wstring FormatDialogueTime(UINT seconds) {
    // 3675 seconds give 1时1分15秒, while 75 give just 1分15秒.
    const std::wstring hours = seconds >= 3600 ? FormatText(L"{}时", seconds / 3600) : L"";
    return hours + FormatText(L"{}分{}秒", seconds % 3600 / 60, seconds % 60);
}

std::wstring MakeSafeForFileName(const CString& title) {
    constexpr int kMostCharacters = 50;  // leaves room for the rest of the name, however the disk encodes it
    constexpr std::wstring_view kForbidden = L"\\/:*?\"<>|";
    std::wstring name = title.Left(kMostCharacters).Str();
    std::ranges::replace_if(
        name, [&](wchar_t character) { return character < L' ' || kForbidden.find(character) != kForbidden.npos; }, L'_');
    if (name.starts_with(L'.')) name[0] = L'_';  // it would hide the file
    return name;
}

}  // namespace

CString GetWorkingFilePath(const wchar_t* name) {
    return GetAppDataPath() + L"Image\\" + name;
}

CString PrepareWorkingFile(const wchar_t* name) {
    const CString path = GetWorkingFilePath(name);
    // A file that something still holds open can't be deleted now, so Windows is asked to remove
    // it at the next restart.
    if (base::CheckFileExist(path) && !DeleteFileW(path)) MoveFileExW(path, nullptr, MOVEFILE_DELAY_UNTIL_REBOOT);
    base::CreateFileDirectory(path);
    return path;
}

bool SaveWorkingFile(const Picture& picture, PictureFormat format, const wchar_t* name) {
    return SaveBitmapFile(picture, format, PrepareWorkingFile(name));
}

CString MakeSavedName(const CString& title, UINT seconds, UINT id) {
    return FormatText(L"{}_{}_{}", MakeSafeForFileName(title), FormatDialogueTime(seconds), id);
}

CString GetSavedPicturePath(const CString& savedName) {
    return GetAppDataPath() + L"DialogueScreenShot\\" + savedName + L".jpg";
}

CString TakeSavedName(const CString& title, UINT seconds) {
    constexpr const wchar_t *kSection = L"DialogueScreenShot", *kKey = L"CurrentPicId";
    const CString settings = business::GetUserIniFilePath();
    // A missing counter reads as 0, so the first id is 1.
    UINT id = GetPrivateProfileIntW(kSection, kKey, 0, settings) + 1;
    // The counter may have been lost, but no picture may be.
    while (base::CheckFileExist(GetSavedPicturePath(MakeSavedName(title, seconds, id)))) ++id;
    // Stored before the name is handed out, so the next call starts above this id even if no file
    // is saved under it.
    WritePrivateProfileStringW(kSection, kKey, std::to_wstring(id).c_str(), settings);
    return MakeSavedName(title, seconds, id);
}

}  // namespace Dialogue
