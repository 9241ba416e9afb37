// Where the editor keeps its pictures: working files that each generation replaces, and numbered copies that stay.
#pragma once

#include "Client/Skia/SaveBitmap.h"
#include "Windows/Text.h"

namespace Dialogue {

CString GetWorkingFilePath(const wchar_t* name);
// Takes the old file away and makes the folder. Answers the path.
CString PrepareWorkingFile(const wchar_t* name);
bool SaveWorkingFile(const Picture& picture, PictureFormat format, const wchar_t* name);

CString MakeSavedName(const CString& title, UINT seconds, UINT id);  // "title_1分15秒_7"
CString GetSavedPicturePath(const CString& savedName);
CString TakeSavedName(const CString& title, UINT seconds);  // with the next free id

}  // namespace Dialogue
