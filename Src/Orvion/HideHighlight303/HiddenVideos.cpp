// What lies over a hidden video: a button that leads back to the full video, and one that opens the list of all hidden ones.
#include "Client/YW/Framework.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/Player/PauseAndResume.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/HiddenVideosMgr.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/Orvion/HideHighlight303/HideHighlight303Dlg.h"

using namespace Util::YW;

namespace {

// clang-format off
constexpr ElementLayout kBackLayout{
    .kind = Kind::Popup, .name = L"SwitchToFullVideoWnd", .size = {99, 36}, .transparent = true, .children = {
        {.kind = Kind::Button, .name = L"SwitchToFullVideoButton", .fillParent = true, .images = kBackToFullVideoImages, .cursor = L"hand"},
    }};
constexpr ElementLayout kAllLayout{
    .kind = Kind::Popup, .name = L"AllHideVideosWnd", .size = {140, 36}, .transparent = true, .children = {
        {.kind = Kind::Button, .name = L"AllHideVideosButton", .fillParent = true,
         .images = {L"platformres:hide_highlight_303\\all_hide_video_btn_normal.png", L"platformres:hide_highlight_303\\all_hide_video__btn_hover.png",
                    L"platformres:hide_highlight_303\\all_hide_video_btn_click.png"}, .cursor = L"hand"},
    }};
// clang-format on

std::optional<RECT> PlaceBackToFullBtn(const PlayerView& view, SIZE own) {
    if (IsCoveredByPage(view)) return std::nullopt;
    // The video is already in screen pixels, so only the distances from its corner are scaled.
    const LONG left = view.video.left + DPI::ScaleX(view.IsMini() ? 20 : 30),
               top = view.video.top + DPI::ScaleY(view.IsFullScreen() ? 80 : 40);
    return RectAt({left, top}, own);
}

// It stays clear of the high-quality player's bar, which lies over the video.
std::optional<RECT> PlaceAllHideVideosBtn(const PlayerView& view, SIZE own) {
    if (IsCoveredByPage(view)) return std::nullopt;
    constexpr LONG kAboveHighQualityBar = 100;
    // High quality is asked first, so its 100 also holds in a mini or full-screen player.
    const LONG above = view.highQuality ? kAboveHighQualityBar : view.IsMini() ? 60 : view.IsFullScreen() ? 80 : 20;
    const LONG right = view.video.right - DPI::ScaleX(view.IsMini() ? 20 : 30), bottom = view.video.bottom - DPI::ScaleY(above);
    // Measured from the lower right corner. In a normal player at 100% scaling, a video ending at
    // 1280,720 and a button of 140 x 36 give 1110,664 to 1250,700.
    return RECT{right - own.cx, bottom - own.cy, right, bottom};
}

// A window that is one button.
class OverlayButton final : public COverlayWnd {
public:
    // The layout needs at least one child, whose name is kept as a bare pointer. That holds
    // because the layouts used here are constants that last as long as the program.
    OverlayButton(IPlayerWindow& player, const ElementLayout& layout, Place place, PlayerSubWindow kind,
                  std::function<void()> onClick)
        : COverlayWnd(player, layout, std::move(place), kind),
          m_name(layout.children.begin()->name),
          m_onClick(std::move(onClick)) {}

private:
    // The button exists only inside the window, so name and action are kept until the window is
    // created.
    void OnCreate() override { m_button.Attach(m_pWnd, m_name, m_onClick); }

