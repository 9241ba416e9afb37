// What the client's other libraries report: logins, the network, settings, followed creators and series, downloads.
#pragma once

#include "Src/Include/Events/ClientSink.h"
#include "Windows/Text.h"

struct IZelvanCommand;

// The handlers name their arguments for those who override them.
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-parameter"

class CZelvanAppLoginEvent : public ClientSink<CZelvanAppLoginEvent> {
public:
    static constexpr IID EventIid = "{A33837D8-0AFD-411A-9F35-3CB156D98FA5}"_guid;

    virtual void OnLoginApp(ULONG status) {}  // 3 logged in, 0 not
    virtual void OnUpdateLoginTokens(ULONG value) {}
    virtual void OnZelvanLoginError(LONG code) {}
    virtual void OnVipInfo(ULONG value) {}

    // Pairs each handler with the number of its event in the source's interface. The pointers name
    // virtual functions, so a call through them reaches the override of a derived class, and no
    // list has to be written there.
    static constexpr auto Events() {
        return std::array{
            On<&CZelvanAppLoginEvent::OnLoginApp>(1),
            On<&CZelvanAppLoginEvent::OnUpdateLoginTokens>(2),
            On<&CZelvanAppLoginEvent::OnZelvanLoginError>(3),
            On<&CZelvanAppLoginEvent::OnVipInfo>(4),
        };
    }
};

// Its source also keeps a list of those who listen, so advise and unadvise it here.
class CZelvanCommandEvent : public ClientSink<CZelvanCommandEvent> {
public:
    static constexpr IID EventIid = "{05FCCD04-2D52-4F61-AE39-390E9229EB94}"_guid;

    // The base's destructor ends only the advise and knows nothing of m_registration, so the entry
    // in the source's list has to be taken back here.
    ~CZelvanCommandEvent() { Unadvise(); }

    // Gives S_OK only for a new advise; otherwise m_source and m_registration stay as they are. An
    // empty tag leaves the sink out of the client's count.
    HRESULT Advise(IZelvanCommand* source, const CString& tag = {});
    // May be called again: m_source is empty after the first call, so the source is not asked
    // twice.
    HRESULT Unadvise();

    virtual void OnNetConnectionChanged(bool connected) {}

    static constexpr auto Events() { return std::array{On<&CZelvanCommandEvent::OnNetConnectionChanged>(6)}; }

private:
    // ClientSink's version would end only the advise and leave the registration in the source's
    // list.
    void CutClientTie() override { Unadvise(); }

    CComPtr<IZelvanCommand> m_source;  // while advised
    // Filled by RegisterSink and handed back to UnregisterSink; it means nothing while m_source is
    // empty.
    DWORD m_registration = 0;
};

class CZelvanTimerEvent : public ClientSink<CZelvanTimerEvent> {
public:
    static constexpr IID EventIid = "{7F11F004-1C29-4640-AD79-AD8315F96F5B}"_guid;

    virtual void OnTimer(LONG id) {}

    static constexpr auto Events() { return std::array{On<&CZelvanTimerEvent::OnTimer>(1)}; }
};

class CSetupkitEvent : public ClientSink<CSetupkitEvent> {
public:
    static constexpr IID EventIid = "{993CD6AE-509B-45E0-AE33-01DF3DC0E797}"_guid;

    // Only the key comes along, so a listener has to read the new value itself.
    virtual void OnSettingChanged(const CString& key) {}

    static constexpr auto Events() { return std::array{On<&CSetupkitEvent::OnSettingChanged>(1)}; }
};

class CPlayerPageDetailInfoMgrEvent : public ClientSink<CPlayerPageDetailInfoMgrEvent> {
public:
    static constexpr IID EventIid = "{3B65D4E9-0747-4434-8A81-4A8D73B90614}"_guid;

    virtual void OnNextPlayInfo(const CString& playerKey, const CString& cid, const CString& vid, const CString& title,
                                const CString& pictureUrl, const CString& task) {}

