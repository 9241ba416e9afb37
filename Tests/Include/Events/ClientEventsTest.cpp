#include "Client/Corva/Control.h"
#include "Client/Corva/Corva.h"
#include "Src/Include/Events/ClientEvents.h"

#include <gtest/gtest.h>

namespace {

struct Listener : CZelvanCommandEvent {
    void OnNetConnectionChanged(bool connected) override { online = connected; }
    bool online = true;
};

// A command object that takes the sink but refuses to register it.
class RefusingSource final : public EventSource, public CComObjectRoot, public virtual IZelvanCommand {
public:
    RefusingSource() : EventSource(CZelvanCommandEvent::EventIid) {}
    HRESULT FindOwnInterface(REFIID iid, void** out) override { return FindInterface<IConnectionPointContainer>(this, iid, out); }
    HRESULT Init(int) override { return S_OK; }
    HRESULT Uninit() override { return S_OK; }
    HRESULT CreateTimerObject(IZelvanTimer**) override { return E_NOTIMPL; }
    HRESULT RegisterSink(DWORD, DWORD*) override { return E_FAIL; }
    HRESULT UnregisterSink(DWORD) override { return E_FAIL; }
};

TEST(ClientEvents, TheNetworkIsToldUntilUnadvised) {
    const CComPtr<IZelvanCommand> source = GetCommuInst();
    Listener listener;
    EXPECT_EQ(listener.Advise(source), S_OK);
    Standin::SetOnline(false);
    EXPECT_FALSE(listener.online);
    EXPECT_EQ(listener.Unadvise(), S_OK);
    Standin::SetOnline(true);
    EXPECT_FALSE(listener.online);
}

TEST(ClientEvents, ASinkThatWasNotRegisteredStillLeavesItsSource) {
    const CComPtr<RefusingSource> source = new RefusingSource;
    Listener listener;
    listener.Advise(source);
    EXPECT_EQ(source->GetSinkCount(), 1u);
    listener.Unadvise();
    EXPECT_EQ(source->GetSinkCount(), 0u);
}

}  // namespace
