#include "Src/Orvion/PageBar/CtrlWndPXTopController.h"

#include "Client/Mercato/Danmu.h"
#include "Client/YW/Framework.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Player/PlayerTips.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/Orvion/CtrlBar/BarPopups.h"
#include "Src/Orvion/CtrlBar/TopBarButtons.h"
#include "Windows/Desktop.h"

#include <json/value.h>

namespace {

Json::Value DescribeRect(const RECT& rect) {
    Json::Value object;
    object["left"] = rect.left;
    object["top"] = rect.top;
    object["right"] = rect.right;
    object["bottom"] = rect.bottom;
    return object;
}

}  // namespace

CCtrlWndPXTopController::CCtrlWndPXTopController(IPlayerWindow& player, BarPopups& popups, IPageBarOwner& owner,
                                                 TopBarButtons& buttons)
    : PageBar(BarSide::Top, player, popups, owner), m_buttons(buttons) {}

void CCtrlWndPXTopController::registerJavascriptInterface2(JsBridge& bridge) {
    PageBar::registerJavascriptInterface2(bridge);
    AddDragNatives(bridge);
    const auto clicks = [this](const wchar_t* button) { return [this, button] { m_buttons.Click(button); }; };
    bridge.Add({
        {"close", clicks(L"Btn_Close")},
        {"clickMinimum", clicks(L"Btn_Min")},
        {"clickMaximum", this, &CCtrlWndPXTopController::ClickMaximum},
        {"clickTopMost", clicks(L"Btn_Topmost")},
        {"clickMiniMode", clicks(L"Btn_MiniMode")},
        {"clickDownloadBtn", clicks(L"Btn_Download")},
        {"clickHome", clicks(L"Btn_Awaken")},
        Runs("clickMute", CommandId::Mute),
        Runs("clickFullscreen", CommandId::FullScreen),
        {"showPlayer", [this] { SetPlayerHidden(false); }},
        {"hidePlayer", [this] { SetPlayerHidden(true); }},

        {"isTopMost", [this]() -> bool { return m_buttons[L"Btn_Topmost"].GetCheck(); }},
        {"isMaximum", [this] { return m_player.GetView().maximized; }},
        {"isMute", [this] { return Query(CommandId::Mute).checked; }},
        {"isExiting", [this] { return m_player.GetPlayStatus().closing; }, /*afterEnd=*/true},
        {"isShareBtnEnable", [this] { return m_shareEnabled; }},
        {"isDownloadBtnEnable", [this] { return m_downloadEnabled; }},
        {"isNewDanmuEnable", []() -> bool { return business::IsNewDanmuEnable(); }},
        {"getTitle", [this] { return m_title; }},
        {"getPlayerRect", [this] { return DescribeRect(m_player.GetView().window); }},

        {"showSharePanel",
         [this](int x, int y, int width, int height) {
             return m_popups.OpenAt(CommandId::Share, MakeRect(x, y, int64_t{x} + width, int64_t{y} + height)), true;
         }},
        {"hideSharePanel", [this] { return m_popups.Close(CommandId::Share), true; }},
        {"setSingleWndModeTipsOwner",
         [this](int left, int top, int right, int bottom) {
             if (auto* tips = m_player.Find<ISingleWndModeTips>()) tips->SetAnchorRect(MakeRect(left, top, right, bottom));
         }},
    });
}

void CCtrlWndPXTopController::AddDragNatives(JsBridge& bridge) {
    bridge.Add({
        {"dragBegin", [this] { BeginDrag(GetCursorPoint(), /*followsCursor=*/true); }},
        {"dragMove", this, &CCtrlWndPXTopController::DragMove},
        {"dragBeginWithPoint", [this](int x, int y) { BeginDrag({Near(x), Near(y)}, /*followsCursor=*/false); }},
        {"dragMoveWithPoint",
         [this](int x, int y) {
             if (!m_drag.IsOn() || m_followsCursor) BeginDrag(m_lastPointer, /*followsCursor=*/false);
             DragTo({Near(x), Near(y)});
         }},
        {"dragEnd", this, &CCtrlWndPXTopController::DragEnd},
        {"getCaptureIsNull", [] { return !GetCapture(); }},
    });
}

void CCtrlWndPXTopController::BeginDrag(POINT pointer, bool followsCursor) {
    m_drag.Begin(pointer);
    m_followsCursor = followsCursor;
    m_lastPointer = pointer;
}

void CCtrlWndPXTopController::DragMove() {
    if (m_drag.IsOn() && m_followsCursor) DragTo(GetCursorPoint());
}

void CCtrlWndPXTopController::DragTo(POINT pointer) {
    m_lastPointer = pointer;
    m_drag.Follow(pointer);
}

// The high-quality player does not report this click.
void CCtrlWndPXTopController::ClickMaximum() {
    const PlayerView& view = m_player.GetView();
    view.highQuality ? m_player.Execute(view.maximized ? CommandId::Restore : CommandId::Maximize) : m_buttons.Click(L"Btn_Max");
}

void CCtrlWndPXTopController::SetPlayerHidden(bool hidden) {
    const CComPtr<ICtrl> media = m_player.GetMediaCtrl();
    m_player.SetPlayerHidden(hidden);
    if (media) media->HidePicture(hidden);
}

void CCtrlWndPXTopController::UpdateTitle(const CString& title) {
    m_title = title;
    CallWhenReady("updateTitle", title);
}

void CCtrlWndPXTopController::SetShareBtnEnable(bool enabled) {
    m_shareEnabled = enabled;
    CallJsFunction("update-share-btn-enable");
}

void CCtrlWndPXTopController::SetDownloadBtnEnable(bool enabled) {
    m_downloadEnabled = enabled;
    CallJsFunction("update-download-btn-enable");
}
