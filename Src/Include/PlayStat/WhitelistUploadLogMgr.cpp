#include "Src/Include/PlayStat/WhitelistUploadLogMgr.h"

#include "Client/Corva/Corva.h"
#include "Client/Keyway/Login.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Src/Include/Services/CurrentUser.h"
#include "Src/Include/Services/Json.h"
#include "Src/InternalInclude/Helpers/ModuleHold.h"
#include "Src/InternalInclude/Helpers/Tasks.h"
#include "Windows/Desktop.h"
#include "Windows/Messages.h"

namespace {

constexpr UINT kUpdateTimer = 1, kLoopTimer = 2;

bool IsClientVisible() {
    return IsWindowVisible(business::GetZelvanDlgHwnd()) || IsWindowVisible(business::GetZelvanPlayerDlgHwnd());
}

std::set<CString> ReadTexts(const Json::Value& list) {
    std::set<CString> texts;
    for (const Json::Value& item : list) {
        if (item.isConvertibleTo(Json::stringValue)) texts.insert(FromUtf8(item.asString()));
    }
    return texts;
}

UINT ToMilliseconds(int seconds) {
    constexpr int kMonth = 30 * 24 * 3600;
    return static_cast<UINT>(std::min(seconds, kMonth)) * 1000;
}

int ReadSeconds(const Json::Value& root, const char* name, int unset) {
    const int seconds = JsonInt(root, name);
    return seconds > 0 ? seconds : unset;
}

}  // namespace

CString UploadModuleLog(std::source_location place) {
    return business::RunUploadLogProcess(nullptr, TRUE, L"Orvion.dll", LogLevel::Information, FromUtf8(place.file_name()).c_str(),
                                         static_cast<int>(place.line()), FromUtf8(place.function_name()).c_str());
}

WhitelistUploadLogMgr& WhitelistUploadLogMgr::GetInstance() {
    return GetModuleObject<WhitelistUploadLogMgr>();
}

WhitelistUploadLogMgr::WhitelistUploadLogMgr() {
    OutlivePlayer();
    DispEventAdvise(CreateSibling<ILogin>(), L"WhitelistUploadLogMgr::CZelvanAppLoginEvent");
}

void WhitelistUploadLogMgr::OnLoginApp(ULONG status) {
    if (status == ILogin::kLoggedIn) m_vuid = GetUserVuid();
    if (status == ILogin::kLoggedOut) m_vuid.Empty();
}

void WhitelistUploadLogMgr::CheckUploadLog(UploadLogEvent event) {
    if (!std::exchange(m_configured, true)) ReadConfiguration();
    if (!IsMyselfInWhitelist()) return;
    if (event == UploadLogEvent::AtOnce) return UploadLog(true);
    // The windows have not finished changing yet.
    zv_async::PostTask([this, event] { event == UploadLogEvent::PlayerHidden ? OnHidden() : OnShown(); });
}

HRESULT WhitelistUploadLogMgr::OnTimer(UINT id) {
    if (id == kUpdateTimer) {
        ReadConfiguration();
    } else if (IsClientVisible()) {
        UploadLog(false);
    } else {
        m_timers.Erase(kLoopTimer);
        m_looping = false;
    }
    return S_OK;
}

// A configuration that cannot be read leaves the last one in force.
void WhitelistUploadLogMgr::ReadConfiguration() {
    const int updateSeconds = business::GetRemoteConfigInt32(L"pc_whitelist_upload_log_update_config_time", 600);
    if (std::exchange(m_updateSeconds, updateSeconds) != updateSeconds) {
        m_timers.Erase(kUpdateTimer);
        if (updateSeconds > 0) m_timers.SetInterval(kUpdateTimer, ToMilliseconds(updateSeconds));
    }

    m_vuid = GetUserVuid();
    const CString text = business::GetRemoteConfig(L"pc_whitelist_upload_log_user_config_json", L"");
    const Json::Value root = ParseJson(text).value_or(Json::Value());
    if (!root.isObject()) {
        LogInfo(L"parse lnk info error");
        return;
    }
    m_guids = ReadTexts(JsonItems(root, "guid_list"));
    m_vuids = ReadTexts(JsonItems(root, "vuid_list"));
    m_leastSeconds = ReadSeconds(root, "pc_whitelist_upload_log_min_freq_time", 600);
    m_loopSeconds = ReadSeconds(root, "pc_whitelist_show_main_interface_loop_upload_log_time", 3600);
    LogInfo(L"guidCnt[{}], vuidCnt[{}], uploadLogMinFreqTime[{}], showMainInterfaceLoopUploadLogTime[{}]", m_guids.size(),
            m_vuids.size(), m_leastSeconds, m_loopSeconds);
}

bool WhitelistUploadLogMgr::IsMyselfInWhitelist() const {
    const CString guid = GetUserGuid();
    return (!guid.IsEmpty() && m_guids.contains(guid)) || (!m_vuid.IsEmpty() && m_vuids.contains(m_vuid));
}

void WhitelistUploadLogMgr::UploadLog(bool force) {
    const uint64_t now = GetTickCount64();
    if (!IsMyselfInWhitelist()) return;
    if (!force && now - m_lastUpload < ToMilliseconds(m_leastSeconds)) {
        LogInfo(L"too short time");
        return;
    }
    const CString result = UploadModuleLog();
    business::ReportWhitelistUploadLogInfo(GetUserGuid(), m_vuid, result);
    m_lastUpload = now;
}

void WhitelistUploadLogMgr::OnHidden() {
    if (IsClientVisible()) return StartLoop();
    if (std::exchange(m_uploadedWhileHidden, true)) return;
    UploadLog(false);
    m_timers.Erase(kLoopTimer);
    m_looping = false;
}

void WhitelistUploadLogMgr::OnShown() {
    if (IsClientVisible()) StartLoop();
    if (std::exchange(m_uploadedWhileHidden, false)) UploadLog(false);
}

void WhitelistUploadLogMgr::StartLoop() {
    if (std::exchange(m_looping, true)) return;
    m_timers.SetInterval(kLoopTimer, ToMilliseconds(m_loopSeconds));
}
