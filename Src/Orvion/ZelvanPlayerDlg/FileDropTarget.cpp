/*
 * Takes files dragged over the player and plays the first one of a drop. DragOver alone decides
 * whether a drop is welcome, which is while the player's window is enabled; DragEnter and Drop
 * both ask it. Drop then reads the path from the data object and hands it to the player's road.
 */
#include "Src/Orvion/ZelvanPlayerDlg/FileDropTarget.h"

#include "Src/Orvion/ZelvanPlayerDlg/PlayRoad.h"
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"

HRESULT FileDropTarget::DragEnter(IDataObject*, DWORD keys, POINTL point, DWORD* effect) {
    return DragOver(keys, point, effect);
}

HRESULT FileDropTarget::DragOver(DWORD, POINTL, DWORD* effect) {
    if (!effect) return E_POINTER;
    *effect = IsWindowEnabled(m_player.GetHwnd()) ? DROPEFFECT_COPY : DROPEFFECT_NONE;
    return S_OK;
}

HRESULT FileDropTarget::Drop(IDataObject* data, DWORD keys, POINTL point, DWORD* effect) {
    // Asked again because the window may have been disabled since the last move of the mouse.
    const HRESULT result = DragOver(keys, point, effect);
    if (FAILED(result) || *effect == DROPEFFECT_NONE) return result;
    FORMATETC format{.cfFormat = CF_HDROP};
    STGMEDIUM medium;
    if (!data || FAILED(data->GetData(&format, &medium))) return E_INVALIDARG;
    const auto files = reinterpret_cast<HDROP>(medium.hGlobal);
    // The first call returns the length without the final null; the second gets one more, for the
    // null that the string already keeps room for. A path of 12 characters is read with a size of
    // 13.
    std::wstring path(DragQueryFileW(files, 0, nullptr, 0), L'\0');
    DragQueryFileW(files, 0, path.data(), static_cast<UINT>(path.size()) + 1);
    // The path has been copied by now; the drop handle must not be used after this.
    ReleaseStgMedium(&medium);
    m_player.Road().PlayFile(path.c_str(), L"&openlocalfrm=opendrag");
    return S_OK;
}
