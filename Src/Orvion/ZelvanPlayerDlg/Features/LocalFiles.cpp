/*
 * Brings the user's own video files to the player in two ways. A file dropped on the window
 * reaches DropTarget, which turns its path into a launch text and plays that in this player. A
 * file chosen from a menu goes through OnOpenLocalFile, which opens a dialog in a fitting folder.
 * The feature object ties the drop target to the window for its own lifetime.
 */
#include "Src/Orvion/ZelvanPlayerDlg/Features/LocalFiles.h"

#include "Client/Corva/Corva.h"
#include "Client/Setupkit/Settings.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Client/ZelvanMainModule/MainModule.h"
#include "Src/Include/Dialogs/OpenVideoFile.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Windows/Desktop.h"
#include "Windows/Dialogs.h"
#include "Windows/Files.h"

namespace {

class DropTarget final : public IUnknownImpl<IDropTarget> {
public:
    explicit DropTarget(IPlayerWindow& player) : m_player(player) {}

private:
    HRESULT DragEnter(IDataObject*, DWORD keys, POINTL point, DWORD* effect) override { return DragOver(keys, point, effect); }
    HRESULT DragLeave() override { return S_OK; }

    HRESULT DragOver(DWORD, POINTL, DWORD* effect) override {
        // Offers a copy unless the window is disabled, as it is under a modal dialog.
        if (!effect) return E_POINTER;
        *effect = IsWindowEnabled(m_player.GetHwnd()) ? DROPEFFECT_COPY : DROPEFFECT_NONE;
        return S_OK;
    }

    HRESULT Drop(IDataObject* data, DWORD keys, POINTL point, DWORD* effect) override {
        // Repeats the check at the moment of the drop. The result is looked at before the effect
        // is read, since a failure means that effect is null.
        const HRESULT result = DragOver(keys, point, effect);
        if (FAILED(result) || *effect == DROPEFFECT_NONE) return result;
        FORMATETC format{.cfFormat = CF_HDROP};
        STGMEDIUM medium;
        if (!data || FAILED(data->GetData(&format, &medium))) return E_INVALIDARG;
        const auto files = reinterpret_cast<HDROP>(medium.hGlobal);
        // Takes the first file alone. The length leaves out the final null: "C:\a.mp4" gives a
        // string of 8, and 9 is passed next to make room for it.
        std::wstring path(DragQueryFileW(files, 0, nullptr, 0), L'\0');
        DragQueryFileW(files, 0, path.data(), static_cast<UINT>(path.size()) + 1);
        // The path is a copy by now, so the medium can go before the path is used.
        ReleaseStgMedium(&medium);

        IMainModuleService* const mainModule = GetSharedSibling<IMainModuleService>();
        CComBSTR launchText;
        // If the service, the file or the launch text is missing, nothing plays, yet the drop
        // still counts as done.
        if (mainModule && base::CheckFileExist(path.c_str()) &&
            SUCCEEDED(mainModule->GetLocalFileLaunchText(path.c_str(), &launchText)))
            m_player.PlayVideo(CString(launchText) + L"&openlocalfrm=opendrag");
        return S_OK;
    }

    IPlayerWindow& m_player;
};

class LocalFiles final : public PlayerFeature {
public:
    // The handle is kept so that the destructor revokes the same window that was registered.
    explicit LocalFiles(IPlayerWindow& player) : PlayerFeature(player), m_window(player.GetHwnd()) {
        DragAcceptFiles(m_window, TRUE);
        RegisterDragDrop(m_window, MakeCounted<DropTarget>(player));
    }
    // Ends OLE's hold on the target, which refers to the player and must not be called after it is
    // gone.
    ~LocalFiles() override { RevokeDragDrop(m_window); }

private:
    const HWND m_window;
};

}  // namespace

void OnOpenLocalFile(IPlayerWindow& player) {
    CComBSTR folder;
    // A missing service or setting leaves the folder empty, and the desktop is used instead.
    if (ISettings* settings = GetSharedSibling<ISettings>()) settings->GetConfigString(L"Setup", L"InportPath", &folder);
    wchar_t desktop[MAX_PATH]{};
    if (folder.IsEmpty()) SHGetFolderPathW(nullptr, CSIDL_DESKTOPDIRECTORY | CSIDL_FLAG_CREATE, nullptr, 0, desktop);
    const bool isTopmost = GetWindowLongW(player.GetHwnd(), GWL_EXSTYLE) & WS_EX_TOPMOST;
    // A topmost player becomes the dialog's owner, as a dialog without one would open beneath it.
    AskForVideoFile(isTopmost ? player.GetHwnd() : nullptr, folder.IsEmpty() ? desktop : folder.Text());
}

std::unique_ptr<PlayerFeature> MakeLocalFiles(IPlayerWindow& player) {
    return std::make_unique<LocalFiles>(player);
}
