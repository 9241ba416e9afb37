#include "Src/Orvion/PageBar/CtrlWndPXBottomController.h"

#include "Client/Mercato/CurrentVideo.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/YW/Framework.h"
#include "Src/Include/DanmuDataMgr/DanmuSender.h"
#include "Src/Include/DanmuDataMgr/DanmukuController.h"
#include "Src/Include/Player/PlayerCameras.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/CurrentUser.h"
#include "Src/Include/Services/Json.h"
#include "Src/Orvion/CtrlBar/BarPopups.h"
#include "Src/Orvion/CtrlBar/DanmukuSwitchBtn.h"
#include "Src/Orvion/PageBar/PageDanmuStyles.h"

namespace {

constexpr const char* kUpdatePosition = "updatePosition";
constexpr const char* kUpdateTimePoints = "updateTimePoints";
constexpr CommandId kOldVolume{4};

constexpr std::pair<const char*, CString CurrentVideo::*> kVideoIds[] = {
    {"cid", &CurrentVideo::cid}, {"vid", &CurrentVideo::vid}, {"pid", &CurrentVideo::pid}, {"sid", &CurrentVideo::sid}};

Json::Value DescribeVideo(const CurrentVideo* current) {
    Json::Value video;
    for (const auto& [name, id] : kVideoIds) video[name] = current ? ToJson(*current.*id) : "";
    video["filePath"] = "";
    return video;
}

POINT KeepInside(POINT point, const RECT& area) {
    return {std::max(area.left, std::min(point.x, area.right)), std::max(area.top, std::min(point.y, area.bottom))};
}

// Whatever a page says, its seek slider lies in the lower half of the player, so that what stands on it is seen.
RECT KeepOnPlayer(const RECT& slider, const PlayerView& view) {
    const RECT half{view.window.left, view.video.top + Height(view.video) / 2, view.window.right, view.window.bottom};
    const POINT start = KeepInside({slider.left, slider.top}, half), end = KeepInside({slider.right, slider.bottom}, half);
    return {start.x, start.y, end.x, end.y};
}

// 0 without a media control.
template <class T>
T Ask(ICtrl* media, HRESULT (ICtrl::*question)(T*)) {
    T answer{};
    if (media) (media->*question)(&answer);
    return answer;
}

CString GetFormatText(ICtrl* media) {
    if (!media) return {};
    LONG enhancement = 0;
    CComBSTR name;
    media->GetDefinition(&enhancement, &name);
    return business::GetFormatBtnText(CString(name));
}

}  // namespace

CCtrlWndPXBottomController::CCtrlWndPXBottomController(IPlayerWindow& player, BarPopups& popups, IPageBarOwner& owner)
    : PageBar(BarSide::Bottom, player, popups, owner), m_pagePopups(player, popups, *this) {}

void CCtrlWndPXBottomController::registerJavascriptInterface2(JsBridge& bridge) {
    m_videoIds = {};  // of the page before a reload
    PageBar::registerJavascriptInterface2(bridge);
    AddPlayNatives(bridge);
    AddPopupNatives(bridge);
    AddSendNatives(bridge);
    m_pagePopups.AddNatives(bridge);
}

