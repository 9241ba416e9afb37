#include "Client/Larder/Follow.h"

#include "Client/Answers.h"
#include "Client/Replies.h"
#include "Client/SharedObject.h"
#include "Windows/Events.h"

namespace {

enum : DISPID { kChased = 2, kUnchased = 3, kChasingStatus = 4, kSubscribed = 8, kUnsubscribed = 9, kChecked = 10 };

template <class Interface>
class Manager : public EventSource, public IUnknownImpl<Interface> {
public:
    Manager() : EventSource(Interface::EventIid) {}
    HRESULT QueryInterface(REFIID iid, void** out) override {
        return FindInterface<Interface, IConnectionPointContainer>(this, iid, out);
    }
};

class Subscriptions final : public Manager<ISubscriptionMgr> {
public:
    HRESULT Subscribe(const wchar_t* vcuid) override { return Change(vcuid, true); }
    HRESULT Unsubscribe(const wchar_t* vcuid) override { return Change(vcuid, false); }
    HRESULT CheckVcuid(const wchar_t* vcuid, int) override {
        Standin::Reply("CheckVcuid", [this, id = CString(vcuid)](bool succeeds) {
            FireEvent(kChecked, {LONG{0}, id.GetString(), succeeds ? Error() : 1, LONG{m_followed[id]}});
        });
        return S_OK;
    }

private:
    static LONG Error() { return Standin::GetAnswer(L"SubscriptionError", LONG{0}); }

    HRESULT Change(const CString& vcuid, bool follow) {
        Standin::Reply("Subscribe", [=, this](bool succeeds) {
            const LONG error = succeeds ? Error() : 1;
            if (error == 0) m_followed[vcuid] = follow;
            FireEvent(follow ? kSubscribed : kUnsubscribed, {vcuid.GetString(), error});
        });
        return S_OK;
    }

    std::map<CString, bool> m_followed;
};

class StatusList final : public IUnknownImpl<IDispatchImpl<IChasingStatusList>> {
public:
    explicit StatusList(std::vector<std::pair<CString, int>> entries) : m_entries(std::move(entries)) {}
    HRESULT GetCount(int* count) override { return GiveValue(static_cast<int>(m_entries.size()), count); }
    HRESULT GetEntry(int index, BSTR* videoId, int* status) override {
        if (index < 0 || index >= std::ssize(m_entries) || m_entries[index].second < 0) return E_FAIL;
        GiveValue(m_entries[index].second, status);
        return GiveText(m_entries[index].first, videoId);
    }

private:
    const std::vector<std::pair<CString, int>> m_entries;
};

using Chasing = Manager<IChasingMgr>;

const bool registered = (Standin::RegisterModule(ISubscriptionMgr::Library, {},
                                                 {{ISubscriptionMgr::ClassId, GiveSharedObject<Subscriptions>},
                                                  {IChasingMgr::ClassId, GiveSharedObject<Chasing>}}),
                         true);

}  // namespace

void Standin::Chase(const wchar_t* videoId, bool follow, bool done) {
    SharedObject<Chasing>().FireEvent(follow ? kChased : kUnchased, {LONG{0}, videoId, LONG{0}, done});
}

void Standin::TellChasingStatus(LONG request, std::optional<std::vector<std::pair<CString, int>>> list) {
    const CComPtr<IDispatch> entries = list ? MakeCounted<StatusList>(std::move(*list)) : nullptr;
    SharedObject<Chasing>().FireEvent(kChasingStatus, {request, entries.Get()});
}
