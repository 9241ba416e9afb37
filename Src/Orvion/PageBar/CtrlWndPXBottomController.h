// The bottom bar as a script page. Its natives reach the same commands and popups as the buttons of the framework's bar.
#pragma once

#include "Client/Viduvade/DanmukuController.h"
#include "Src/Include/Player/PlayerHighlights.h"
#include "Src/Orvion/CtrlBar/ProgressTips.h"
#include "Src/Orvion/PageBar/PageBar.h"
#include "Src/Orvion/PageBar/PageBarPopups.h"

#include <span>

struct CurrentVideo;

class CCtrlWndPXBottomController final : public PageBar, private IHighlight1408HoverWndCallback {
public:
    CCtrlWndPXBottomController(IPlayerWindow& player, BarPopups& popups, IPageBarOwner& owner);

    // The page function that takes a value event of the media control; null when there is none.
    static const char* FindValueFunction(CommandId command, LONG code);
    void UpdateValue(const char* function, double value);

    void UpdateButtons() { CallJsFunction("updateButtons"); }
    void SetIsNewSelect(bool hasRoomForEpisodes) { CallJsFunction("setIsNewSelect", hasRoomForEpisodes); }
    void UpdateTimePoints(std::span<const HighlightPoint> points);
    void UpdateDanmuEffect(const Danmuku::InterAction::ColorData* colors, const Danmuku::InterAction::RoleData* roles);
    void UpdateDanmuEmoji(const Danmuku::InterAction::EmojiData* emoji);
    void UpdateSpeed(float rate) { m_pagePopups.OnPlaySpeedChanged(rate); }
    bool GetProgressTop(LONG* top);

    void SetMultiCameraEnable(bool enabled) { m_multiCameraEnabled = enabled; }
    void SetMultiCameraHidden(bool hidden) { m_multiCameraHidden = hidden; }
    void HideTips();

private:
    void registerJavascriptInterface2(JsBridge& bridge) override;
    void AddPlayNatives(JsBridge& bridge);
    void AddPopupNatives(JsBridge& bridge);
    void AddSendNatives(JsBridge& bridge);
    void OnWindowReady() override { m_pagePopups.OnBarReady(); }

    void OnBubbleEntered() override { CallJsFunction("mouseOver1408"); }
    void OnBubbleLeft() override { CallJsFunction("mouseOut1408"); }
    void OnBubbleClicked(unsigned time) override { CallJsFunction("click1408", time); }

    void ClickDanmuSwitch();
    void ShowBubble(const HighlightPoint& point, POINT dot, const RECT& slider);
    void HideBubble();

    CProgressTips m_progressTips;
    std::shared_ptr<const CurrentVideo> m_video;
    JsValue m_videoIds;  // of that one; every position carries them
    PageBarPopups m_pagePopups;
    int m_sendSequence = 0;
    bool m_multiCameraEnabled = true, m_multiCameraHidden = false;
};
