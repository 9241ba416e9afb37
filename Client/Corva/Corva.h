// The client's core library: objects of sibling libraries, configuration, statistics and what the player tells the client.
#pragma once

#include "Client/Answers.h"

// Makes an object of a sibling library. Fails while the library, the class or the interface is missing.
HRESULT FileCoCreateInstance(const wchar_t* file, REFCLSID classId, REFIID iid, void** out);

// The same by type: an interface names its library as `Library` and, when it differs from its own id, its class as `ClassId`.
template <class Interface>
CComPtr<Interface> CreateSibling(const wchar_t* file = Interface::Library) {
    CComPtr<Interface> object;
    if constexpr (requires { Interface::ClassId; })
        FileCoCreateInstance(file, Interface::ClassId, Interface::Iid, object.Out());
    else
        FileCoCreateInstance(file, Interface::Iid, Interface::Iid, object.Out());
    return object;
}

// Counts the advised sinks of each kind, so that a forgotten one is found.
void CheckAdvise(const wchar_t* tag);
void CheckUnadvise(const wchar_t* tag);

// Configuration.
inline int GetConfigInt(const wchar_t* section, const wchar_t* key, int unset) {
    return Standin::GetAnswer(std::wstring(section) + L'/' + key, unset);
}
inline CString GetConfigString(const wchar_t* section, const wchar_t* key, const wchar_t* unset) {
    return Standin::GetAnswer(std::wstring(section) + L'/' + key, CString(unset));
}

// Statistics.
enum class StatisticKind { Action = 2, PlayTime = 9 };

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
struct IZelvanCommand : virtual IUnknown {
    static constexpr IID Iid = "{0E5A7C3B-6A2D-4C0E-9C6A-8B2D0C0F7E51}"_guid;
    static constexpr IID EventIid = "{05FCCD04-2D52-4F61-AE39-390E9229EB94}"_guid;
    // Its own list of those who advised a sink.
    virtual HRESULT RegisterSink(DWORD cookie, DWORD* id) = 0;
    virtual HRESULT UnregisterSink(DWORD id) = 0;
};
CComPtr<IZelvanCommand> GetCommuInst();

// Hands an application address such as "zelvan://sso/vid=..." to the client, which acts on it later. FALSE: no client.
BOOL OpenZelvan(const wchar_t* url);

// Windows of the player that other modules look for.
enum class PlayerSubWindow {
    RightSlideButton = 4,
    ViewerCount = 5,
    TopBar = 7,
    BottomBar = 8,
    UnderRecommendModeButton = 9,
    RecommendModeButton = 11,
    ThinProgress = 12,
    QuoteEditor = 13,
    CreatorCard = 22,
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

// What it asks.
inline bool XJ_IsCoverByOtherWindow(HWND) { return Standin::GetAnswer(L"XJ_IsCoverByOtherWindow", false); }
// clang-format on
const wchar_t* GetVideoFilterStr();  // for the open-file dialog: pairs of name and pattern, each ended by a zero
CString GetUserGuid();               // 32 upper-case hexadecimal digits
std::string XJ_GetStrHashMd5(std::string_view data);  // 32 lower-case hexadecimal digits
std::string GetTallyInfoKey(int64_t seconds, const std::string& vuid, const std::string& random, const std::string& guid,
                            const std::string& vid);  // proves a play record
CString GetAppDataPath();  // the client's own writable folder, with a backslash at the end
