/*
 * Reports play time at a fixed interval while a timer runs. StartPlayProcessStat makes the timer
 * and notes the start, each OnTimer starts the next interval and sends a record, and
 * StopPlayProcessStat takes the timer down. A record joins the video, the pay type and the elapsed
 * time with a key computed for this user and moment.
 */
#include "Src/Include/PlayStat/VodPlayStat.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/Viduvade/MediaControl.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/Services/CurrentUser.h"
#include "Src/Include/Services/LoginType.h"
#include "Src/Include/Services/VideoInfoHelper.h"
#include "Windows/Messages.h"

#include <random>

namespace {

constexpr int kRecordSeconds = 300, kPlayRecord = 2;

// Proves that the record comes from this client.
std::wstring GetProof(const CString& vid) {
    const CString loginType = GetUserLoginType();
    const int64_t now = GetUnixTimeMs() / 1000;
    const std::string random = std::to_string(std::random_device()() % 32768);
    const CString vuid = loginType.IsEmpty() ? CString() : GetUserVuid();
    // The key is computed from the same time and random number that are sent as "cts" and
    // "randflag", so each must be read once and used for both.
    const std::string key =
        GetTallyInfoKey(kPlayRecord, now, ToUtf8(vuid.Str()), random, ToUtf8(GetUserGuid().Str()), ToUtf8(vid.Str()));
    return FormatText(L"&cky={}&cts={}&randflag={}&login_type={}", key, now, random,
                      loginType.IsEmpty() ? L"none" : loginType.Str());
}

}  // namespace

void CVodPlayStat::StartPlayProcessStat(const CString& vid) {
    // Set before the timer check: a call while the timer runs changes the video of later records
    // but keeps the start time and the interval.
    m_vid = vid;
    if (m_timer) return;
    if (const CComPtr<IZelvanCommand> command = GetCommuInst()) command->CreateTimerObject(&m_timer);
    if (!m_timer) return;
    DispEventAdvise(m_timer, L"CPlayProcessStat::CZelvanTimerEvent");
    m_startTime = GetTickCount64();
    m_timer->StartTimer(kRecordSeconds * 1000, &m_timerId);
}

void CVodPlayStat::StopPlayProcessStat() {
    if (!m_timer) return;
    // Clearing the id makes OnTimer ignore a late event that still carries the old one.
    m_timer->StopTimer(std::exchange(m_timerId, 0));
    DispEventUnadvise();
    m_timer->Shutdown();
    m_timer.Release();
}

void CVodPlayStat::OnTimer(LONG id) {
    if (id != m_timerId) return;
    m_timer->StartTimer(kRecordSeconds * 1000, &m_timerId);
    StatPlayTime();
}

void CVodPlayStat::StatPlayTime() {
    if (!IsUserLoggedIn()) {
        LogInfo(L"未登录,不统计在线时长");
        return;
    }
    // Counts from the start of the timer, so "abi" grows to about 300, 600 and 900 while "bi"
    // stays 300.
    const uint64_t watched = (GetTickCount64() - m_startTime) / 1000;
    CString record = FormatText(L"vid={}&platform=6&tpay={}&isvip={}&bi={}&abi={}&type=2&channel={}", m_vid,
                                zv_play_stat::GetPayType(), IsUserVip(), kRecordSeconds, watched, business::GetChannelInfo()) +
                     GetProof(m_vid);
    // One pass can leave pairs behind, as "&&&&" first becomes "&&", so it repeats until nothing
    // is replaced.
    while (record.Replace(L"&&", L"&") > 0) {
    }
    ReportStatistic(StatisticKind::PlayTime, record.Str());
}

int zv_play_stat::GetPayType() {
    constexpr int kFree = 0, kPreview = 1, kPaid = 2, kOther = 9;
    const auto video = business::GetCurrentVideo();
    if (!video || !video->needsPay) return kFree;
    const int type = GetCurrentPlayType();
    if (type == PLAYTYPE_VOD) return video->previewReason != 0 ? kPreview : kPaid;
    if (type == PLAYTYPE_LIVE) return IsUserVip() ? kPaid : kPreview;
    return kOther;
}
