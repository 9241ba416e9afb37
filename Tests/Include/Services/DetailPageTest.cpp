#include "Src/Include/Services/DetailPage.h"

#include "Client/Corva/Corva.h"
#include "Client/Larder/DetailPage.h"
#include "Client/Mercato/CurrentVideo.h"
#include "Src/Include/Events/ClientEvents.h"
#include "Src/Include/Events/ModalWindowNotifier.h"

#include <gtest/gtest.h>

namespace {

using namespace zv::detailpage;

TEST(DetailPage, TheKitDoesNotKnowEverything) {
    EXPECT_EQ(GetVideoDuration(), 0);
    for (const PlayerStack player : {PlayerStack::Old, PlayerStack::Kit})
        SetCurrentVideo(player, {.duration = 90, .isHls = true, .typeCode = 2, .infoJson = L"{}"});
    const auto describe = [] {
        return FormatText(L"%d %d %d %s", GetVideoDuration(), IsHls(), GetVideoTypeCode(), GetVInfoJson());
    };
    EXPECT_EQ(describe(), L"90 1 2 {}");
    Standin::SetAnswer(L"IsOrvionEnableMxpPlayer", true);
    // Both players were given the same video, so the zeros and the empty text come from asking the
    // kit, which yields only the duration.
    EXPECT_EQ(describe(), L"90 0 0 ");
}

TEST(DetailPage, TheNextVideoReachesItsListeners) {
    struct Listener : CPlayerPageDetailInfoMgrEvent {
        void OnNextPlayInfo(const CString& key, const CString& cid, const CString& vid, const CString& title, const CString& url,
                            const CString& task) override {
            heard = key + cid + vid + title + url + task;
        }
        CString heard;
    } listener;
    listener.DispEventAdvise(CreateSibling<IPlayerPageDetailInfoMgr>());
    SetDetailPageNextCidVid(L"1", L"2", L"3", L"4", L"5", L"6");
    EXPECT_EQ(listener.heard, L"123456");
}

TEST(DetailPage, NestedModalWindowsAreAnnouncedInOrder) {
    CString told;
    HubTopics hub;
    hub.On(L"NewModalWindow", [&](const CString& name) { told += L"+" + name; });
    hub.On(L"CloseModalWindow", [&](const CString& name) { told += L"-" + name; });
    {
        const CModalWindowNotifier outer(L"a"), inner(L"b");
    }
    // Locals are destroyed in reverse order, so b closes before a.
    EXPECT_EQ(told, L"+a+b-b-a");
}

}  // namespace
