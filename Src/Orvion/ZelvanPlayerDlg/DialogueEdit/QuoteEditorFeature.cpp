// The quote button's side of the editor: the play rests while the editor is open.
#include "Client/Mercato/CurrentVideo.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Player/PlayerSeriesRecommend.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueEditMgr.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueRecommendTips.h"
#include "Windows/Messages.h"

namespace {

// Opens the quote editor from the button or from a hub topic and pauses the play meanwhile. Only a
// pause made here is undone, which m_pausedForEditor keeps track of. The tip at the button goes
// away on a click, a press on the caption or when the player leaves the screen.
class QuoteEditorFeature final : public PlayerFeature {
public:
    explicit QuoteEditorFeature(IPlayerWindow& player) : PlayerFeature(player) {
        m_hub.On(L"OnOpenDialogueDlg", [this] { OpenQuoteEditor(); });
        m_button.Attach(player.Require<IPlayerBars>().GetBarRoot(BarSide::Bottom), L"Btn_DialogueEdit");
        m_button.WhenClicked([this] { OpenQuoteEditor(); });
    }

private:
    void OpenQuoteEditor() {
        if (!m_player.GetView().onScreen) return;  // a page may ask at any time
        ReportClickExposure(L"player", L"player", L"play_control_area", L"点击台词分享", kClickEvent, L"台词分享按钮");
        // A video that was already paused is left alone and the flag stays unset, so closing the
        // editor does not start it.
        if (m_player.GetPlayState() == PLAYSTATE_PLAYING) {
            m_pausedForEditor = true;
            m_player.Execute(CommandId::PlayPause);
            m_player.Execute(CommandId::QuoteEditorOpened);
            if (!m_player.GetHwnd()) return;  // the host has ended it when it heard of the pause
        }
        // Made at the first opening and reused afterwards.
        if (!m_editor) m_editor.emplace([this] { Resume(); });
        // An editor that did not open will not be closed either, so the pause is undone right
        // here.
        if (!m_editor->Open(DescribeVideo())) return Resume();
        CloseSeriesRecommend();
        // Posted, not sent: the command is handled from the message queue, after this method has
        // returned to the message loop.
        PostMessageW(m_player.GetPlayCtrlHwnd(), WM_COMMAND, PLAYER_COMMAND_CAPTURE, 0);
        ReportClickExposure(L"player", L"dialogue_btn", L"", L"截台词按钮", kClickEvent, L"dialogue_btn");
    }

    // Collects what the editor needs to know of the current video. The duration is multiplied to
    // milliseconds, so 90 gives 90000. An empty caption key is only logged, and without a media or
    // play control the position or the size keeps its default.
    Dialogue::CDialogueEditMgr::Video DescribeVideo() {
        Dialogue::CDialogueEditMgr::Video video{.vid = business::ZV_GetIDFromIAllVideoInfo(L"vid"),
                                                .cid = business::ZV_GetIDFromIAllVideoInfo(L"cid"),
                                                .captionKey = business::GetCommonInfo(L"CaptionKey"),
                                                .durationMs = static_cast<int>(m_player.GetPlayStatus().duration * 1000)};
        if (video.captionKey.IsEmpty()) LogError(L"failed to get dialogue captionkey");
        if (ICtrl* const media = m_player.GetMediaCtrl()) {
            media->SetWindowHint(WINDOWHINT_QUOTE_EDITOR);
            media->GetCurrentPlayTime(&video.positionMs);
        }
        if (IPlayerCtrl* const play = m_player.GetPlayCtrl()) {
            play->GetVideoWidth(&video.size.cx);
            play->GetVideoHeight(&video.size.cy);
        }
        return video;
    }

    // Another video may have been started meanwhile.
    void Resume() {
        // The exchange comes first, so the flag is used up even when nothing is resumed, and a
        // second call does nothing. PlayPause toggles: sent to a video that is already playing, it
        // would stop it, hence the state test.
        if (!std::exchange(m_pausedForEditor, false) || m_player.GetPlayState() != PLAYSTATE_PAUSED) return;
        m_player.Execute(CommandId::PlayPause);
        m_player.Execute(CommandId::QuoteEditorClosed);
    }

    void OnCommandVisibleChanged(CommandId command, bool visible) override {
        if (command != CommandId::QuoteEditor || !visible) return;
        ReportExposure(L"dialogue_btn");
        m_tip.Offer(m_player.GetHwnd(), m_button.Get());
        // Offer may leave the tip without a window; the series recommendation gives way only to a
        // tip that is really there.
        if (m_tip.GetHwnd()) CloseSeriesRecommend();
    }

    void CloseSeriesRecommend() {
        if (ISeriesRecommend* series = m_player.Find<ISeriesRecommend>()) series->CloseSeriesRecommend();
    }

    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        // Acts only on the change from on screen to off screen. The tip is destroyed and not
        // brought back, while the editor is merely hidden and returns with the player.
        if (before.onScreen && !view.onScreen) m_tip.DestroyWindow();
        // A minimised player takes its windows along by itself.
        if (m_editor && !view.minimized) m_editor->SetTemporarilyHidden(!view.onScreen);
    }

    void OnWindowMessage(IYWElement*, const tagBaseArg& message) override {
        if (message.id == YWM_CLICK || message.id == YWM_CAPTIONDOWN) m_tip.DestroyWindow();
    }

    void OnUserClose() override {
        // Cleared before the editor closes, so that a Resume called by the closing finds nothing
        // to do and a player the user has closed does not start again.
        m_pausedForEditor = false;
        if (m_editor) m_editor->Close();
    }

    CQJYWElement<IYWFrame> m_button;
    std::optional<Dialogue::CDialogueEditMgr> m_editor;
    CDialogueRecommendTips m_tip;
    // Declared after the editor and so destroyed before it, since the topic's handler uses the
    // editor.
    HubTopics m_hub;
    // True from a pause made by OpenQuoteEditor until Resume or the user's close.
    bool m_pausedForEditor = false;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeQuoteEditor(IPlayerWindow& player) {
    return std::make_unique<QuoteEditorFeature>(player);
}
