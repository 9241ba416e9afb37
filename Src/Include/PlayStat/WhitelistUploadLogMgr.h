// Uploads the client's logs by itself, but only for devices and users that the remote configuration names.
#pragma once

#include "Client/Fundus/Timer.h"
#include "Src/Include/Events/ClientEvents.h"
#include "Windows/Text.h"

#include <set>
#include <source_location>

// Has the client upload the module's log, and answers how that went.
CString UploadModuleLog(std::source_location place = std::source_location::current());

enum class UploadLogEvent { AtOnce, PlayerHidden, PlayerShown };

class WhitelistUploadLogMgr final : private CZelvanAppLoginEvent {
public:
    static WhitelistUploadLogMgr& GetInstance();
    WhitelistUploadLogMgr();

    // Logs go when the client's windows have been hidden, when they come back, and now and then while one is visible.
    void CheckUploadLog(UploadLogEvent event);

    HRESULT OnTimer(UINT id);

private:
    void OnLoginApp(ULONG status) override;

    void ReadConfiguration();
    bool IsMyselfInWhitelist() const;
    void UploadLog(bool force);
    void OnHidden();
    void OnShown();
    void StartLoop();

    CQKTimerCallbackPtr<WhitelistUploadLogMgr> m_timers{this};
    std::set<CString> m_guids, m_vuids;
    CString m_vuid;  // empty: nobody is logged in
    int m_updateSeconds = 0, m_leastSeconds = 600, m_loopSeconds = 3600;
    uint64_t m_lastUpload = 0;
    bool m_configured = false, m_uploadedWhileHidden = false, m_looping = false;
};
