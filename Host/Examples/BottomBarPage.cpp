// The built-in page of the bottom bar.
#include "Client/YW/Framework.h"
#include "Host/Examples/DanmuBarPage.h"
#include "Host/Examples/PageColors.h"
#include "Windows/Desktop.h"

#include <cmath>

using namespace Util::YW;

namespace {

// kSide insets the track by half a thumb at both ends. A thumb whose left margin is the way along
// the track then has its centre over that point, and it still fits into the slider at 0 and at 100
// per cent.
constexpr LONG kThin = 3, kThick = 5, kThumb = 12, kDot = 7, kSide = kThumb / 2, kLeastForTime = 400;
constexpr UINT kBubbleStaysMs = 300;
constexpr int kPlaying = 1, kLive = 2;
constexpr const wchar_t* kSlider = L"NewPlayerProgressSliderBar";

// clang-format off
#define PLAYING(file) L"platformres:ctrl_btn2\\" file

constexpr ElementLayout PictureButton(const wchar_t* name, const FaceImages& images, const wchar_t* tooltip,
                                      const FaceImages& checkedImages = {}, const wchar_t* checkedTooltip = nullptr) {
    return {.kind = Kind::Button, .name = name, .anchor = Anchor::LeftCenter, .margin = {6, 0, 6, 0}, .autoWidth = true, .autoHeight = true,
            .images = images, .checkedImages = checkedImages, .tooltip = tooltip, .checkedTooltip = checkedTooltip, .cursor = L"hand"};
}
// These buttons start hidden; Refresh shows them once the player's answers allow it.
constexpr ElementLayout TextButton(const wchar_t* name, const wchar_t* text) {
    return {.kind = Kind::Button, .name = name, .anchor = Anchor::LeftCenter, .margin = {2, 0, 2, 0},
            .padding = {8, 5, 8, 5}, .autoWidth = true, .autoHeight = true,
            .text = text, .textColors = {kText, kAccent, kAccent}, .font = {10}, .cursor = L"hand", .hidden = true};
}
constexpr ElementLayout Line(const wchar_t* name, DWORD color) {
    return {.name = name, .anchor = Anchor::TopLeftToBottom, .background = {.color = color, .corners = {1, 1}}, .hidden = true};
}

constexpr ElementLayout kDotLayout{.anchor = Anchor::LeftCenter, .size = {kDot, kDot}, .background = {.color = 0xFFFFFFFF, .corners = {kDot / 2, kDot / 2}}};

// Track, dots and thumb let the mouse through, because the presses and moves are handled on the
// slider that contains them.
constexpr ElementLayout kLayout{
    .name = L"BottomBarPage", .anchor = Anchor::BottomLeftToRight, .size = {0, 92}, .background = {.color = 0x01000000, .gradientTo = 0xE6000000}, .children = {
        {.kind = Kind::Control, .name = kSlider, .anchor = Anchor::BottomLeftToRight, .size = {0, 17}, .margin = {12, 0, 12, 47}, .children = {
            {.name = L"Track", .anchor = Anchor::LeftCenterToRight, .size = {0, kThin}, .margin = {kSide, 0, kSide, 0},
             .background = {.color = 0x4DFFFFFF, .corners = {1, 1}}, .mouseTransparent = true,
             .children = {Line(L"Buffered", 0x59FFFFFF), Line(L"Played", kAccent)}},
            {.name = L"Dots", .fillParent = true, .mouseTransparent = true},
            {.name = L"Thumb", .anchor = Anchor::LeftCenter, .size = {kThumb, kThumb}, .background = {.color = 0xFFFFFFFF, .corners = {kSide, kSide}},
             .hidden = true, .mouseTransparent = true},
        }},
        {.kind = Kind::DockPanel, .anchor = Anchor::BottomLeftToRight, .size = {0, 40}, .margin = {8, 0, 10, 7}, .children = {
            {.kind = Kind::StackPanel, .name = L"LeftPanel", .dock = Dock::Left, .autoWidth = true, .orientation = Orientation::Horizontal, .children = {
                PictureButton(L"Btn_Play", {PLAYING(L"btn_play_normal.svg"), PLAYING(L"btn_play_hover.svg"), PLAYING(L"btn_play_down.svg")}, L"播放",
                              {PLAYING(L"btn_pause_normal.svg"), PLAYING(L"btn_pause_hover.svg"), PLAYING(L"btn_pause_down.svg")}, L"暂停"),
                PictureButton(L"Btn_Next", {PLAYING(L"btn_next_normal.svg"), PLAYING(L"btn_next_hover.svg"), PLAYING(L"btn_next_down.svg")}, L"下一个"),
                {.kind = Kind::Static, .name = L"static_time", .anchor = Anchor::LeftCenter, .margin = {6, 0, 8, 0}, .autoWidth = true, .autoHeight = true,
                 .textColor = 0xFFFFFFFF, .font = {9, L"Tahoma"}},
                {.kind = Kind::Button, .name = L"Btn_BulletCurtain", .anchor = Anchor::LeftCenter,
                 .margin = {8, 0, 8, 0}, .autoWidth = true, .autoHeight = true,
                 .style = L"BulletCurtain", .text = L"弹", .checkedText = L"弹", .tooltip = L"开启弹幕", .checkedTooltip = L"关闭弹幕", .cursor = L"hand",
                 .toggle = true, .hidden = true},
            }},
            {.kind = Kind::StackPanel, .name = L"RightPanel", .dock = Dock::Right, .autoWidth = true, .orientation = Orientation::Horizontal, .children = {
                TextButton(L"btnMultiCamera", L"多视角"),
                TextButton(L"Btn_Video_Format", L"画质"),
                TextButton(L"Btn_Speed", L"倍速"),
                TextButton(L"btnVideoBrief", L"选集"),
                PictureButton(L"Btn_PlayConfig", {BAR_PICTURE(L"play_config_normal.svg"), BAR_PICTURE(L"play_config_select_hover.svg"),
                                                  BAR_PICTURE(L"play_config_select_hover.svg")}, nullptr),
                PictureButton(L"btnVolume", {BAR_PICTURE(L"btn_volume2_normal.svg"), BAR_PICTURE(L"btn_volume2_hover.svg"),
                                             BAR_PICTURE(L"btn_volume2_click.svg")}, nullptr,
                              {BAR_PICTURE(L"btn_mute2_normal.svg"), BAR_PICTURE(L"btn_mute2_hover.svg"), BAR_PICTURE(L"btn_mute2_click.svg")}),
                PictureButton(L"btnFullScreen", {BAR_PICTURE(L"fullscreen_normal_big.svg"), BAR_PICTURE(L"fullscreen_hover_big.svg"),
                                                 BAR_PICTURE(L"fullscreen_down_big.svg")}, L"全屏",
                              {BAR_PICTURE(L"fullscreen_selected_normal_big.svg"), BAR_PICTURE(L"fullscreen_selected_hover_big.svg"),
                               BAR_PICTURE(L"fullscreen_selected_down_big.svg")}, L"取消全屏"),
            }},
            {.name = L"DanmuArea", .dock = Dock::Fill, .fillParent = true},
        }},
    }};
#undef PLAYING

// Each is the name of a native that IsInUse asks; one yes is enough to keep the bar.
constexpr const char* kPopupQuestions[] = {
    "isMoreWndVisible", "isSettingWndVisible", "isFormatWndVisible", "isVolumeWndVisible", "isVideoBriefWndVisible", "isOnlySeeHimWndVisible",
    "isMultiCameraWndVisible", "isDanmuSettingWindowVisible", "isDanmuEmojiWindowVisible", "isDanmuEffectWindowVisible", "isSpeedWindowVisible",
    "is1408Visible"};
// clang-format on

std::wstring FormatTime(double seconds) {
    // The added thousandth makes up for rounding in the per cent: 59.9999 reads 00:01:00, not
    // 00:00:59. The clamp shows negative times as zero and keeps the cast within the range of int.
    const int whole = static_cast<int>(std::clamp(seconds + 0.001, 0.0, 1e9));
    return FormatText(L"%.2d:%.2d:%.2d", whole / 3600, whole / 60 % 60, whole % 60);
}

// Shows the player's state on the bottom bar and passes presses and seeks back to it. The player
// pushes positions, duration and highlights through the functions defined in FollowPlayer, while
// Refresh pulls the rest by asking natives. Positions are kept as per cent of the track and the
// duration in seconds; ShowSlider turns both into widths, margins and text. During a drag the
// pointer owns the position, and the player's own updates are ignored until EndDrag.
class BottomBarPage final : public DanmuBarPage {
public:
    BottomBarPage() : DanmuBarPage(kLayout) {}

private:
    struct TimePoint {
        double second;
        CString text, image;
    };

