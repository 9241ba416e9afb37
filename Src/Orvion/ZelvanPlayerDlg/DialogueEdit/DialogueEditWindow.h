// The quote editor's window. It stands over the player, which takes no input meanwhile, and ties its four frames together.
#pragma once

#include "Client/Larder/Dialogue.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/Edition.h"
#include "Src/YWWrapper/ModalScope.h"
#include "Src/YWWrapper/QJYWWindow.h"

namespace Dialogue {

class CDialogueEditWindow final : public CQJYWWindow {
public:
    struct Events {
        std::function<void()> onClosed;  // by the user; the window stays for the next time
        std::function<void()> onRetry;
    };
    explicit CDialogueEditWindow(Events events);
    ~CDialogueEditWindow() override;

    // Makes the window unless it is there. All other operations need it.
    bool Init();
    void ResetData();
    void Show();
    void SetTemporarilyHidden(bool hidden);  // the editor stays open, and can be closed, meanwhile

    void SetVideo(SIZE size, uint32_t positionMs);
    void ResetTextLoading();
    void SetDialogueInfo(const std::shared_ptr<DialogueInfoData>& data);  // null: the lines cannot be had
    void SetPosterPhotoInfo(const DialoguePosterPhotoInfo& info);
    void SelectTab(Mode mode);

private:
    struct Frames;
    enum class Presence { Closed, Shown, TemporarilyHidden };

    bool PreMessage(IYWElement* source, const tagBaseArg& message) override;
    bool OnMessage(IYWElement* source, const tagBaseArg& message) override;
    bool OnUserClose() override;
    void OnDestroy() override;

    void UseMarginsForLines(bool narrow);
    void OnCommand(FrameCommand command, INT_PTR object);
    void TakeFramePicture(std::string_view picture);
    void ApplyFramePicture();

    const Events m_events;
    std::unique_ptr<Frames> m_frames;
    Presence m_presence = Presence::Closed;
    std::optional<CModalScope> m_others;                                     // while it is open
    const CComPtr<IQKBuffer> m_framePicture = Util::Data::MakeQKBuffer({});  // what the video showed at the opening
    std::shared_ptr<DialogueInfoData> m_data;
    double m_aspect = 1;  // height by width
    uint32_t m_openPosition = 0;
    std::optional<POINT> m_dragPoint;
};

}  // namespace Dialogue
