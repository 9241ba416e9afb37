/*
 * Passes the ticks of the main window's timers on to the geometry, the play state or the window
 * itself, and holds the two jobs the window does on its own. StartSizeReport notes the window's
 * size and starts the timer on which ReportSize sends it, so the statistics get the size at the
 * start and not the one at the tick. CheckCovered adds up the time under other windows from tick
 * to tick.
 */
#include "Client/Corva/Corva.h"
#include "Client/Scribo/Log.h"
#include "Client/Setupkit/Settings.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Services/SharedServices.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayState.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerGeometry.h"
#include "Src/Orvion/ZelvanPlayerDlg/PlayerTimers.h"
#include "Src/Orvion/ZelvanPlayerDlg/ZelvanPlayerDlg.h"
#include "Windows/Files.h"

void CZelvanPlayerDlg::OnTimer(UINT id) {
    switch (id) {
        case TIMER_SHOW_BARS:
            // The window may have been hidden since the timer was set; then the bars are not
            // brought up.
            if (IsWindowVisible()) m_geometry->ShowControlBars(true);
            break;
        case TIMER_SIZE_REPORT: ReportSize(); break;
        case TIMER_COVERED_CHECK: CheckCovered(); break;
        case TIMER_STOPPED: m_state->OnStoppedTimer(); break;
        case TIMER_LOADING: m_state->OnLoadingTimer(); break;
        case TIMER_SIZE_EVENT: m_state->OnSizeEventTimer(); break;
        default: break;
    }
}

void CZelvanPlayerDlg::StartSizeReport() {
    int seconds = 600;
    if (ISettings* settings = GetSharedSibling<ISettings>()) settings->GetConfigInt(L"statistic", L"ReportWndSizeTime", &seconds);
    const RECT rect = GetWindowRect();
    m_reportedSize = {Width(rect), Height(rect)};
    // A configured time of zero or less switches the report off. The 600 seconds above give 600000
    // ms.
    if (seconds > 0) SetTimeout(TIMER_SIZE_REPORT, static_cast<UINT>(seconds) * 1000);
}

void CZelvanPlayerDlg::ReportSize() const {
    IStatistic* statistic = GetStatisticInst();
    if (!statistic) return;
    const std::wstring item = FormatText(L"cmd=190&actionid=408&int1=%d&int2=%d&str1=%d&str2=%d", GetSystemMetrics(SM_CXSCREEN),
                                         GetSystemMetrics(SM_CYSCREEN), m_reportedSize.cx, m_reportedSize.cy);
    statistic->ReportItem(StatisticKind::Action, item.c_str());
}

// A player that other windows have covered for long flashes in the taskbar.
void CZelvanPlayerDlg::CheckCovered() {
    // Each covered tick adds 5 seconds and a single uncovered one starts again from 0. With the
    // default threshold of 600 it takes 120 covered ticks in a row, ten minutes, to flash.
    m_coveredSeconds = XJ_IsCoverByOtherWindow(m_hWnd) ? m_coveredSeconds + static_cast<int>(kCoveredCheckMs / 1000) : 0;
    const CString settings = base::GetModuleFolder() + L"zelvan.ini";
    if (m_coveredSeconds < static_cast<int>(GetPrivateProfileIntW(L"PlayerCover", L"ThresholdTime", 600, settings))) return;
    if (m_taskbar) m_taskbar->FlashButton();
    // Another full threshold has to pass before the next flash.
    m_coveredSeconds = 0;
}