    // The elements are found before the handlers are set, since ShowPosition and the slider's
    // handlers use the track, the thumb and the time without checking them.
    void OnOpen() override {
        DanmuBarPage::OnOpen();
        m_time = Find<IYWStatic>(L"static_time");
        m_track = Find(L"Track");
        m_played = Find(L"Played");
        m_thumb = Find(L"Thumb");
        FollowPlayer();
        ListenToButtons();
        ListenToSlider();
        ListenToBubble();
    }

    void OnNativeReady() override {
        // The duration has to be known before Refresh, which derives from it whether the video can
        // be sought and whether the speed button shows.
        m_duration = Native("getProgressDuration").Number();
        BarPage::OnNativeReady();
        Refresh();
        Notify(kAskTitleBar);
        Notify("PlayerProgressReady");
    }

    bool IsInUse() override {
        // The drag is tested first because it costs no call to the player; the popups are asked
        // last, one by one until one says yes.
        return m_drags || DanmuBarPage::IsInUse() ||
               std::ranges::any_of(kPopupQuestions, [this](const char* name) { return Ask(name); });
    }

    void FollowPlayer() {
        Define("updateButtons", [this] { Refresh(); });
        Define("updatePosition", [this](const ScriptValue& arguments) {
            // Otherwise the thumb would jump between the pointer and the place still being played.
            if (!m_drags) ShowPosition(arguments[0].Number());
        });
        Define("updatePlayablePosition", [this](const ScriptValue& arguments) {
            m_buffered = arguments[0].Number();
            ShowLine(Find(L"Buffered"), m_buffered);
        });
        Define("updateDuration", [this](const ScriptValue& arguments) {
            m_duration = arguments[0].Number();
            Refresh();
        });
        Define("updateTimePoints", [this](const ScriptValue& arguments) {
            // The list is replaced as a whole, so a pointer from PointUnderPointer must not be
            // kept beyond the handler that asked for it.
            m_points.clear();
            for (const ScriptValue& point : arguments.Items())
                m_points.push_back({point["time"].Number(), point["text"].Text(), point["image"].Text()});
            ShowSlider();
        });
        for (const char* end : {"playVideo", "playerClose"}) {
            Define(end, [this] {
                // The next video starts from an empty track. The duration stays until
                // updateDuration brings a new one.
                m_position = m_buffered = 0;
                m_points.clear();
                ShowSlider();
            });
        }
        // Without a laid out slider the player gets an empty value instead of a top that means
        // nothing.
        Define("getProgressTop",
               [this] { return Width(RectOf(kSlider)) > 0 ? ScriptValue(RectOf(kSlider).top) : ScriptValue(); });
        Observe(kTitleBarState, [this](const CString& state) {
            // The state is a text in which a word stands for a setting that is on; a missing word
            // means off, so both buttons are set on every notice.
            SetChecked(L"btnVolume", state.Find(L"mute") >= 0);
            const bool fullScreen = state.Find(L"fullScreen") >= 0;
            SetChecked(L"btnFullScreen", fullScreen);
            SetFullScreen(fullScreen);
        });
        // The player takes these over after the page has heard them.
        for (const char* topic : {"SetMultiCameraBtnEnable", "SetMultiCameraBtnHidden"})
            Observe(topic, [this](const CString&) { After(0, [this] { Refresh(); }); });
    }

