// What both control bars share when a script page draws them: the page's frame, and the natives and calls that are the same.
// The page decides when its bar shows; the player only asks it.
#pragma once

#include "Client/ZelvanMainModule/MainModule.h"
#include "Src/Include/Pages/PXComponentBase.h"
#include "Src/Include/Player/BarPopup.h"
#include "Src/Include/Player/PlayerWindow.h"

class BarPopups;

// The controller, which has the bar's windows.
class IPageBarOwner {
public:
    virtual void OnPageShown(bool shown) = 0;
    virtual bool IsHoveringWindow() const = 0;
    virtual void OnSetExtendWndHeight(LONG height) = 0;  // layout units

protected:
    ~IPageBarOwner() = default;
};

class PageBar : public PXComponentBase {
public:
    void Create();  // the page loads in a frame that has no parent yet
    IYWElement* GetPageFrame() const { return m_frame; }
    void ChangeParent(IYWFrame* parent);  // may be null
    void ShowPageFrame(bool show);

    void OnShow() { CallJsFunction("onShow"); }
    void OnHide() { CallJsFunction("onHide"); }
    using PXComponentBase::EnsurePage;
    void PlayerClose() { CallWhenReady("playerClose"); }
    void PlayVideo(const CString& launchText) {
        EnsurePage();
        CallWhenReady("playVideo", launchText);
    }
    void SetMode(int mode) { CallWhenReady("setMode", mode); }

    // A page's numbers are brought near enough to the screen to calculate with.
    static LONG Near(int64_t number);
    static RECT MakeRect(int left, int top, int64_t right, int64_t bottom);

protected:
    PageBar(BarSide side, IPlayerWindow& player, BarPopups& popups, IPageBarOwner& owner);

    void registerJavascriptInterface2(JsBridge& bridge) override;

    // Without a media control nothing runs, and the answers are false and 0.
    JsNative Runs(const char* name, CommandId command);
    CommandState Query(CommandId command) const;
    enum PagePlayType { PAGE_NOTHING, PAGE_VOD, PAGE_LIVE, PAGE_LOCAL };
    PagePlayType GetPlayType() const;

    IPlayerWindow& m_player;
    BarPopups& m_popups;

private:
    bool EnsureInvisibilityGuide();

    IPageBarOwner& m_owner;
    CComPtr<IYWFrame> m_frame;
    CComPtr<IInvisibilityGuide> m_invisibilityGuide;
};