void CCtrlWndPXBottomController::AddPlayNatives(JsBridge& bridge) {
    const auto isEnabled = [this](CommandId command) { return [this, command] { return Query(command).enabled; }; };
    const auto isHidden = [this](CommandId command) { return [this, command] { return !Query(command).visible; }; };
    const auto setsDragState = [this](DragState state) {
        return [this, state] {
            if (ICtrl* media = m_player.GetMediaCtrl()) media->SetDragState(state);
        };
    };
    bridge.Add({
        Runs("clickPlay", CommandId::PlayPause),
        Runs("clickNext", CommandId::Next),
        {"clickDanmuSwitch", this, &CCtrlWndPXBottomController::ClickDanmuSwitch},
        {"dragProgress", setsDragState(DRAGSTATE_DRAGGING)},
        {"dragProgressEnd", setsDragState(DRAGSTATE_NONE)},
        {"draggingProgress",
         [this](double percent) {
             if (ICtrl* media = m_player.GetMediaCtrl()) media->Seek(percent);
         }},
        {"enterTinyMode", &m_player, &IPlayerWindow::EnterMiniMode},
        {"exitTinyMode", &m_player, &IPlayerWindow::LeaveMiniMode},

        {"getPlayEnabled", isEnabled(CommandId::PlayPause)},
        {"getNextEnabled", isEnabled(CommandId::Next)},
        {"getSliderProgressEnabled", isEnabled(CommandId::ProgressSlider)},
        {"getDanmuSwitchEnabled", isEnabled(CommandId::DanmuSwitch)},
        {"getDanmuSwitchHidden", isHidden(CommandId::DanmuSwitch)},
        {"getDanmuSwitchStatus", [this] { return Query(CommandId::DanmuSwitch).checked; }},
        {"getFormatSelectEnabled", isEnabled(CommandId::Definition)},
        {"getFormatSelectHidden", isHidden(CommandId::Definition)},
        {"getFormatText", [this] { return GetFormatText(m_player.GetMediaCtrl()); }},
        {"getVideoSelectEnabled", isEnabled(CommandId::Episodes)},
        {"getVideoSelectHidden", isHidden(CommandId::Episodes)},
        {"getMultiCameraEnable", [this] { return m_multiCameraEnabled; }},
        {"getMultiCameraHidden", [this] { return m_multiCameraHidden; }},
        {"getSpeedSelectHidden", [this] { return GetPlayType() == PAGE_LIVE; }},
        {"getProgressDuration", [this] { return Ask(m_player.GetMediaCtrl(), &ICtrl::GetDuration); }},
        {"getVolume", [this] { return Ask(m_player.GetMediaCtrl(), &ICtrl::GetVolume); }},
        {"getPlayingStatus",
         [this] {
             const LONG status = Ask(m_player.GetMediaCtrl(), &ICtrl::GetPlayStatus);
             return status == PLAYSTATE_PLAYING || status == PLAYSTATE_PAUSED ? status : PLAYSTATE_STOPPED;
         }},
    });
}

// Most popups open by their names in the hub. Places are screen pixels.
void CCtrlWndPXBottomController::AddPopupNatives(JsBridge& bridge) {
    const auto isOpen = [this](CommandId popup) { return [this, popup] { return m_popups.IsOpen(popup); }; };
    bridge.Add({
        {"isMoreWndVisible", isOpen(CommandId::More)},
        {"isSettingWndVisible", isOpen(CommandId::Settings)},
        {"isFormatWndVisible", isOpen(CommandId::Definition)},
        {"isVolumeWndVisible", isOpen(CommandId::Mute)},
        {"isVideoBriefWndVisible", isOpen(CommandId::Episodes)},
        {"isOnlySeeHimWndVisible", isOpen(CommandId::OnlySeeHim)},
        {"isMultiCameraWndVisible",
         [this] {
             const auto* cameras = m_player.Find<IPlayerCameras>();
             return cameras && cameras->IsMultiCameraWndVisible();
         }},
        {"showMultiCameraPanel",
         [this](bool show, int x, int y, int width, int height) {
             if (auto* cameras = m_player.Find<IPlayerCameras>())
                 cameras->ShowMultiCameraPanel(show, MakeRect(x, y, int64_t{x} + width, int64_t{y} + height));
         }},

        {"showProgressTips",
         [this](int second, const CString& text, int left, int top, int right, int bottom, int x, int y) {
             if (m_player.GetView().onScreen && !m_popups.KeepsBarShown(BarSide::Bottom))
                 m_progressTips.ShowTips(second, text, {Near(x), Near(y)},
                                         KeepOnPlayer({left, top, right, bottom}, m_player.GetView()));
         }},
        {"hideProgressTips", [this] { m_progressTips.HideTips(); }},
        {"isProgressTipsVisible", [this]() -> bool { return m_progressTips.IsWindowVisible(); }},

        {"show1408",
         [this](int time, const CString& title, const CString& url, int left, int top, int right, int bottom, int x, int y) {
             ShowBubble({static_cast<unsigned>(time), 0, title, url}, {x, y}, {left, top, right, bottom});
         }},
        {"hide1408", this, &CCtrlWndPXBottomController::HideBubble},
        {"is1408Visible",
         [this] {
             const auto* bubble = m_player.Find<IHighlightBubble>();
             return bubble && bubble->IsBubbleShown();
         }},
    });
}