    void Refresh() override {
        const bool small = m_mode <= TINY;
        m_isLive = Native("getPlayType").Int() == kLive;
        // Seeking needs the player's consent, a recording and a known duration. This and m_isLive
        // are set first because the lines below and ShowSlider depend on them.
        m_seeks = Ask("getSliderProgressEnabled") && !m_isLive && m_duration > 0;
        SetEnabled(L"Btn_Play", Ask("getPlayEnabled"));
        SetChecked(L"Btn_Play", Native("getPlayingStatus").Int() == kPlaying);
        SetHidden(L"static_time", GetWidth() < kLeastForTime);
        SetHidden(L"Btn_Next", m_isLive);
        SetEnabled(L"Btn_Next", Ask("getNextEnabled"));

        // The comments count as on only if the switch itself is enabled; a disabled switch shows
        // as off whatever its status says.
        const bool hasDanmu = Ask("getDanmuSwitchEnabled") && Ask("getDanmuSwitchStatus");
        SetHidden(L"Btn_BulletCurtain", Ask("getDanmuSwitchHidden"));
        SetEnabled(L"Btn_BulletCurtain", Ask("getDanmuSwitchEnabled"));
        SetChecked(L"Btn_BulletCurtain", hasDanmu);
        SetTextColor(L"Btn_BulletCurtain", hasDanmu ? kAccent : kText);

        SetHidden(L"btnMultiCamera", small || !IsOnAir() || Ask("getMultiCameraHidden"));
        SetEnabled(L"btnMultiCamera", Ask("getMultiCameraEnable"));
        SetHidden(L"Btn_Video_Format", small || Ask("getFormatSelectHidden"));
        SetEnabled(L"Btn_Video_Format", Ask("getFormatSelectEnabled"));
        // An empty answer leaves the last text in place, which at first is the one from the
        // layout.
        if (const CString format = Native("getFormatText").Text(); !format.IsEmpty()) SetText(L"Btn_Video_Format", format);
        SetHidden(L"Btn_Speed", small || Ask("getSpeedSelectHidden") || m_duration <= 0);
        SetHidden(L"btnVideoBrief", small || Ask("getVideoSelectHidden"));
        SetEnabled(L"btnVideoBrief", Ask("getVideoSelectEnabled"));
        SetHidden(L"Btn_PlayConfig", small);

        SetHidden(L"Thumb", !m_seeks);
        if (const auto slider = Find(kSlider)) slider->SetCursor(m_seeks ? L"hand" : L"arrow");
        if (!m_seeks) Native("hideProgressTips");  // such as between two videos
        ShowSlider();
        DanmuBarPage::Refresh();
    }