    const wchar_t* const m_name;
    const std::function<void()> m_onClick;
    CQJYWButton m_button;
};

// The two buttons and the list take turns: opening the list hides the buttons and pauses the play,
// and closing it brings both back. The hub topics say when a hidden video begins or ends.
class HiddenVideos final : public PlayerFeature, private IHideHighlight303WndCallback {
public:
    explicit HiddenVideos(IPlayerWindow& player) : PlayerFeature(player) {
        // "1" shows just the way back, since the button for the list has its own topic. Any other
        // value hides both.
        m_hub.On(L"303Mode", [this](const CString& on) { on == L"1" ? m_back.SetWanted(true) : HideButtons(); });
        m_hub.On(L"303Mode_ShowAllCaidanBtn", [this](const CString& on) { ShowAllHideVideosBtn(on == L"1"); });
        m_hub.On(L"OnWindowRestored", [this](const CString& window) {
            if (window == L"player") OnRestored();
        });
    }

private:
    void ShowAllHideVideosBtn(bool show) {
        LONG off = 0;
        if (ICtrl* const media = m_player.GetMediaCtrl(); media && show) media->GetAllHiddenVideosOff(&off);
        // A media control that reports the button as off leaves it as it was. When hiding, the
        // control is not asked, so `off` stays 0 and the button goes. Without a control it may
        // show.
        if (!off) m_all.SetWanted(show);
    }
    void ShowButtons() {
        m_back.SetWanted(true);
        ShowAllHideVideosBtn(true);
    }
    void HideButtons() {
        m_back.SetWanted(false);
        m_all.SetWanted(false);
    }

    void OnSwitchToFullVideoClick() {
        // The list's own switch button comes in by the same callback, so the click on this overlay
        // is reported here and not there.
        OnClickSwitchVideoBtn();
        ReportPlayControlClick(L"返回完整版");
    }

    void ShowList(bool withSwitchButton) {
        HideButtons();
        // The list is made on first use and then kept. IHideHighlight303WndCallback is a private
        // base, so make_unique could not convert to it, and the cast has to be made inside the
        // class.
        if (!m_list) m_list = std::make_unique<CHideHighlight303Wnd>(m_player, static_cast<IHideHighlight303WndCallback&>(*this));
        // The play pauses only if the list really came up, because it is the closing of the list
        // that resumes it.
        if (m_list->ShowAndUpdate(withSwitchButton)) PauseIfPlaying(m_player);
    }
    void HideList() {
        if (m_list) return m_list->ShowWnd(false);
        // With no list made yet there is no window to hide, so the media control is told directly.
        if (ICtrl* const media = m_player.GetMediaCtrl()) media->SetHiddenVideosListShown(FALSE);
    }

    void OnCloseHideHighligh303Wnd() override {
        ShowButtons();
        ResumeIfPaused(m_player);
    }
    void OnClickSwitchVideoBtn() override {
        HideButtons();
        IHideHighlight303Mgr* const manager = GetHideHighlight303Mgr();
        // Without a manager or a launch text nothing opens, yet the buttons are already hidden.
        if (const CString text = manager ? manager->GetFullVideoLaunchText() : CString(); !text.IsEmpty()) OpenZelvan(text);
    }

    // Behind a list over a stopped play there is nothing to go on with, so it offers the full video.
    void OnRestored() {
        if (m_list && m_list->IsWanted())
            ShowList(m_player.GetPlayState() == PLAYSTATE_STOPPED);
        else if (IsVidIn303Mode(m_player.GetProgram().programId))
            ShowButtons();
    }

    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        // Acts on the change to hidden alone, so later view changes of a hidden player do not
        // repeat it.
        if (view.hidden && !before.hidden) HideAll();
    }
    // A new request closes the list at once, while the buttons stay until the video is left.
    void OnPlayRequested(const PlayRequest&) override { HideList(); }
    void OnVideoLeft() override { HideButtons(); }
    void OnUserClose() override { HideAll(); }
    void HideAll() {
        HideButtons();
        HideList();
    }

    OverlayButton m_back{m_player, kBackLayout, PlaceBackToFullBtn, PlayerSubWindow::BackToFullVideoButton,
                         [this] { OnSwitchToFullVideoClick(); }};
    OverlayButton m_all{m_player, kAllLayout, PlaceAllHideVideosBtn, PlayerSubWindow::AllHiddenVideosButton,
                        [this] { ShowList(false); }};
    std::unique_ptr<CHideHighlight303Wnd> m_list;
    HubTopics m_hub;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeHiddenVideos(IPlayerWindow& player) {
    return std::make_unique<HiddenVideos>(player);
}