void CCtrlWndPXBottomController::AddSendNatives(JsBridge& bridge) {
    const auto sends = [this](bool toLive) {
        return [this, toLive](const JsValue& role, const JsValue& color, int position, const CString& text, int playTime) {
            IDanmukuController* const renderer = GetDanmukuController();
            if (!renderer) return;
            DanmuSendStyle style = ReadDanmuStyle(role, color);
            style.position = position;
            style.text = text.Str();
            style.playTime = playTime;
            style.vipLevel = GetUserVipLevel();
            style.sequence = m_sendSequence++;
            m_player.EndWriting();
            if (toLive) return SendLiveDanmu(m_player.GetMediaCtrl(), style);
            renderer->SendVodDanmu(business::ZV_GetIDFromIAllVideoInfo(L"vid").Str(),
                                   business::ZV_GetIDFromIAllVideoInfo(L"cid").Str(), style);
            NotifyClickDanmuSend(style.text, position);
        };
    };
    bridge.Add({{"sendDanmuVod", sends(/*toLive=*/false)}, {"sendDanmuLive", sends(/*toLive=*/true)}});
}

void CCtrlWndPXBottomController::UpdateDanmuEffect(const Danmuku::InterAction::ColorData* colors,
                                                   const Danmuku::InterAction::RoleData* roles) {
    CallWhenReady("updateDanmuEffect", DescribeDanmuEffect(colors, roles));
}

void CCtrlWndPXBottomController::UpdateDanmuEmoji(const Danmuku::InterAction::EmojiData* emoji) {
    CallWhenReady("updateDanmuEmoji", DescribeDanmuEmoji(emoji));
}

void CCtrlWndPXBottomController::ClickDanmuSwitch() {
    NotifyDanmuSwitchClick(!Query(CommandId::DanmuSwitch).checked);
    m_player.Execute(CommandId::DanmuSwitch);
}

void CCtrlWndPXBottomController::ShowBubble(const HighlightPoint& point, POINT dot, const RECT& pagesSlider) {
    auto* const bubble = m_player.Find<IHighlightBubble>();
    if (!bubble || !m_player.GetView().onScreen) return;
    const RECT slider = KeepOnPlayer(pagesSlider, m_player.GetView());
    RECT units = slider;
    bubble->ShowBubble(point, KeepInside(dot, Util::YW::DPI::UnscaleRECT(units)), slider, *this);
}

void CCtrlWndPXBottomController::HideBubble() {
    if (auto* bubble = m_player.Find<IHighlightBubble>()) bubble->HideBubble();
}

void CCtrlWndPXBottomController::HideTips() {
    m_progressTips.HideTips();
    HideBubble();
}

const char* CCtrlWndPXBottomController::FindValueFunction(CommandId command, LONG code) {
    if (command == CommandId::Volume || command == kOldVolume) return "updateProgressVolume";
    if (command != CommandId::ProgressSlider) return nullptr;
    switch (code) {
        case SLIDER_BUFFERED: return "updatePlayablePosition";
        case SLIDER_POSITION: return kUpdatePosition;
        case SLIDER_DURATION: return "updateDuration";
        case SLIDER_SHOWS_POSITION: return "updateProgressTimeFormatOffset";
        case SLIDER_SHOWS_CLOCK: return "updateProgressTimeFormatAbsolute";
        case SLIDER_SHOWS_DATE: return "updateProgressTimeFormatAbsoluteWithDate";
        default: return nullptr;
    }
}

void CCtrlWndPXBottomController::UpdateValue(const char* function, double value) {
    if (function != kUpdatePosition) return CallWhenReady(function, value);
    WhenReady(function, [this, value] {
        if (const auto video = business::GetCurrentVideo(); std::exchange(m_video, video) != video || !m_videoIds)
            m_videoIds = MakePageValue(DescribeVideo(video.get()));
        CallJsFunction(kUpdatePosition, value, m_videoIds);
    });
}

void CCtrlWndPXBottomController::UpdateTimePoints(std::span<const HighlightPoint> points) {
    std::vector<JsArgument> arguments;
    for (const HighlightPoint& point : points) {
        Json::Value object;
        object["time"] = point.time / 1000.0;
        object["image"] = ToJson(point.pictureUrl);
        object["text"] = ToJson(point.title);
        arguments.emplace_back(object);
    }
    // They come once, at the start of a play, for which the page may only just have been made.
    WhenReady(kUpdateTimePoints, [this, arguments] { CallJsFunctionWithArgs(kUpdateTimePoints, arguments); });
}

bool CCtrlWndPXBottomController::GetProgressTop(LONG* top) {
    const JsValue answer = IsPageReady() ? CallJsFunction("getProgressTop") : JsValue();
    const std::optional<int> number = answer.As<int>();
    if (number) *top = *number;
    if (answer && !number) LogError(L"getProgressTop does NOT return a number!");
    return number.has_value();
}