    // At 25 per cent of 200 seconds this gives 50.
    double GetSecond() const override { return m_duration * m_position / 100; }

    void ListenToButtons() {
        for (const auto& [button, native] :
             {std::pair{L"Btn_Play", "clickPlay"}, {L"Btn_Next", "clickNext"}, {L"Btn_BulletCurtain", "clickDanmuSwitch"}})
            OnPress(button, [this, native = native] { Native(native); });
        // Refresh here asks nothing about sound or full screen, so these two buttons change their
        // look when the title bar's state arrives.
        OnPress(L"btnVolume", [this] { Notify(kAskTitleBar, "clickMute"); });
        OnPress(L"btnFullScreen", [this] { Notify(kAskTitleBar, "clickFullscreen"); });
        OpenOnHover(L"btnVolume", "MouseOverBtnMute", "UpdateVolumeWindow", "HideVolumeWindow");
        OpenOnHover(L"Btn_PlayConfig", "MouseOverBtnSetting", "UpdateSettingWindow", "HideSettingWindow");

        // The player watches the pointer for these.
        OnEvent(L"Btn_Video_Format", YWE_MOUSEENTER, [this] { OpenAt(L"Btn_Video_Format", "MouseOverBtnFormat"); });
        OnEvent(L"Btn_Video_Format", YWE_MOUSELEAVE, [this] { Notify("MouseOutBtnFormat"); });
        OnEvent(L"btnVideoBrief", YWE_MOUSEENTER, [this] {
            if (!AreEpisodesShown()) OpenAt(L"btnVideoBrief", "MouseOverBtnSeriesSelect");
        });
        OnEvent(L"btnVideoBrief", YWE_MOUSELEAVE, [this] { Notify("MouseOutBtnSeriesSelect"); });
        for (const bool enters : {true, false}) {
            OnEvent(L"btnMultiCamera", enters ? YWE_MOUSEENTER : YWE_MOUSELEAVE, [this, enters] {
                const RECT button = RectOf(L"btnMultiCamera");
                // Entering and leaving go through the same native; the first argument tells them
                // apart.
                Native("showMultiCameraPanel", enters, button.left, button.top, Width(button), Height(button));
            });
        }
    }

    // The seek slider. Places on it are per cent.

