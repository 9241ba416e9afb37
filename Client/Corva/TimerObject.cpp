/*
 * Offers numbered timers whose expiry goes out as an event to the advised sinks, with the timer's
 * id as its value.
 */
#include "Client/Corva/TimerObject.h"

#include "Client/Fundus/Timer.h"
#include "Windows/Events.h"

namespace {

constexpr DISPID kTimerEvent = 1;
constexpr UINT kAllTimers = 0;

class TimerObject final : public EventSource, public IUnknownImpl<IZelvanTimer> {
public:
    TimerObject() : EventSource(EventIid) {}
    HRESULT QueryInterface(REFIID iid, void** out) override {
        return FindInterface<IZelvanTimer, IConnectionPointContainer>(this, iid, out);
    }
    HRESULT StopTimer(int id) override {
        // Id 0 means all timers to Erase, so letting a caller's 0 through would stop every timer
        // of this object.
        if (id > 0) m_timers.Erase(static_cast<UINT>(id));
        return S_OK;
    }
    HRESULT StartTimer(int milliseconds, int* id) override {
        // A delay of 0 is accepted; a negative one would turn into a huge unsigned delay.
        if (!id || milliseconds < 0) return E_INVALIDARG;
        *id = static_cast<int>(m_timers.SetTimeout(++m_lastId, static_cast<UINT>(milliseconds)));
        return S_OK;
    }
    HRESULT Shutdown() override {
        m_timers.Erase(kAllTimers);
        return S_OK;
    }

    HRESULT OnTimer(UINT id) { return FireEvent(kTimerEvent, {static_cast<LONG>(id)}); }

private:
    CQKTimerCallbackPtr<TimerObject> m_timers{this};
    // Raised before use, so the first timer gets 1 and not the reserved 0.
    UINT m_lastId = 0;
};

}  // namespace

CComPtr<IZelvanTimer> MakeTimerObject() {
    return MakeCounted<TimerObject>();
}
