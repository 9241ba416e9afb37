// The client's core library: objects of sibling libraries, configuration, statistics and what the player tells the client.
#pragma once

#include "Client/Answers.h"

constexpr DWORD CLSCTX_ALL = 23;
// Makes an object of a sibling library, always by itself and in this process. Fails while the library, the class or the
// interface is missing.
HRESULT FileCoCreateInstance(const wchar_t* file, REFCLSID classId, IUnknown* outer, DWORD context, REFIID iid, void** out);

// The same by type: an interface names its library as `Library` and, when it differs from its own id, its class as `ClassId`.
template <class Interface>
CComPtr<Interface> CreateSibling(const wchar_t* file = Interface::Library) {
    CComPtr<Interface> object;
    if constexpr (requires { Interface::ClassId; })
        FileCoCreateInstance(file, Interface::ClassId, nullptr, CLSCTX_ALL, Interface::Iid, object.Out());
    else
        FileCoCreateInstance(file, Interface::Iid, nullptr, CLSCTX_ALL, Interface::Iid, object.Out());
    return object;
}

// Counts the advised sinks of each kind, so that a forgotten one is found.
void CheckAdvise(const wchar_t* tag);
void CheckUnadvise(const wchar_t* tag);

// Configuration lies in two stores: the user's own, and one that is delivered with the client and only read. A value is the
// answer "Section/Key" or "Delivered/Section/Key".
enum class ConfigStore { User, Delivered };
int GetConfigInt(const wchar_t* section, const wchar_t* key, int unset, ConfigStore store = ConfigStore::User);
DWORD GetConfigDword(const wchar_t* section, const wchar_t* key, DWORD unset, ConfigStore store = ConfigStore::User);
CString GetConfigString(const wchar_t* section, const wchar_t* key, const wchar_t* unset, ConfigStore store = ConfigStore::User);
// Another content than before also goes to the listeners of the settings object.
void WriteConfigString(const wchar_t* section, const wchar_t* key, const wchar_t* value, ConfigStore store = ConfigStore::User);
void WriteConfigInt(const wchar_t* section, const wchar_t* key, int value, ConfigStore store = ConfigStore::User);
void WriteConfigDword(const wchar_t* section, const wchar_t* key, DWORD value, ConfigStore store = ConfigStore::User);

// The address of a server, the answer "ServerUrl/" + key; empty when unknown. It may hold places such as "%s", but
// it is a text from outside and never a format.
inline CString GetLiveServerUrl(const wchar_t* key) {
    return key && *key ? Standin::GetAnswer(std::wstring(L"ServerUrl/") + key, CString()) : CString();
}

// Statistics.
enum class StatisticKind { Action = 2, PageCrash = 3, PageLoad = 5, PlayTime = 9, EndRecommend = 12 };

class IStatistic {
public:
    void ReportItem(StatisticKind kind, const wchar_t* item);  // a query text such as "cmd=190&actionid=7"
    void ReportClickExposure(const wchar_t* page, const wchar_t* subPage, const wchar_t* module, const wchar_t* element,
                             const wchar_t* eventType, const wchar_t* extra);
    void ReportSequencedExposure(const wchar_t* page, const wchar_t* subPage, const wchar_t* module, const wchar_t* element,
                                 const wchar_t* eventType, const wchar_t* extra, const wchar_t* sequence);
};
// Null while the statistics are missing.
IStatistic* GetStatisticInst();

// The command object; its events tell when the network comes and goes.
struct IZelvanTimer;

struct IZelvanCommand : virtual IUnknown {
    static constexpr IID Iid = "{0E5A7C3B-6A2D-4C0E-9C6A-8B2D0C0F7E51}"_guid;
    static constexpr IID EventIid = "{05FCCD04-2D52-4F61-AE39-390E9229EB94}"_guid;
    // Around the time for which somebody listens.
    virtual HRESULT Init(int value) = 0;
    virtual HRESULT Uninit() = 0;
    // Its own list of those who advised a sink.
    virtual HRESULT RegisterSink(DWORD cookie, DWORD* id) = 0;
    virtual HRESULT UnregisterSink(DWORD id) = 0;
    virtual HRESULT CreateTimerObject(IZelvanTimer** timer) = 0;
};
CComPtr<IZelvanCommand> GetCommuInst();

// Hands an application address such as "zelvan://sso/vid=..." to the client, which acts on it later. FALSE: no client.
BOOL OpenZelvan(const wchar_t* url);
inline void AsynOpenSSO(const wchar_t* url) {
    OpenZelvan(url);
}

