// Names and ids that the client's modules share.
#pragma once

#include "Client/Corva/Corva.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Services/Configuration.h"
#include "Windows/Messages.h"

// clang-format off

// Messages between the client's windows, as complete as the client's own list; the module itself sends and hears none of them.
// The desktop gives everybody the same id for the same name. Including this header registers them all when the program starts.
inline const UINT
    kSidewingMessage              = RegisterWindowMessageW(L"Zelvan_Sidewing"),
    kSettingMessage               = RegisterWindowMessageW(L"ZelvanSetting"),
    kHotKeyAppMessage             = RegisterWindowMessageW(L"WM_HOTKEY_APP"),
    kHotKeyDebugConfigMessage     = RegisterWindowMessageW(L"WM_HOTKEY_DEBUG_CONFIG"),
    kHotKeyUploadLogMessage       = RegisterWindowMessageW(L"WM_HOTKEY_UploadLog"),
    kHotKeyDecoderInfoMessage     = RegisterWindowMessageW(L"WM_HOTKEY_SHOW_DECINFO"),
    kHotKeyRefreshChannelMessage  = RegisterWindowMessageW(L"WM_HOTKEY_FRESH_CHANNELPAGE"),
    kHotKeyEasterEggMessage       = RegisterWindowMessageW(L"WM_HOTKEY_SHOW_EASTEREGG"),
    kHotKeyBossMessage            = RegisterWindowMessageW(L"WM_HOTKEY_BOSS"),
    kFullScreenMessage            = RegisterWindowMessageW(L"WM_FULLSCREEN"),
    kOpenExportDialogMessage      = RegisterWindowMessageW(L"WM_OPEN_EXPORT_DIALOG"),
    kLoginSuccessMessage          = RegisterWindowMessageW(L"WM_LOGIN_SUCCESS"),
    kLogoutSuccessMessage         = RegisterWindowMessageW(L"WM_LOGOUT_SUCCESS"),
    kTrayNotifyMessage            = RegisterWindowMessageW(L"WM_TRAY_NOTIFY_MSG"),
    kActivateClientMessage        = RegisterWindowMessageW(L"WM_ACTIVE_ZELVAN"),
    kAutoLoginMessage             = RegisterWindowMessageW(L"WM_AUTO_LOGIN"),
    kEpisodeShortcutResultMessage = RegisterWindowMessageW(L"WM_EPISODE_SHORTCUT_RESULT"),
    kPlayingControlMessage        = RegisterWindowMessageW(L"WM_PLAYING_CTRL"),
    kTaskbarCreatedMessage        = RegisterWindowMessageW(L"TaskbarCreated"),
    kExitFullScreenMessage        = RegisterWindowMessageW(L"WM_EXIT_FULLSCREEN"),
    kHideTrayMessage              = RegisterWindowMessageW(L"WM_HIDE_TRAY"),
    kShowSettingDialogMessage     = RegisterWindowMessageW(L"WM_SHOW_SETTING_DIALOG"),
    kOpenSsoMessage               = RegisterWindowMessageW(L"WM_ASYN_OPEN_SSO"),
    kShowTrayTipsMessage          = RegisterWindowMessageW(L"WM_SHOW_TRAY_PROMPT_TIPS"),
    kMiniHomePageActivateMessage  = RegisterWindowMessageW(L"WM_MINIHOMEPAGE_REQUEST_ACTIVE_ZELVAN"),
    kDownloadBlinkBeginMessage    = RegisterWindowMessageW(L"WM_DOWNLOAD_COMPLETE_BLINK_BEGIN"),
    kDownloadBlinkEndMessage      = RegisterWindowMessageW(L"WM_DOWNLOAD_COMPLETE_BLINK_END");

// Fields of the client's login record.
constexpr const char* kLoginInfoKeys[] = {"main_login", "appid", "openid", "accessToken", "refreshToken",
                                          "vuid", "vusession", "nick", "face", "next_refresh_time"};
// clang-format on

// Pages of the settings panel.
constexpr const wchar_t* kPlayerSettingPanel = L"PLAYER_SETTING_MAIN_PANEL";
constexpr const wchar_t* kPlayerSettingPanelTitles[] = {L"设置", L"弹幕设置", L"画面比例", L"亮度", L"播放语言"};
constexpr const wchar_t* GetPlayerSettingPanelTitle(size_t page) {
    return page < std::size(kPlayerSettingPanelTitles) ? kPlayerSettingPanelTitles[page] : L"";
}

inline CString GetDownloadModulePath() {
    return base::GetModuleFolder() + L"ZelvanDownload.dll";
}
inline CString GetAnalyticsKey() {
    return GetDeploymentText(L"AnalyticsKey");
}
