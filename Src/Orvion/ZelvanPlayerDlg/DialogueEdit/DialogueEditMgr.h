// Opens the quote editor for a video, and brings it the lines and photos of the client's data library.
#pragma once

#include "Src/InternalInclude/Helpers/AliveToken.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueEditWindow.h"

namespace Dialogue {

class CDialogueEditMgr {
public:
    struct Video {
        CString vid{}, cid{}, captionKey{};
        int positionMs = 0, durationMs = 0;
        SIZE size{};
    };

    explicit CDialogueEditMgr(std::function<void()> onClosed);

    bool Open(const Video& video);
    void SetTemporarilyHidden(bool hidden) { m_window.SetTemporarilyHidden(hidden); }
    void Close() { m_window.Close(); }  // as the user does

private:
    void Request(const Video& video);
    void Retry();

    IDialogueInfoDetail* const m_details = GetDialogueInfoDetail();
    IDialoguePosterInfo* const m_posters = GetDialoguePosterInfo();
    AliveToken m_opening;
    CDialogueEditWindow m_window;
};

}  // namespace Dialogue
