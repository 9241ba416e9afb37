// Tells the statistics every five minutes that a logged-in user is watching.
#pragma once

#include "Client/Corva/TimerObject.h"
#include "Src/Include/Events/ClientEvents.h"

class CVodPlayStat final : private CZelvanTimerEvent {
public:
    ~CVodPlayStat() { StopPlayProcessStat(); }

    void StartPlayProcessStat(const CString& vid);  // while it runs, only the video changes
    void StopPlayProcessStat();

private:
    void OnTimer(LONG id) override;
    void StatPlayTime();

    CComPtr<IZelvanTimer> m_timer;  // null: stopped
    int m_timerId = 0;
    CString m_vid;
    uint64_t m_startTime = 0;
};

namespace zv_play_stat {

// 0 free, 1 preview, 2 paid, 9 neither on demand nor live.
int GetPayType();

}  // namespace zv_play_stat
