/*
 * Checks who hears a notification, in which order and on which thread. The fixture's listeners add
 * their letter, the name and the value to one log, which shows the order across listeners. They
 * hold a pointer to the fixture, so each test removes those still registered before it ends.
 */
#include "Client/Nexa/NotificationHub.h"

#include "Windows/ComObject.h"
#include "Windows/Messages.h"
#include "Windows/Standin.h"

#include <gtest/gtest.h>

namespace {

CComPtr<INotificationHub> MakeHub() {
    CComPtr<INotificationHub> hub;
    Standin::CreateFromModule(INotificationHub::Library, INotificationHub::ClassId, INotificationHub::Iid, hub.Out());
    return hub;
}

class Listener final : public IUnknownImpl<IObserver> {
public:
    explicit Listener(std::function<void(const std::wstring&)> heard) : m_heard(std::move(heard)) {}
    HRESULT Observe(BSTR name, BSTR value, VARIANT_BOOL) override {
        // The value is appended as a C string, so the nullptr that a test sends has to arrive as
        // empty text.
        m_heard(std::wstring(name) + L"=" + value);
        return S_OK;
    }

private:
    std::function<void(const std::wstring&)> m_heard;
};

class NotificationHub : public testing::Test {
protected:
    // The action runs after the entry is logged, so whatever it changes in the hub comes later in
    // the log. Only the pointer to the letter is copied, which suits literals.
    CComPtr<Listener> Listen(const wchar_t* letter, std::function<void()> then = {}) {
        return MakeCounted<Listener>([=, this](const std::wstring& heard) {
            log += letter + heard + L" ";
            if (then) then();
        });
    }
    CComPtr<INotificationHub> hub = MakeHub();
    std::wstring log;
};

TEST_F(NotificationHub, EveryObserverOfTheNameHearsOnceInOrder) {
    const auto a = Listen(L"a:"), b = Listen(L"b:");
    hub->AddObserver(L"Volume", a);
    MakeHub()->AddObserver(L"Volume", b);  // all objects are one hub
    // A second registration under the same name neither doubles the call nor moves a behind b.
    hub->AddObserver(L"Volume", a);
    hub->AddObserver(L"Mute", a);
    hub->NotifyObservers(L"Volume", L"50");
    // Names are compared with case, so nobody hears this one.
    hub->NotifyObservers(L"volume", L"60");
    hub->NotifyObservers(L"Mute", nullptr);
    EXPECT_EQ(log, L"a:Volume=50 b:Volume=50 a:Mute= ");

    log.clear();
    hub->RemoveObserver(L"*", a);
    hub->NotifyObservers(L"Volume", L"70");
    hub->NotifyObservers(L"Mute", L"1");
    EXPECT_EQ(log, L"b:Volume=70 ");
    hub->RemoveObserver(L"Volume", b);
}

TEST_F(NotificationHub, ObserversMayLeaveAndJoinMeanwhile) {
    CComPtr<Listener> gone = Listen(L"gone:");
    const auto joins = Listen(L"joins:");
    // During its first call this listener removes the one whose turn is next, drops the test's
    // reference to it and adds another. With gone empty, the second call changes nothing.
    const auto first = Listen(L"first:", [&] {
        if (!gone) return;
        hub->RemoveObserver(L"*", gone);
        gone.Release();
        hub->AddObserver(L"Close", joins);
    });
    hub->AddObserver(L"Close", first);
    hub->AddObserver(L"Close", gone);
    hub->NotifyObservers(L"Close", L"1");
    hub->NotifyObservers(L"Close", L"2");
    // The removed listener is skipped in the round already under way, and the added one hears only
    // from the next round on.
    EXPECT_EQ(log, L"first:Close=1 first:Close=2 joins:Close=2 ");
    hub->RemoveObserver(L"*", first);
    hub->RemoveObserver(L"*", joins);
}

TEST_F(NotificationHub, WorkersAreHeardOnTheUserInterfaceThread) {
    bool onThread = false;
    const auto listener = Listen(L"", [&] { onThread = IsUserInterfaceThread(); });
    hub->AddObserver(L"Done", listener);
    std::thread worker = StartThread([&] { hub->NotifyObservers(L"Done", L"1"); });
    worker.join();
    // The worker has finished, yet nothing was delivered: its call only left the notification for
    // the user interface thread to pump.
    EXPECT_EQ(log, L"");
    Standin::PumpMessages();
    EXPECT_EQ(log, L"Done=1 ");
    EXPECT_TRUE(onThread);
    hub->RemoveObserver(L"Done", listener);
}

}  // namespace
