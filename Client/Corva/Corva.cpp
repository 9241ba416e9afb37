/*
 * Plays the client's core library on top of the answers and records: settings and most queries
 * read an answer, while reports and opened addresses are recorded. One shared command object
 * carries the network event, which SetOnline fires after storing the new state. Application
 * addresses are first recorded, then handed to the installed handlers in a posted task. The advise
 * counters and the handlers live in function statics without a lock of their own.
 */
#include "Client/Corva/Corva.h"

#include "Client/Corva/Control.h"
#include "Client/Corva/TimerObject.h"
#include "Client/Mercato/CurrentVideo.h"
#include "Client/Setupkit/Control.h"
#include "Client/SharedObject.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Windows/Desktop.h"
#include "Windows/Events.h"

#include <glib.h>

namespace {

constexpr DISPID kNetConnectionChanged = 6;

class Command final : public EventSource, public IUnknownImpl<IZelvanCommand> {
public:
    Command() : EventSource(IZelvanCommand::EventIid) {}
    HRESULT QueryInterface(REFIID iid, void** out) override {
        return FindInterface<IZelvanCommand, IConnectionPointContainer>(this, iid, out);
    }
    HRESULT Init(int value) override { return Standin::Keep(L"IZelvanCommand::Init", {value}); }
    HRESULT Uninit() override { return Standin::Keep(L"IZelvanCommand::Uninit"); }
    // Ids count up from 1 and are not reused when a sink is unregistered.
    HRESULT RegisterSink(DWORD, DWORD* id) override { return GiveValue(++m_lastId, id); }
    HRESULT UnregisterSink(DWORD) override { return S_OK; }
    HRESULT CreateTimerObject(IZelvanTimer** timer) override {
        // Setting this answer to false makes the creation fail, which lets a caller's path without
        // timers be tried.
        return Standin::GetAnswer(L"CreateTimerObject", true) ? MakeTimerObject().CopyTo(timer) : E_FAIL;
    }

private:
    DWORD m_lastId = 0;
};

std::map<std::wstring, int>& Advises() {
    static std::map<std::wstring, int> advises;
    return advises;
}

Standin::ApplicationUrlHandlers& UrlHandlers() {
    static Standin::ApplicationUrlHandlers handlers;
    return handlers;
}

std::wstring NameOfSetting(const wchar_t* section, const wchar_t* key, ConfigStore store) {
    // Section "A" and key "B" give "A/B" for the user's store and "Delivered/A/B" for the
    // delivered one, so the same setting in both stores stays apart.
    return std::wstring(store == ConfigStore::Delivered ? L"Delivered/" : L"") + section + L'/' + key;
}

bool OpensInPlayer(const std::wstring& url) {
    for (const wchar_t* name : {L"openVipPaymask", L"openMatchScoreLiveDlg", L"openLivePayPrompt", L"openPlayListImageViewer",
                                L"closePlayListImageViewer"}) {
        // Only the start is compared, so parameters may follow the name.
        if (url.starts_with(std::wstring(L"zelvan://") + name) || url.starts_with(std::wstring(L"zelvanex://") + name))
            return true;
    }
    return false;
}

}  // namespace

HRESULT FileCoCreateInstance(const wchar_t* file, REFCLSID classId, IUnknown*, DWORD, REFIID iid, void** out) {
    return Standin::CreateFromModule(file, classId, iid, out);
}

void CheckAdvise(const wchar_t* tag) {
    // The first use of a tag creates its counter at zero.
    ++Advises()[tag];
}
void CheckUnadvise(const wchar_t* tag) {
    --Advises()[tag];
}

int GetConfigInt(const wchar_t* section, const wchar_t* key, int unset, ConfigStore store) {
    return Standin::GetAnswer(NameOfSetting(section, key, store), unset);
}
DWORD GetConfigDword(const wchar_t* section, const wchar_t* key, DWORD unset, ConfigStore store) {
    return Standin::GetAnswer(NameOfSetting(section, key, store), unset);
}
CString GetConfigString(const wchar_t* section, const wchar_t* key, const wchar_t* unset, ConfigStore store) {
    return Standin::GetAnswer(NameOfSetting(section, key, store), CString(unset));
}

void WriteConfigString(const wchar_t* section, const wchar_t* key, const wchar_t* value, ConfigStore store) {
    const std::wstring name = NameOfSetting(section, key, store);
    // An unset answer equals no text, not even an empty one, so the first write is always stored
    // and told.
    if (Standin::FindAnswer(name) == CString(value).Str()) return;
    Standin::SetAnswer(name, CString(value));
    // The listeners are told after the new value is stored, so one that reads the setting at once
    // gets it. They learn the key, but neither section nor store.
    Standin::TellSettingChanged(key);
}
void WriteConfigInt(const wchar_t* section, const wchar_t* key, int value, ConfigStore store) {
    // Numbers go through the text version, so writing 5 over a stored "5" counts as no change.
    WriteConfigString(section, key, std::to_wstring(value).c_str(), store);
}
void WriteConfigDword(const wchar_t* section, const wchar_t* key, DWORD value, ConfigStore store) {
    WriteConfigString(section, key, std::to_wstring(value).c_str(), store);
}

void IStatistic::ReportItem(StatisticKind kind, const wchar_t* item) {
    Standin::Record(L"ReportItem", {kind, item});
}

