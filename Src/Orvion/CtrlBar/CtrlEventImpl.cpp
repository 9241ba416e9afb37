/*
 * Connects a volume control to the media control of its kind and words its click reports to match.
 */
#include "Src/Orvion/CtrlBar/CtrlEventImpl.h"

#include "Src/Include/PlayStat/ClickReports.h"

void ICtrlEventImpl::AdviseMediaCtrl() {
    // Keeps a second call from advising twice; while the pointer is empty, each call tries again.
    if (m_mediaCtrl) return;
    if (m_kind == MediaCtrlKind::Main) {
        m_mediaCtrl = ZV_GetMainMediaCtrl();
        CCtrlEvent::DispEventAdvise(m_mediaCtrl, L"ICtrlEventImpl::CCtrlEvent");
    } else {
        m_mediaCtrl = ZV_GetMovieTheaterMediaCtrl().Get();
        CMovieTheaterCtrlEvent::DispEventAdvise(m_mediaCtrl, L"ICtrlEventImpl::CMovieTheaterCtrlEvent");
    }
}

void ICtrlEventImpl::ReportClick(const wchar_t* element) const {
    if (m_kind == MediaCtrlKind::Main)
        ReportPlayControlClick(element);
    else
        ReportClickExposure(L"player", L"channel_page", L"Screening room", element, kClickEvent, L"Screening room");
}
