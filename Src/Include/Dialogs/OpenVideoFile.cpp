#include "Src/Include/Dialogs/OpenVideoFile.h"

#include "Client/Corva/Corva.h"
#include "Client/Scribo/Log.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Events/ModalWindowNotifier.h"
#include "Src/Include/Services/PathUtils.h"
#include "Src/YWWrapper/ModalScope.h"
#include "Windows/Dialogs.h"
#include "Windows/Files.h"

void PlayVideoFile(const CString& path) {
    const CString extension = GetLowerExtension(path);
    // The extension is in lower case here, so ".ZVV" matches too. The path is encoded because an &
    // in it would otherwise end the parameter.
    const wchar_t* format =
        extension == L".zvv" || extension == L".url"
            ? L"zelvan://playlocal/file=%s&pathencoded=1"
            : L"zelvan://sso/localvideo=%s&Openlocalfrm=openrighttop&stag=player.play.localvideo&pathencoded=1";
    if (!OpenZelvan(FormatText(format, base::UrlEncode(path)).c_str()))
        LogError(L"[error]CCtrl::OnPlayLocal Create Nexa fail...");
}

void AskForVideoFile(HWND owner, const CString& folder) {
    wchar_t path[MAX_PATH]{};
    OPENFILENAMEW dialog{.hwndOwner = owner,
                         .lpstrFilter = GetVideoFilterStr(),
                         .lpstrFile = path,
                         .nMaxFile = MAX_PATH,
                         .lpstrInitialDir = folder,
                         .Flags = OFN_FILEMUSTEXIST};
    {
        // Both objects end with this block, before the play command goes out, and also on the
        // early return.
        const CModalScope others(owner);
        const CModalWindowNotifier modal(L"GetOpenFileName");
        // A path too long for the buffer ends here just like a cancel.
        if (!GetOpenFileNameW(&dialog)) return;
    }
    if (*path) PlayVideoFile(path);
}
