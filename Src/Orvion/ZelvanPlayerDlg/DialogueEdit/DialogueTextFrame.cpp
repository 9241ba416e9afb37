/*
 * Surrounds the list of lines with its loading and error views, a button back to the first pick
 * and a short-lived tip. The owner drives it through SetState and List(), while the list reports
 * refused picks and a first pick out of view through callbacks wired in the constructor.
 */
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueTextFrame.h"

namespace Dialogue {

CDialogueTextFrame::CDialogueTextFrame(IYWElement* window, std::function<void(size_t, bool)> onPickChanged,
                                       std::function<void()> onRetry)
    : CQJYWFrame(window, L"DialogueFrame"),
      m_loading(Get(), L"LoadingTextFrm"),
      m_error(Get(), L"LoadiErrTextFrm"),
      m_tip(Get(), L"TextListTipsFrm"),
      m_backToTop(Get(), L"btn_BackToTop"),
      m_retry(Get(), L"Btn_RetryLoad"),
      m_list(Get(), {.onPickChanged = std::move(onPickChanged),
                     .onRefused = [this](CDialogueTextListView::Refusal refusal) { ShowLimitTip(refusal); },
                     .onFirstPickOutOfView = [this] { m_backToTop.SetHidden(false); }}) {
    m_backToTop.WhenClicked([this] { m_list.FocusOnFirstSelectItem(); });
    m_retry.WhenClicked(std::move(onRetry));
}

void CDialogueTextFrame::SetState(State state) {
    m_list.SetHidden(state != State::Loaded);
    m_loading.SetHidden(state != State::Loading);
    m_error.SetHidden(state != State::Failed);
    Enable(true);  // a picture may be on its way without lines; they can still be asked for again
}

void CDialogueTextFrame::Reset() {
    SetState(State::Idle);
    m_backToTop.SetHidden(true);
    // A null list counts as zero lines, so nothing is picked and onPickChanged isn't called.
    m_list.ResetDataInfo(nullptr, 0);
}

void CDialogueTextFrame::ShowLimitTip(CDialogueTextListView::Refusal refusal) {
    const bool tooMany = refusal == CDialogueTextListView::Refusal::TooMany;
    // The two texts differ in length, hence the two widths. The limit text belongs to the list's
    // current mode.
    m_tip.SetSize(tooMany ? 249 : 270, 70);
    CQJYWStatic(m_tip.Get(), L"tips").SetText(tooMany ? GetEdition(m_list.GetMode()).limitTip : L"至少选一句嘛，不然系统就懵了");
    m_tip.SetHidden(false);
    // The tip goes away by itself after 1000 ms.
    m_tipTimer.Start(1000, [this] { m_tip.SetHidden(true); });
}

}  // namespace Dialogue
