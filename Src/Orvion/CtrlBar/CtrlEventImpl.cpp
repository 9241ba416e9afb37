#include "Src/Orvion/CtrlBar/CtrlEventImpl.h"

#include "Client/Corva/Corva.h"
#include "Src/Include/PlayStat/ClickReports.h"

ICtrlEventImpl::~ICtrlEventImpl() {
    if (m_mediaCtrl) CheckUnadvise(SinkName());
}

void ICtrlEventImpl::AdviseMediaCtrl() {
    if (m_mediaCtrl) return;
    if (m_kind == MediaCtrlKind::Main) {
        m_mediaCtrl = ZV_GetMainMediaCtrl();
        CCtrlEvent::DispEventAdvise(m_mediaCtrl);
    } else {
        m_mediaCtrl = ZV_GetMovieTheaterMediaCtrl().Get();
        CMovieTheaterCtrlEvent::DispEventAdvise(m_mediaCtrl);
    }
    if (m_mediaCtrl) CheckAdvise(SinkName());
}

void ICtrlEventImpl::ReportClick(const wchar_t* element) const {
    if (m_kind == MediaCtrlKind::Main)
        ReportPlayControlClick(element);
    else
        ReportClickExposure(L"player", L"channel_page", L"Screening room", element, kClickEvent, L"Screening room");
}

const wchar_t* ICtrlEventImpl::SinkName() const {
    return m_kind == MediaCtrlKind::Main ? L"ICtrlEventImpl::CCtrlEvent" : L"ICtrlEventImpl::CMovieTheaterCtrlEvent";
}
