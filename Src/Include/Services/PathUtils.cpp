#include "Src/Include/Services/PathUtils.h"

void NormalizePathSeparators(CString& path) {
    path.Replace(L"/", L"\\");
    while (path.Replace(L"\\\\", L"\\") > 0) {
    }
}

void AppendBackslash(CString& path) {
    path += L'\\';
    NormalizePathSeparators(path);
}

CString GetLowerExtension(const CString& path) {
    const int dot = path.ReverseFind(L'.');
    return path.Mid(dot < 0 ? 0 : dot).MakeLower();
}