void IStatistic::ReportClickExposure(const wchar_t* page, const wchar_t* subPage, const wchar_t* module, const wchar_t* element,
                                     const wchar_t* eventType, const wchar_t* extra) {
    Standin::Record(L"ReportClickExposure", {page, subPage, module, element, eventType, extra});
}

void IStatistic::ReportSequencedExposure(const wchar_t* page, const wchar_t* subPage, const wchar_t* module,
                                         const wchar_t* element, const wchar_t* eventType, const wchar_t* extra,
                                         const wchar_t* sequence) {
    Standin::Record(L"ReportSequencedExposure", {page, subPage, module, element, eventType, extra, sequence});
}

IStatistic* GetStatisticInst() {
    static IStatistic statistic;
    return Standin::GetAnswer(L"GetStatisticInst", true) ? &statistic : nullptr;
}

CComPtr<IZelvanCommand> GetCommuInst() {
    return &SharedObject<Command>();
}

BOOL OpenZelvan(const wchar_t* url) {
    // A refused address is not recorded either.
    if (!Standin::GetAnswer(L"OpenZelvan", true)) return FALSE;
    Standin::Record(L"OpenZelvan", {url});
    // The task runs after this call has returned, so it needs its own copy of the text. Null
    // becomes an empty text, which matches no handler.
    const std::wstring text = url ? url : L"";
    Standin::PostTask([text] {
        // The handlers are read when the task runs, so a change made after the call still counts.
        // The copy keeps a running handler alive even if it installs others.
        const Standin::ApplicationUrlHandlers handlers = UrlHandlers();
        if (handlers.playVideo && Standin::NamesVideo(text))
            handlers.playVideo(text);
        else if (handlers.openSso && OpensInPlayer(text))
            handlers.openSso(text);
    });
    return TRUE;
}

void ZV_SetPlayerSubWindow(PlayerSubWindow kind, HWND window) {
    Standin::SetAnswer(FormatText(L"PlayerSubWindow/{}", kind), window);
}

HWND ZV_GetPlayerSubWindow(PlayerSubWindow kind) {
    return Standin::GetAnswer<HWND>(FormatText(L"PlayerSubWindow/{}", kind), nullptr);
}

bool XJ_IsWindowVisible(HWND window) {
    // Windows still reports a minimised window as visible, hence the second test.
    return IsWindowVisible(window) && !IsIconic(window);
}

CString ZV_GetLiveDatekey() {
    const auto video = business::GetCurrentVideo();
    return video ? video->liveDataKey : CString();
}

const wchar_t* GetVideoFilterStr() {
    // The zero written last and the literal's own closing zero form the double zero that ends the
    // list; without it, a reader would run on past the text.
    return L"视频文件\0*.mp4;*.mkv;*.avi;*.wmv;*.flv;*.mov;*.rmvb;*.rm;*.ts;*.webm;*.mpg;*.mpeg;*.3gp;*.zvv\0所有文件\0*.*\0";
}

CString GetUserGuid() {
    return Standin::GetAnswer(L"GetUserGuid", CString(L"6F1C0B5E2A9D4C37B8E04D5A7193F2C6"));
}

std::string XJ_GetStrHashMd5(std::string_view data) {
    // GLib allocates the digest, so it must be released with g_free. The length is passed because
    // a string_view need not end with a zero and may contain some.
    const std::unique_ptr<char, decltype(&g_free)> digest(
        g_compute_checksum_for_string(G_CHECKSUM_MD5, data.data(), static_cast<gssize>(data.size())), &g_free);
    return digest.get();
}

std::string GetTallyInfoKey(int kind, int64_t seconds, const std::string& vuid, const std::string& random,
                            const std::string& guid, const std::string& vid) {
    // Order and separators are part of the digest: kind 2, 60 seconds, vuid "u", random "r", guid
    // "g" and vid "v" hash the text "2|60|u|r|g|v".
    return XJ_GetStrHashMd5(std::to_string(kind) + '|' + std::to_string(seconds) + '|' + vuid + '|' + random + '|' + guid + '|' +
                            vid);
}

CString GetAppDataPath() {
    // A set answer is returned as it stands, so it has to bring its own closing backslash.
    if (const auto set = Standin::FindAnswer(L"GetAppDataPath")) return *set;
    CString path = FromUtf8(g_get_user_data_dir() + std::string("/Orvion/"));
    path.Replace(L"/", L"\\");
    return path;
}

namespace Standin {

void SetOnline(bool online) {
    // Repeating the present state fires no event, so listeners hear only of changes.
    if (base::GetOnLine() == online) return;
    SetAnswer(L"GetOnLine", online);
    SharedObject<Command>().FireEvent(kNetConnectionChanged, {online});
}

void HandleApplicationUrls(ApplicationUrlHandlers handlers) {
    UrlHandlers() = std::move(handlers);
}

bool NamesVideo(const std::wstring& url) {
    if (!url.starts_with(L"zelvan://sso/") && !url.starts_with(L"zelvan://playlocal/")) return false;
    CString value;
    for (const wchar_t* key : {L"pid=", L"vid=", L"videoid=", L"cid=", L"kloopid=", L"localvideo=", L"localfile=", L"file="}) {
        // A key with an empty value does not count; the search goes on with the next key.
        if (base::GetKeyValue(url.c_str(), key, value, L'&') && !value.IsEmpty()) return true;
    }
    return false;
}

int GetOpenAdvises() {
    int open = 0;
    // A tag whose advises and unadvises balance stays in the map with 0 and adds nothing.
    for (const auto& [tag, count] : Advises()) open += count;
    return open;
}

}  // namespace Standin
