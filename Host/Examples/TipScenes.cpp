// The tips over the video, the shadow and the placeholder of a live.
#include "Client/Corva/Corva.h"
#include "Client/Larder/DetailPage.h"
#include "Client/Larder/LiveDetail.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Viduvade/Control.h"
#include "Host/Examples/DaemonWindow.h"
#include "Host/Examples/Stage.h"
#include "Windows/Messages.h"

namespace {

// As the media control asks for one.
void ShowTip(LONG type, const wchar_t* text) {
    // Called after Play in each scene, as the player is made there.
    ZV_GetMainMediaCtrl()->ShowTip(type, text, CComVariant(LONG{0}), CComVariant(LONG{0}));
}

// The record is read, changed and written back, so fields other than status and title keep their
// values. This happens before the play starts, so that the player finds the changed record. The
// scenes below pass 1 for a live that has not begun and 3 for one that is over.
void PlayLiveThatDoesNotRun(Stage& stage, int status) {
    Standin::AddVideo({.pid = kLiveId, .title = kLiveTitle, .running = false});
    LiveDetailRecord live = Standin::GetLiveDetail(kLiveId);
    live.status = status;
    live.title = kLiveTitle;
    Standin::SetLiveDetail(kLiveId, live);
    stage.PlayWithPanel(kLive);
    // Only a step on the way: each caller waits for its own placeholder afterwards, and that
    // becomes the subject.
    stage.WaitFor(L"webTitle");
}

const AddScenes scenes{
    {"toast", "short notices at the lower left and in the middle",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         stage.Notify(L"PlayerShowTips", L"已为您跳过片头");
         stage.Notify(L"PlayerShowCenterTips", L"已收藏");
         // Of the two notices only this one is awaited, so the one in the middle is not checked.
         stage.WaitFor(L"linkTips");
     }},
    {"error-tip", "a steady tip with its buttons",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         ShowTip(7, L"视频加载失败，请重试");
         stage.WaitFor(L"btn2");
     }},
    {"pay-link-tip", "a steady tip with a link",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         ShowTip(9, L"可试看5分钟，[开通会员]观看完整版");
         stage.WaitFor(L"pay");
     }},
    {"long-press-tip", "the notice of the long-press speed, with its hint for the first time",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         ShowTip(18, L"2倍速播放中");
         stage.WaitFor(L"multispeedtip");
     }},
    {"next-video", "the card of the next episode",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         // Index 1 is the second episode, so the example world must hold at least two.
         const Episode& next = GetEpisodes()[1];
         CreateSibling<IPlayerPageDetailInfoMgr>()->SetNextVideo(L"main", kSeriesId, next.vid.c_str(), next.title.c_str(),
                                                                 next.cover.c_str(), L"");
         stage.Hover(L"Btn_Next");
         stage.WaitFor(L"nextImage");
     },
     Variants::Classic},
    {"mini-mode-tip", "the offer of mini mode to a user who makes the window small",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         stage.Notify(L"ShowRightPanel", L"0");
         // Shrinks the window by a twentieth of its current size per drag, and stops as soon as
         // the tip exists. A width of 1000 becomes 950, then 903, if the window follows the
         // pointer. After 20 drags without a tip the loop gives up, and the wait below reports the
         // failure.
         for (int step = 0; step < 20 && stage.IsAbsent(L"DesktopPendantTipWnd"); ++step) {
             const RECT window = stage.RectOf(L"PlayerDlgWrapper");
             // Two pixels inside, since the right and bottom of a RECT lie just outside the
             // window.
             const POINT corner{window.right - 2, window.bottom - 2};
             stage.Drag(corner, POINT{corner.x - Width(window) / 20, corner.y - Height(window) / 20});
         }
         stage.Hover(stage.VideoPoint());
         stage.WaitFor(L"DesktopPendantTipWnd");
     }},
    {"single-window-tip", "the hint at the home button when the client changes to one window",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         stage.Hover(stage.VideoPoint());
         // The daemon window is made together with the player, so Play has to come first. The
         // command is posted, not sent: it is handled when messages are next pumped, during the
         // wait below.
         PostMessageW(business::GetZelvanDaemonWnd(), WM_COMMAND, DaemonWindow::kToSingleWindow, 0);
         stage.WaitFor(L"SingleWndModeTipsForPlayer");
     }},
    {"shadow", "the window's drop shadow",
     [](Stage& stage) {
         stage.Play(kFirstEpisode);
         stage.WaitFor(L"PlayerShadow");
     }},
    {"live-loading", "a live that has not begun",
     [](Stage& stage) {
         PlayLiveThatDoesNotRun(stage, 1);
         stage.WaitFor(L"frmLiveBeforeLoading");
     }},
    {"live-ended", "a live that is over",
     [](Stage& stage) {
         PlayLiveThatDoesNotRun(stage, 3);
         stage.WaitFor(L"frmLiveEndLoading");
     }},
};

}  // namespace
