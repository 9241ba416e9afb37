/*
 * Turns slider events into a tip text and a change of height. Hovering maps the slider's position
 * to a second and passes it to the tips, while entering, leaving and the bar's own showing set a
 * wanted height. GrowTo only records that height and starts a timer; OnTimer then moves the
 * container one unit per tick until it gets there, so a new wish in the middle of a movement
 * simply turns it round.
 */
#include "Src/Orvion/CtrlBar/SliderBarProgress.h"

#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Windows/Messages.h"

namespace {

constexpr UINT kGrowTimer = 1, kStepMs = 5, kSinkTimer = 2, kSinkMs = 3000;
constexpr LONG kRestingHeight = 27, kGrownHeight = 32, kSideMargin = -14;
constexpr LONG kTopOfResting = 26;  // it grows upwards, over the bar

CString FormatClock(const SYSTEMTIME& time) {
    return FormatText(L"%.2d:%.2d:%.2d", time.wHour, time.wMinute, time.wSecond);
}

}  // namespace

bool CSliderBarProgress::Create(IYWElement* container, const SliderTextures& textures) {
    if (!CQJYWSliderBar::Create(container, textures)) return false;
    m_container = container;
    m_events.Listen(m_element, SLIDERBAR_HOVER, [this](IYWElement*, IQKData* values) { OnHover(values); });
    m_events.Listen(m_element, SLIDERBAR_MOUSEENTER, [this](IYWElement*, IQKData*) {
        m_hovered = true;
        Expand();
    });
    m_events.Listen(m_element, SLIDERBAR_MOUSELEAVE, [this](IYWElement*, IQKData*) {
        // Cleared first, because Collapse does nothing while the pointer counts as being on the
        // slider.
        m_hovered = false;
        Collapse();
    });
    return true;
}

void CSliderBarProgress::SetEnabled(bool enabled) {
    Enable(enabled);
    SetCursor(enabled ? L"hand" : L"arrow");
    if (!enabled) HideTips();
}

void CSliderBarProgress::OnHover(IQKData* values) {
    if (m_duration <= 0) return;
    int seek = 0, total = 0;
    if (!values || values->GetInt(L"SliderBar_SeekProgress", &seek) != S_OK ||
        values->GetInt(L"SliderBar_TotalProgress", &total) != S_OK) {
        HideTips();
        return;
    }
    // With a duration of 7200, a seek of 250 out of 1000 gives second 1800. The product is taken
    // in 64 bits, as it could overflow an int.
    const int second = total ? static_cast<int>(int64_t{static_cast<int>(m_duration)} * seek / total) : 0;
    m_tips.ShowTips(second, GetTimeText(second), GetCursorPoint(), GetScreenRect());
}

CString CSliderBarProgress::GetTimeText(int second) const {
    if (m_mode == TimeMode::Position) return FormatText(L"%.2d:%.2d:%.2d", second / 3600, second / 60 % 60, second % 60);
    // A live's end is now.
    SYSTEMTIME now, point;
    FILETIME ticks;
    GetLocalTime(&now);
    // Both conversions treat the local time as if it were UTC, so it comes back unshifted.
    SystemTimeToFileTime(&now, &ticks);
    constexpr uint64_t kTicksOfSecond = 10'000'000;
    uint64_t time = uint64_t{ticks.dwHighDateTime} << 32 | ticks.dwLowDateTime;
    // A FILETIME counts units of 100 ns. With a duration of 3600, second 3000 lies 600 seconds
    // before now; a second past the end counts as now.
    time -= kTicksOfSecond * static_cast<uint64_t>(std::max(0, static_cast<int>(m_duration) - second));
    ticks = {static_cast<DWORD>(time), static_cast<DWORD>(time >> 32)};
    FileTimeToSystemTime(&ticks, &point);
    if (m_mode == TimeMode::Clock) return FormatClock(point);
    return FormatText(L"%.4d-%.2d-%.2d ", point.wYear, point.wMonth, point.wDay).c_str() + FormatClock(point);
}

void CSliderBarProgress::Expand() {
    // Repeated calls report once, until OnTimer reaches the wanted height or Collapse clears the
    // flag.
    if (!std::exchange(m_expanding, true)) ReportPlayControlClick(L"hover进度条");
    m_timers.Erase(kSinkTimer);
    GrowTo(kGrownHeight);
}

void CSliderBarProgress::Collapse() {
    if (m_held || m_hovered) return;
    m_expanding = false;
    RefreshDotButtonHover();
    GrowTo(kRestingHeight);
}

void CSliderBarProgress::OnBarShowStateChanged(bool shown) {
    GrowTo(shown ? kGrownHeight : kRestingHeight);
    if (shown) m_timers.SetInterval(kSinkTimer, kSinkMs);
}

void CSliderBarProgress::GrowTo(LONG height) {
    m_wantedHeight = height;
    if (height == kRestingHeight) m_timers.Erase(kSinkTimer);
    m_timers.SetInterval(kGrowTimer, kStepMs);
}

HRESULT CSliderBarProgress::OnTimer(UINT id) {
    // Each firing lowers the wanted height by one, so the slider sinks from 32 to 27 in five
    // steps, three seconds apart. At 27 GrowTo erases this timer, which keeps it from going lower.
    if (id == kSinkTimer) GrowTo(m_wantedHeight - 1);
    if (m_height == m_wantedHeight || !m_container) {
        m_expanding = false;
        m_timers.Erase(kGrowTimer);
        return S_OK;
    }
    m_height += m_height < m_wantedHeight ? 1 : -1;
    m_container->SetSize(0, m_height);
    // The top margin offsets the height, -1 at 27 and -6 at 32, so the lower edge stays at 26.
    m_container->SetMargin(kSideMargin, kTopOfResting - m_height, kSideMargin, 0);
    return S_OK;
}
