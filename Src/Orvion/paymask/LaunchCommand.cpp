#include "Src/Orvion/paymask/LaunchCommand.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Dialogs/HintDlg.h"

CString GetCommandUrl(const CString& text, const wchar_t* key) {
    const CString url = base::URLDecodeUTF8(ToUtf8(GetCommandValue(text, key).Str()).c_str());
    return !url.IsEmpty() && business::CheckURLIsInWhiteList(url) ? url : CString();
}

bool IsStoreEdition() {
    return IsPortingAppPack() && CheckCertification();
}

void OpenStoreHint(HWND player) {
    CHintDlg box(player, L"当前版本为商店版本，暂时不支持VIP付费功能", L"Zelvan", CHintDlg::WarningIcon | CHintDlg::Ok);
    box.AdjustLayout(6);
    box.DoModal();
}