// Windows of the player that other modules look for.
enum class PlayerSubWindow {
    PayMask = 2,
    RightSlideButton = 4,
    ViewerCount = 5,
    DesktopPendantTip = 6,
    TopBar = 7,
    BottomBar = 8,
    UnderRecommendModeButton = 9,
    RecommendModeButton = 11,
    ThinProgress = 12,
    QuoteEditor = 13,
    BackToFullVideoButton = 17,
    AllHiddenVideosButton = 19,
    HiddenVideosList = 20,
    MatchScore = 21,
    CreatorCard = 22,
    FanSupport = 23,
    FanSupportEffect = 24,
};
void ZV_SetPlayerSubWindow(PlayerSubWindow kind, HWND window);
HWND ZV_GetPlayerSubWindow(PlayerSubWindow kind);

// clang-format off

// What the player tells.
inline void SetMiniModeGStatus(bool on) { Standin::SetAnswer(L"GetMiniModeGStatus", on); }
inline bool GetMiniModeGStatus() { return Standin::GetAnswer(L"GetMiniModeGStatus", false); }
inline void XJ_SetSourceInfo(const wchar_t* text) { Standin::SetAnswer(L"XJ_GetSourceInfo", text); }
inline CString XJ_GetSourceInfo() { return Standin::GetAnswer(L"XJ_GetSourceInfo", CString()); }
inline void SetLastOpenOrvionSource(int source) { Standin::Record(L"SetLastOpenOrvionSource", {source}); }
inline void XJ_SetBulletIgnoreStopMsg(bool ignore) { Standin::Record(L"XJ_SetBulletIgnoreStopMsg", {ignore}); }
inline void SetXPMenuState(bool open) { Standin::Record(L"SetXPMenuState", {open}); }
inline void SetCtrlPopWndVisible(bool visible) { Standin::Record(L"SetCtrlPopWndVisible", {visible}); }
inline void Set_curPageContinusPlayNum(int value) { Standin::Record(L"Set_curPageContinusPlayNum", {value}); }
inline void SetZelvanVipPayHwnd(HWND window) { Standin::Record(L"SetZelvanVipPayHwnd", {window}); }
inline void SetLocalPlayNext(const CString& path) { Standin::SetAnswer(L"LocalPlayNext", path); }  // empty: none

// What it asks.
inline bool XJ_IsCoverByOtherWindow(HWND) { return Standin::GetAnswer(L"XJ_IsCoverByOtherWindow", false); }
inline bool GetSourceIsFromXJ() { return Standin::GetAnswer(L"GetSourceIsFromXJ", false); }  // the messenger started the play
inline bool IsPortingAppPack() { return Standin::GetAnswer(L"IsPortingAppPack", false); }  // the store edition
inline bool CheckCertification() { return Standin::GetAnswer(L"CheckCertification", false); }  // of the store edition
inline bool ZV_GetIsPrivilegeOfNetBar() { return Standin::GetAnswer(L"ZV_GetIsPrivilegeOfNetBar", false); }
inline CString ZV_GetNetBarSession() { return Standin::GetAnswer(L"ZV_GetNetBarSession", CString()); }
inline CString GetDeviceGuidStr() { return Standin::GetAnswer(L"GetDeviceGuidStr", CString()); }
inline CString GetAllMac() { return Standin::GetAnswer(L"GetAllMac", CString()); }
inline CString XJ_GetServerGuid() { return Standin::GetAnswer(L"XJ_GetServerGuid", CString()); }
inline CString XJ_GetStaisicBasicInfo() { return Standin::GetAnswer(L"XJ_GetStaisicBasicInfo", CString()); }
inline CString XJ_GetReelboxTab() { return Standin::GetAnswer(L"XJ_GetReelboxTab", CString()); }
inline CString XJ_GetVersionDescription() { return Standin::GetAnswer(L"XJ_GetVersionDescription", CString()); }
inline CString XJ_GetProtocolVersion() { return Standin::GetAnswer(L"XJ_GetProtocolVersion", CString()); }
inline DWORD XJ_GetProtocolVersionNumber() { return static_cast<DWORD>(TextToInt64(XJ_GetProtocolVersion())); }
inline CString GetStandardVerNamFromVerDesc(const wchar_t* description) { return description; }
// clang-format on
bool XJ_IsWindowVisible(HWND window);                 // shown and not minimised
CString ZV_GetLiveDatekey();                          // of the present programme; empty when it has none
const wchar_t* GetVideoFilterStr();                   // for the open-file dialog: pairs of name and pattern, each ended by a zero
CString GetUserGuid();                                // 32 upper-case hexadecimal digits
std::string XJ_GetStrHashMd5(std::string_view data);  // 32 lower-case hexadecimal digits
CString GetAppDataPath();                             // the client's own writable folder, with a backslash at the end
// Proves a record; the kind of a play record is 2.
std::string GetTallyInfoKey(int kind, int64_t seconds, const std::string& vuid, const std::string& random,
                            const std::string& guid, const std::string& vid);
