#include "Src/Include/Events/PlayerEvents.h"

namespace {

// True also where the control cannot be asked.
template <class Value, class Answer>
bool IsStill(const Value& said, HRESULT (ICtrl::*ask)(Answer*)) {
    const CComPtr<ICtrl> media = ZV_GetMainMediaCtrl();
    std::conditional_t<std::is_same_v<Answer, BSTR>, CComBSTR, Answer> now{};
    return !media || FAILED((media->*ask)(&now)) || Value(now) == said;
}

}  // namespace

void CCtrlEvent::TakeViewState(bool fullScreen) {
    if (IsStill(fullScreen, &ICtrl::IsFullScreen)) OnViewStateChanged(fullScreen);
}

void CCtrlEvent::TakeLiveDetail(const CString& pid) {
    if (IsStill(pid, &ICtrl::GetPid)) OnZelvanPlayerGetLiveDetailInfo(pid);
}

void CCtrlEvent::TakeStatus(LONG status) {
    if (IsStill(status, &ICtrl::GetPlayStatus)) OnZelvanPlayerStatus(status);
}

void CCtrlEvent::TakeSpeed(float rate) {
    if (IsStill(rate, &ICtrl::GetPlayRate)) OnPlaySpeedChanged(rate);
}
