// The list of a programme's hidden videos: a veil over the player with two buttons and a script page.
#pragma once

#include "Src/Include/Pages/PXComponentBase.h"
#include "Src/Include/Player/OverlayWnd.h"
#include "Src/YWWrapper/QJYWControls.h"

// The list has hidden itself before both.
class IHideHighlight303WndCallback {
public:
    virtual void OnCloseHideHighligh303Wnd() = 0;
    virtual void OnClickSwitchVideoBtn() = 0;  // back to the full video

protected:
    ~IHideHighlight303WndCallback() = default;
};

// Also the look of the button over a hidden video.
constexpr FaceImages kBackToFullVideoImages{L"platformres:hide_highlight_303\\back_to_full_normal.png",
                                            L"platformres:hide_highlight_303\\back_to_full_hover.png",
                                            L"platformres:hide_highlight_303\\back_to_full_click.png"};

class CHideHighlight303Wnd final : public COverlayWnd, private PXComponentBase {
public:
    CHideHighlight303Wnd(IPlayerWindow& player, IHideHighlight303WndCallback& callback);

    bool ShowAndUpdate(bool withSwitchButton);  // false: it cannot be made
    void ShowWnd(bool show);

private:
    void OnCreate() override;
    void OnShown(bool shown) override;
    void FollowView() override;
    void registerJavascriptInterface2(JsBridge& bridge) override;
    void OnPXPageLoaded(int errorCode) override;

    void UpdateHideVideosData();
    void Leave(bool toFullVideo);

    IHideHighlight303WndCallback& m_callback;
    CQJYWPlainButton m_close, m_switch;
    CQJYWElement<IYWFrame> m_pageFrame;
    std::optional<WindowMode> m_skinMode;
};