    static constexpr auto Events() { return std::array{On<&CPlayerPageDetailInfoMgrEvent::OnNextPlayInfo>(1)}; }
};

// Series that the user follows.
class CChasingMgrEvent : public ClientSink<CChasingMgrEvent> {
public:
    static constexpr IID EventIid = "{446357B9-2551-4E4E-8674-38A9AAAED339}"_guid;

    virtual void OnChase(LONG request, const CString& videoId, LONG value, bool done) {}
    virtual void OnUnchase(LONG request, const CString& videoId, LONG value, bool done) {}
    virtual void OnQueryVideoChasingStatus(LONG request, IDispatch* list) {}

    static constexpr auto Events() {
        return std::array{
            On<&CChasingMgrEvent::OnChase>(2),
            On<&CChasingMgrEvent::OnUnchase>(3),
            On<&CChasingMgrEvent::OnQueryVideoChasingStatus>(4),
        };
    }
};

// Creators that the user follows.
class CSubscriptionMgrEvent : public ClientSink<CSubscriptionMgrEvent> {
public:
    static constexpr IID EventIid = "{FBF3692F-4A89-4B5A-BBA2-86FB2E731111}"_guid;

    // Unlike OnCheckVcuid, this event and the next bring no request number, so a listener has only
    // the vcuid to match them by.
    virtual void OnSubscribeVcuid(const CString& vcuid, LONG result) {}  // 0: done
    virtual void OnUnsubscribeVcuid(const CString& vcuid, LONG result) {}
    virtual void OnCheckVcuid(LONG request, const CString& vcuid, LONG error, LONG followed) {}

    static constexpr auto Events() {
        return std::array{
            On<&CSubscriptionMgrEvent::OnSubscribeVcuid>(8),
            On<&CSubscriptionMgrEvent::OnUnsubscribeVcuid>(9),
            On<&CSubscriptionMgrEvent::OnCheckVcuid>(10),
        };
    }
};

// Every event tells that one task has changed.
class CDownloadMgrEvent : public ClientSink<CDownloadMgrEvent> {
public:
    static constexpr IID EventIid = "{798DED3D-0EAB-4AA2-A6BA-32E82DF6BA8E}"_guid;

    virtual void OnDownloadTaskChanged(IDispatch* task) {}

    static constexpr auto Events() {
        constexpr auto kChanged = &CDownloadMgrEvent::OnDownloadTaskChanged;
        // Six numbers lead to one handler, which does not learn which of them came and can judge
        // only by the task.
        return std::array{On<kChanged>(1), On<kChanged>(2), On<kChanged>(3), On<kChanged>(4), On<kChanged>(12), On<kChanged>(13)};
    }
};

// The same from the newer download manager.
class CDownloadMgrEvent2 : public ClientSink<CDownloadMgrEvent2> {
public:
    static constexpr IID EventIid = "{421202A5-9A87-4D4D-9CEE-3445E06E3EB3}"_guid;

    virtual void OnDownloadTaskChanged(IDispatch* task) {}

    // The numbers belong to this interface alone: 5 and 9 stand here where CDownloadMgrEvent has
    // 12 and 13, so the two lists cannot be shared.
    static constexpr auto Events() {
        constexpr auto kChanged = &CDownloadMgrEvent2::OnDownloadTaskChanged;
        return std::array{On<kChanged>(1), On<kChanged>(2), On<kChanged>(3), On<kChanged>(4), On<kChanged>(5), On<kChanged>(9)};
    }
};

#pragma GCC diagnostic pop

namespace ZVDownload {

// One override of OnDownloadTaskChanged serves both managers.
class CommonDownloadEvent : public CDownloadMgrEvent, public CDownloadMgrEvent2 {
public:
    // Overrides the functions of both bases, which are separate although they look alike, and is
    // pure so that a listener must supply it. The two advises stay separate as well: each base has
    // its own DispEventAdvise, so a call has to name the base.
    void OnDownloadTaskChanged(IDispatch* task) override = 0;
};

}  // namespace ZVDownload
