// The timer service: a timer is named by its callback object and an id.
#pragma once

#include "Windows/ComObject.h"

struct IQKTimerCallback : virtual IUnknown {
    static constexpr IID Iid = "{7C2D9E10-4E0B-4B7E-8E55-0E8D1B6F2C33}"_guid;
    virtual HRESULT OnTimer(UINT id) = 0;
};

// OnTimer comes on the user-interface thread, never inside the starting call. The same callback and id again replace the
// old timer. Erasing id 0 erases every timer of the callback.
namespace QKTimer {
UINT SetTimeout(UINT milliseconds, IQKTimerCallback* callback, UINT id);
UINT SetInterval(UINT milliseconds, IQKTimerCallback* callback, UINT id);
void EraseTimerCallback(IQKTimerCallback* callback, UINT id);
}  // namespace QKTimer

// Brings an owner's timers to its OnTimer(UINT id). The owner unbinds it before it goes.
template <class Owner>
class CQKTimerCallback final : public IUnknownImpl<IQKTimerCallback> {
public:
    explicit CQKTimerCallback(Owner* owner) : m_owner(owner) {}
    HRESULT OnTimer(UINT id) override {
        if (!m_owner) return E_NOTIMPL;
        m_owner->OnTimer(id);
        return S_OK;
    }
    void Bind(Owner* owner) { m_owner = owner; }

private:
    Owner* m_owner;
};

// The timers of one owner; they end with it.
template <class Owner>
class CQKTimerCallbackPtr {
public:
    explicit CQKTimerCallbackPtr(Owner* owner) : m_callback(MakeCounted<CQKTimerCallback<Owner>>(owner)) {}
    CQKTimerCallbackPtr(const CQKTimerCallbackPtr&) = delete;
    CQKTimerCallbackPtr& operator=(const CQKTimerCallbackPtr&) = delete;
    ~CQKTimerCallbackPtr() {
        Erase(0);
        m_callback->Bind(nullptr);
    }
    UINT SetTimeout(UINT id, UINT milliseconds) { return QKTimer::SetTimeout(milliseconds, m_callback, id); }
    UINT SetInterval(UINT id, UINT milliseconds) { return QKTimer::SetInterval(milliseconds, m_callback, id); }
    void Erase(UINT id) { QKTimer::EraseTimerCallback(m_callback, id); }

private:
    CComPtr<CQKTimerCallback<Owner>> m_callback;
};