    void ListenToSlider() {
        OnMessage(L"Track", YWM_SIZECHANGED, [this](const tagBaseArg& size) {
            // Hovering changes only the height of the track, and that must not rebuild the slider.
            // A new width does, but after this message has been handled.
            if (size.arg[0] != m_length) After(0, [this] { ShowSlider(); });
        });
        // The track grows only where it can be dragged, so its thickness tells the user whether
        // seeking works.
        OnMessage(kSlider, YWM_MOUSEENTER, [this](const tagBaseArg&) { m_track->SetSize(0, m_seeks ? kThick : kThin); });
        OnMessage(kSlider, YWM_MOUSELEAVE, [this](const tagBaseArg&) {
            m_track->SetSize(0, kThin);
            Native("hideProgressTips");
            HideBubbleSoon();
        });
        OnMessage(kSlider, YWM_LBUTTONDOWN, [this](const tagBaseArg&) {
            if (!m_seeks) return;
            // The highlight must be looked up before m_drags is set, because PointUnderPointer
            // finds nothing during a drag.
            const TimePoint* const point = PointUnderPointer();
            m_drags = true;
            Native("dragProgress");
            // A press on a dot snaps to the exact time of the highlight: one at 50 of 200 seconds
            // gives 25 per cent, even if the pointer is some pixels off.
            DragTo(point ? PlaceOf(*point) : PlaceOfPointer());
        });
        OnMessage(kSlider, YWM_MOUSEMOVE, [this](const tagBaseArg&) {
            // GetKeyState is negative while the button is down. If it was released where the
            // slider did not hear of it, the drag ends at the next move, before the pointer can
            // shift the position again.
            if (GetKeyState(VK_LBUTTON) >= 0) EndDrag();
            if (m_drags) DragTo(PlaceOfPointer());
            if (m_seeks) ShowTips();
        });
        OnMessage(kSlider, YWM_LBUTTONUP, [this](const tagBaseArg&) { EndDrag(); });
    }

    // The bar shows the new place itself, since updatePosition is ignored during a drag. The
    // player gets the same per cent.
    void DragTo(double place) {
        ShowPosition(place);
        Native("draggingProgress", place);
    }

    void EndDrag() {
        // The exchange makes the end happen once for each drag, whether the release or a later
        // move comes first; a release without a drag does nothing.
        if (!std::exchange(m_drags, false)) return;
        Native("dragProgressEnd");
        // Restarts the hide waits of both bars, so they do not vanish right after the drag.
        KeepBarsShown();
    }

    // Without a duration every point lies at 0, which avoids a division by zero.
    double PlaceOf(const TimePoint& point) const { return m_duration > 0 ? point.second * 100 / m_duration : 0; }
    double PlaceOfPointer() const {
        const RECT track = RectOf(L"Track");
        // With the track's left edge at 100 and a width of 400, a pointer at 300 gives 50 per
        // cent. A pointer beyond either end counts as that end, and a track without width is taken
        // as one pixel wide.
        return std::clamp((GetPointer().x - track.left) * 100.0 / std::max(1, Width(track)), 0.0, 100.0);
    }
    // The result is in layout units, like m_length: 25 per cent of a track of 400 is 100. Screen
    // pixels from RectOf have to be unscaled before the two are added, as ShowTips does.
    LONG WayTo(double place) const { return static_cast<LONG>(std::lround(m_length * std::clamp(place, 0.0, 100.0) / 100)); }

    void ShowLine(IYWElement* line, double place) {
        if (!line) return;
        line->SetSize(WayTo(place), 0);
        line->SetHidden(WayTo(place) == 0);
    }

    // A live may not have begun, or be over.
    bool IsOnAir() { return m_isLive && Ask("getPlayEnabled"); }

    void ShowPosition(double place) {
        m_position = place;
        // A live on air fills the whole line and one that is not on air leaves it empty; only a
        // recording shows its place.
        ShowLine(m_played, IsOnAir() ? 100 : m_isLive ? 0 : place);
        m_thumb->SetMargin(WayTo(place), 0, 0, 0);
        // At 25 per cent of 200 seconds this reads 00:00:50/00:03:20. The second half is prepared
        // in ShowSlider, which must therefore run after each change of the duration.
        const std::wstring time = m_duration > 0 ? FormatTime(m_duration * place / 100) + m_durationText : L"";
        m_time->SetText(IsOnAir() ? L"直播中" : m_isLive ? L"" : time.c_str());
    }

