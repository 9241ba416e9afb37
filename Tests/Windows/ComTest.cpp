/*
 * Checks how event sources and their sinks connect, pass events and part again. Source offers one
 * connection point, named by kPlayEvents, and Listener joins it with DispEventAdvise. FireEvent
 * then carries a number and arguments to the sinks, where the table from Events picks the handler
 * that writes to the log. Source::alive counts living sources, so a test can tell after a scope
 * whether a reference was left.
 */
#include "Windows/Events.h"
#include "Windows/Text.h"

#include <gtest/gtest.h>

namespace {

constexpr IID kPlayEvents = "{1B7E2A90-52D6-4B4C-9A43-0C2B8B7B7A01}"_guid;

class Source final : public EventSource, public CComObjectRoot {
public:
    Source() : EventSource(kPlayEvents) { ++alive; }
    ~Source() override { --alive; }
    HRESULT FindOwnInterface(REFIID iid, void** out) override { return FindInterface<IConnectionPointContainer>(this, iid, out); }
    static inline int alive = 0;
};

struct Listener : EventSink<Listener> {
    static constexpr IID EventIid = kPlayEvents;
    void OnTitle(int number, const CString& title) { log += FormatText(L"%d:%s ", number, title); }
    void OnEnd() {
        log += L"end ";
        // Leaves while the source is still passing event 2 around, so FireEvent must bear a list
        // of sinks that shrinks under it: second still gets its end.
        if (leaveAtEnd) DispEventUnadvise();
    }
    static constexpr auto Events() { return std::array{On<&Listener::OnTitle>(1), On<&Listener::OnEnd>(2)}; }

    std::wstring log;
    bool leaveAtEnd = false;
};

TEST(Com, EventsReachTheirHandlersInNaturalOrder) {
    const CComPtr<Source> source = new Source;
    Listener first, second;
    EXPECT_EQ(first.DispEventAdvise(source), S_OK);
    EXPECT_EQ(second.DispEventAdvise(source), S_OK);
    first.leaveAtEnd = true;

    // DISPPARAMS holds arguments last first, yet 7 must arrive as number and the text as title.
    source->FireEvent(1, {7, L"片名"});
    source->FireEvent(2);
    source->FireEvent(99);
    source->FireEvent(1, {8, L"b"});

    EXPECT_EQ(first.log, L"7:片名 end ");
    EXPECT_EQ(second.log, L"7:片名 end 8:b ");
    EXPECT_EQ(source->FireEvent(1, {8}), E_INVALIDARG) << "a handler never reads arguments that are missing";
}

TEST(Com, AHostFindsItsConnectionsAgain) {
    CComPtr<IConnectionPoint> point;
    {
        const CComPtr<Source> source = new Source;
        Listener gone, listener;
        gone.DispEventAdvise(source);
        listener.DispEventAdvise(source);
        gone.DispEventUnadvise();

        CComPtr<IEnumConnectionPoints> points;
        ASSERT_EQ(source->EnumConnectionPoints(&points), S_OK);
        EXPECT_EQ(points->Next(1, &point, nullptr), S_OK);
        CComPtr<IConnectionPointContainer> container;
        EXPECT_EQ(point->GetConnectionPointContainer(&container), S_OK);
        EXPECT_EQ(container, QueryFor<IConnectionPointContainer>(source.Get()));

        CComPtr<IEnumConnections> connections, again;
        ASSERT_EQ(point->EnumConnections(&connections), S_OK);
        CONNECTDATA found[2];
        ULONG count = 0;
        // Two are asked for but only listener is left, hence S_FALSE with a count of 1.
        EXPECT_EQ(connections->Next(2, found, &count), S_FALSE);
        ASSERT_EQ(count, 1u);
        // Next hands out a counted pointer, which the caller has to give back.
        found[0].pUnk->Release();
        EXPECT_EQ(found[0].dwCookie, listener.GetAdviseCookie());
        // The clone starts where the first enumerator stands, at the end, so Skip fails until
        // Reset.
        EXPECT_EQ(connections->Clone(&again), S_OK);
        EXPECT_EQ(again->Skip(1), S_FALSE);
        EXPECT_EQ(again->Reset(), S_OK);
        EXPECT_EQ(again->Skip(1), S_OK);
    }
    // The point still held outside must not keep the source alive.
    EXPECT_EQ(Source::alive, 0);
    CComPtr<IConnectionPointContainer> container;
    EXPECT_EQ(point->GetConnectionPointContainer(&container), E_FAIL) << "the point may outlive its source";
}

// As a host that writes its answer unchecked.
TEST(Com, EverySinkHasAPlaceForItsAnswer) {
    struct Host final : IUnknownImpl<IDispatchImpl<IDispatch>> {
        HRESULT QueryInterface(REFIID iid, void** out) override {
            // Host has no separate interface for the events, so a request for kPlayEvents is
            // answered with its IDispatch.
            return FindInterface<IDispatch>(this, iid == kPlayEvents ? IDispatch::Iid : iid, out);
        }
        HRESULT Invoke(DISPID, REFIID, DWORD, WORD, DISPPARAMS*, VARIANT* result, EXCEPINFO*, UINT*) override {
            result->vt = VT_BSTR;
            result->bstrVal = SysAllocString(L"done");
            return S_OK;
        }
    };
    const CComPtr<Source> source = new Source;
    CComPtr<IConnectionPoint> point;
    DWORD cookie = 0;
    source->FindConnectionPoint(kPlayEvents, &point);
    EXPECT_EQ(point->Advise(MakeCounted<Host>(), &cookie), S_OK);
    EXPECT_EQ(source->FireEvent(2), S_OK);
}

TEST(Com, SinksLeaveTheirSourceAndCountsGoToZero) {
    {
        const CComPtr<Source> source = new Source;
        {
            Listener listener;
            listener.DispEventAdvise(source);
            EXPECT_EQ(source->GetSinkCount(), 1u);
        }
        // No DispEventUnadvise was called: the end of the listener alone must take it off the
        // list.
        EXPECT_EQ(source->GetSinkCount(), 0u);
        CComPtr<IConnectionPoint> point;
        EXPECT_EQ(source->FindConnectionPoint(IDispatch::Iid, &point), CONNECT_E_NOCONNECTION);
        EXPECT_EQ(QueryFor<IDispatch>(source.Get()), nullptr);
    }
    EXPECT_EQ(Source::alive, 0);
}

TEST(Com, NullAndEmptyTextsAreEqual) {
    EXPECT_EQ(CComBSTR(), CComBSTR(L""));
    EXPECT_LT(CComBSTR(L"a"), CComBSTR(L"b"));
    // The length is given since the text has a zero inside; a copy that stopped there would have 1
    // character, not 3.
    const CComBSTR withZero(std::wstring(L"a\0b", 3));
    EXPECT_EQ(CComBSTR(withZero).Length(), 3u);
}

}  // namespace
