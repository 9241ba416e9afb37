// The framework's bottom control bar. Clicks become commands of the media control, and its reports become what the bar
// shows; both go by one table of buttons.
#pragma once

#include "Src/Include/Downloads/PictureSlot.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Events/PlayerEvents.h"
#include "Src/Orvion/CtrlBar/DanmukuSwitchBtn.h"
#include "Src/Orvion/CtrlBar/SliderBarProgress.h"
#include "Src/Orvion/CtrlBar/VolumeButton.h"
#include "Src/YWWrapper/CtrlFrameMgr.h"
#include "Src/YWWrapper/QJYWFrame.h"

#include <map>
#include <memory>

class CBulletEditFrame;
class COnlySeeHimButton;
struct DefinitionLabel;

// The base is private, so the report handlers cannot be called from outside; the class subscribes
// itself in Create.
class COrvionCtrlFrame final : private CCtrlEvent {
public:
    // Constructor and destructor are defined in the .cpp, where CBulletEditFrame and
    // COnlySeeHimButton are complete; the unique_ptr members could not delete them from here.
    COrvionCtrlFrame();
    ~COrvionCtrlFrame();

    bool Create();  // without a parent; its controller puts the root where the bar lives
    // The element getters lend their pointers: the bar keeps the reference, and before Create they
    // return null.
    IYWElement* GetRootFrame() const { return m_root; }
    IYWElement* GetProgressFrame() const { return m_progressFrame; }
    ISeekSlider& GetSeekSlider() { return m_progress; }
    IYWElement* GetProgressContainer() const { return m_progressContainer; }

    enum class Place { Docked, OverVideo, FullScreen };
    void Relayout(LONG width, Place place);  // layout units
    void SetOnlineVideoMode(bool online);
    void SetBottomSkin(bool fanCommunity);
    void HideProgressTips() { m_progress.HideTips(); }
    void HideDanmuPopups();
    // May be asked before Create, and then answers false.
    bool HasDanmuPopup(bool underCursor) const;

private:
    struct Button;

    void OnCommandEnabledChanged(CommandId command, bool enabled) override;
    void OnCommandCheckChanged(CommandId command, bool checked) override;
    void OnCommandVisibleChanged(CommandId command, bool visible) override;
    void OnTextChanged(CommandId command, const CString& text) override;
    void OnCommandValueChanged(CommandId command, LONG code, double value) override;
    void OnViewStateChanged(bool fullScreen) override;
    void OnZelvanPlayerStartPlaySession(const CString& playGuid) override;
    void OnZelvanPlayerGetVInfo() override;
    void OnZelvanPlayerStatus(LONG status) override;
    void OnProgressRangesReset() override { m_progress.ClearSegments(); }
    void OnProgressRangeAdded(double start, double end) override;
    void OnProgressRangesShown(bool shown) override { m_progress.SetShowSegments(shown); }
    void OnOnlySeeHimSelected(ULONG index) override;
    void OnUpdateButtonImage(CommandId command, const CString& url) override;

    void Relayout();
    void OnClick(const Button& button);
    void OnDanmuSwitchClick();
    void UpdateDanmuSwitch();
    // Two independent conditions meet here, so it has to run after a change of either;
    // UpdateDanmuSwitch and SetInPlugInAd see to that.
    void EnableDanmuSwitch() { m_danmuSwitch.Enable(m_danmu.enabled && !m_inPlugInAd); }
    void UpdateGift();
    void ShowDefinition(const DefinitionLabel& label);
    void ShowNextVideoTip(bool show);
    void ListenToHub();
    void SetInPlugInAd(bool inAd);
    void ListenToProgress();
    void SetHidden(IYWElement* element, bool hidden);
    CQJYWButton* Find(CommandId command);
    // The two skins have separate commands for the same switch. Clicks are sent, and check and
    // visibility reports are matched, by this choice.
    CommandId DanmuCommand() const { return m_fanCommunity ? CommandId::FanDanmuSwitch : CommandId::DanmuSwitch; }
    void Execute(CommandId command);
    void FocusPlayButton();

    static const Button kButtons[];

    CComPtr<IYWElement> m_root, m_progressContainer, m_progressFrame;
    // Create fills one entry for each row of kButtons. Indexing is fit only for commands of that
    // table; any other command has to go through Find.
    std::map<CommandId, std::unique_ptr<CQJYWButton>> m_buttons;
    DanmukuSwitchBtn m_danmuSwitch;
    CVolumeButton m_volume{MediaCtrlKind::Main};
    std::unique_ptr<COnlySeeHimButton> m_onlySeeHim;
    CQJYWStatic m_time;
    CSliderBarProgress m_progress;
    CCtrlFrameMgr m_widthManager;
    // Declared after the width manager that its constructor is given, so it is destroyed before
    // it.
    std::unique_ptr<CBulletEditFrame> m_danmuInput;
    CYWEventListenerHelper m_events;
    CComPtr<ICtrl> m_mediaCtrl;
    HubTopics m_hub;
    // 0 until the controller tells a width, which holds Relayout back.
    LONG m_width = 0;
    Place m_place = Place::Docked;
    CommandState m_danmu;  // as the media control reports it
    PictureSlot m_giftPicture;
    // The quote editor counts as enabled until a report says otherwise, while the gift needs both
    // of its flags before it shows.
    bool m_fanCommunity = false, m_inPlugInAd = false, m_quoteEnabled = true, m_giftWanted = false, m_giftReady = false;
    bool m_hasLongDefinition = false;
};
