// Tells the statistics every five minutes that a logged-in user is watching.
#pragma once

#include "Client/Fundus/Timer.h"
#include "Windows/Text.h"

class CVodPlayStat {
public:
    void StartPlayProcessStat(const CString& vid);  // while it runs, only the video changes
    void StopPlayProcessStat();

    HRESULT OnTimer(UINT id);

private:
    CQKTimerCallbackPtr<CVodPlayStat> m_timers{this};
    CString m_vid;
    uint64_t m_startTime = 0;  // 0: stopped
};

namespace zv_play_stat {

// 0 free, 1 preview, 2 paid, 9 neither on demand nor live.
int GetPayType();

}  // namespace zv_play_stat