    void ShowSlider() {
        // The length comes first because every width and margin below is computed from it; if the
        // size cannot be read, the last one stays.
        if (SIZE size; m_track->GetSize(&size) == S_OK) m_length = size.cx;
        m_durationText = L'/' + FormatTime(m_duration);
        ShowPosition(m_position);
        ShowLine(Find(L"Buffered"), m_buffered);
        // The dots are built anew each time, as their margins depend on the length and the
        // duration.
        RemoveChildren(L"Dots");
        for (const TimePoint& point : m_points) {
            ElementLayout dot = kDotLayout;
            // The dots lie in the full slider, not in the track, hence the added kSide. For a way
            // of 100 the margin is 6 + 100 - 3 = 103, which centres the dot on the point.
            dot.margin.left = kSide + WayTo(PlaceOf(point)) - kDot / 2;
            Add(L"Dots", dot, L"TimePoint");
        }
    }

    // Highlights.

    const TimePoint* PointUnderPointer() const {
        const RECT slider = RectOf(kSlider);
        if (m_drags || !PtInRect(&slider, GetPointer())) return nullptr;
        const auto found = std::ranges::find_if(m_points, [this](const TimePoint& point) {
            // A dot catches the pointer within 4 layout units to either side, slightly more than
            // its own half width. Where dots overlap, the first in the list wins.
            return std::abs(WayTo(PlaceOf(point)) - WayTo(PlaceOfPointer())) <= kDot / 2 + 1;
        });
        return found == m_points.end() ? nullptr : &*found;
    }

    void ShowTips() {
        const RECT slider = RectOf(kSlider);
        if (const TimePoint* point = PointUnderPointer()) {
            // Voids a hide that is still waiting from an earlier visit, or the bubble would vanish
            // under the pointer.
            ++m_bubbleTurn;
            // The bubble takes milliseconds, so 50 seconds go out as 50000. The slider's edges are
            // screen pixels, while the last two values, the middle of the dot, are in layout
            // units.
            Native("show1408", point->second * 1000, point->text, point->image, slider.left, slider.top, slider.right,
                   slider.bottom, DPI::UnscaleX(slider.left) + kSide + WayTo(PlaceOf(*point)),
                   DPI::UnscaleY(slider.top + Height(slider) / 2));
            // The player may decline to show the bubble. Only if it is really there does the plain
            // time tip give way; otherwise the code goes on to show that tip.
            if (Ask("is1408Visible")) return void(Native("hideProgressTips"));
        }
        Native("hide1408");
        const double second = m_duration * PlaceOfPointer() / 100;
        Native("showProgressTips", second, FormatTime(second).c_str(), slider.left, slider.top, slider.right, slider.bottom,
               GetPointer().x, GetPointer().y);
    }

    void ListenToBubble() {
        // Moving from the dot onto the bubble raises the turn, which voids the hide started on
        // leaving the slider.
        Define("mouseOver1408", [this] { ++m_bubbleTurn; });
        Define("mouseOut1408", [this] { HideBubbleSoon(); });
        Define("click1408", [this](const ScriptValue& arguments) {
            Native("dragProgress");
            // The bubble reports milliseconds: 50000 becomes second 50, or 25 per cent of 200
            // seconds. The calls to the player come in the same order as in a real drag, but
            // m_drags stays false.
            DragTo(PlaceOf({arguments[0].Number() / 1000, {}, {}}));
            Native("dragProgressEnd");
            Native("hide1408");
        });
    }

    void HideBubbleSoon() {
        // The delay gives the pointer time to get from the dot to the bubble. A newer turn, or a
        // pointer back on a dot, keeps the bubble open.
        After(kBubbleStaysMs, [this, turn = ++m_bubbleTurn] {
            if (turn == m_bubbleTurn && !PointUnderPointer()) Native("hide1408");
        });
    }

    CComPtr<IYWStatic> m_time;
    CComPtr<IYWElement> m_track, m_played, m_thumb;
    LONG m_length = 0;  // of the track
    // The duration is in seconds; the position and the buffered part are per cent.
    double m_duration = 0, m_position = 0, m_buffered = 0;
    std::wstring m_durationText;
    bool m_isLive = false, m_seeks = false, m_drags = false;
    std::vector<TimePoint> m_points;
    // Raised to void the hides of the bubble that are still waiting.
    int m_bubbleTurn = 0;
};

// Runs during static initialisation and registers the page as type 2 for the packages of both
// players.
const bool registered = Standin::RegisterBarPage<BottomBarPage>(2);

}  // namespace
