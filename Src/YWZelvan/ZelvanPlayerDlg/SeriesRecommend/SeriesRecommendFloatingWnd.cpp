// The script page at the lower right of the video in which the client recommends further series.
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/YW/Framework.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Pages/PXComponentBase.h"
#include "Src/Include/Player/BarPopup.h"
#include "Src/Include/Player/OverlayWnd.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Player/PlayerSeriesRecommend.h"
#include "Src/YWWrapper/QJYWElement.h"

namespace {

// clang-format off
constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"SeriesRecommend", .size = {308, 224},
    .background = {.image = L"platformres:SeriesRecommend\\bg.svg"}, .transparent = true, .children = {
        {.name = L"frm_seriesrecommend", .fillParent = true},
    }};
// clang-format on

constexpr SIZE kLeastVideo{771, 421};  // pixels, as is the gap
constexpr LONG kGap = 16;
// Unlike the gap, these heights are scaled for the DPI where they are used.
constexpr LONG kHighQualityBar = 125, kFullScreenBar = 60;

// Both limits are inclusive: 771 x 421 is enough, 770 x 421 is not. PlaceOverBar withholds a place
// by this test and OnViewChanged closes the window by it.
bool IsPlayerAreaLargeEnough(const PlayerView& view) {
    return Width(view.video) >= kLeastVideo.cx && Height(view.video) >= kLeastVideo.cy;
}

// Gives no rectangle when the video is too small or a page covers it. Otherwise the lower right
// corner is fixed first and the size is taken off it: a video ending at 1280, 720 without a bar
// puts a 308 x 224 window at 956, 480 to 1264, 704.
std::optional<RECT> PlaceOverBar(const PlayerView& view, SIZE own) {
    if (!IsPlayerAreaLargeEnough(view) || IsCoveredByPage(view)) return std::nullopt;
    // High quality is asked first, so a full screen view in high quality gets 125, not 60.
    const LONG bar = view.highQuality ? kHighQualityBar : view.IsFullScreen() ? kFullScreenBar : 0;
    const LONG right = view.video.right - kGap, bottom = view.video.bottom - kGap - Util::YW::DPI::ScaleY(bar);
    return RECT{right - own.cx, bottom - own.cy, right, bottom};
}

class CSeriesRecommendFloatingWnd final : public COverlayWnd, private PXComponentBase {
public:
    explicit CSeriesRecommendFloatingWnd(IPlayerWindow& player)
        : COverlayWnd(player, kLayout, PlaceOverBar),
          PXComponentBase({.package = L"series-recommand", .bridgeName = "seriesRecommend"}) {}
    // Destroyed here rather than left to the base class, because an OnDestroy that follows still
    // finds this override and the page; in a base destructor virtual calls no longer reach them.
    ~CSeriesRecommendFloatingWnd() override { DestroyWindow(); }

    // One that is open keeps its data.
    void Open(const CString& data) {
        if (m_pWnd || !EnsureWindow()) return;
        // Has to be set before the page loads, since OnPXPageLoaded sends this member.
        m_data = data;
        LoadPage(FindElement<IYWFrame>(m_pWnd, L"frm_seriesrecommend"));
        LogInfo(L"Show series recommend windows.");
        SetWanted(true);
    }

    void TellFullScreen() { CallJsFunction("setFullScreen", m_player.GetView().IsFullScreen()); }

private:
    void registerJavascriptInterface2(JsBridge& bridge) override {
        bridge.Add({{"onClose", [this] { DestroyWindow(); }}});
    }

    // The data can go out only now that the page is there to take it, followed by the full screen
    // state. On an error the window goes too, because Open turns back as long as m_pWnd is set.
    void OnPXPageLoaded(int errorCode) override {
        if (errorCode != 0) {
            LogInfo(L"Load series recommend failed.");
            return DestroyWindow();  // for the next opening
        }
        LogInfo(L"Load series recommend suceess");
        CallJsFunction("showRecommend", m_data);
        TellFullScreen();
    }

    void OnDestroy() override {
        ClosePage();
        SetWanted(false);
        COverlayWnd::OnDestroy();
    }

    CString m_data;
};

// Decides when the window may open and when it has to go. Requests come in as hub topics; the
// player events below lead to CloseSeriesRecommend, and a new request is needed to open it again.
class SeriesRecommend final : public PlayerFeature, public ISeriesRecommend, private BarCompanion {
public:
    explicit SeriesRecommend(IPlayerWindow& player) : PlayerFeature(player), BarCompanion(player.Require<IBarPopups>()) {
        m_hub.On(L"OpenSeriesRecommend", [this](const CString& data) { ShowSeriesRecommend(data); });
        m_hub.On(L"CloseSeriesRecommend", [this] { CloseSeriesRecommend(); });
    }

    // Does nothing before the first accepted request. Only the window is destroyed; the object
    // stays in m_float for the next Open.
    void CloseSeriesRecommend() override {
        if (m_float) m_float->DestroyWindow();
    }

private:
    // A request that comes while another window is on top, in mini mode or after a stop is
    // dropped, not kept for later.
    void ShowSeriesRecommend(const CString& data) {
        if (business::GetZelvanTopWindow() != m_player.GetHwnd() || m_player.GetView().IsMini()) return;
        if (m_player.GetPlayStatus().phase == PlayPhase::Stopped) return;
        if (!m_float) m_float.emplace(m_player);
        m_float->Open(data);
    }

    // A change of hidden closes the window in either direction. A video that becomes too small
    // closes it only while on screen; other moves just pass the full screen state to the page,
    // even if it is the same as before.
    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        if (!m_float) return;
        const bool hasMoved = view.video != before.video || view.mode != before.mode;
        if (view.IsMini() || view.hidden != before.hidden || (hasMoved && view.onScreen && !IsPlayerAreaLargeEnough(view)))
            CloseSeriesRecommend();
        else if (hasMoved)
            m_float->TellFullScreen();
    }

    void OnCommandCheckChanged(CommandId command, bool plays) override {
        if (command == CommandId::PlayPause && !plays) CloseSeriesRecommend();
    }
    void OnZelvanPlayerStatus(LONG status) override {
        if (status == PLAYSTATE_STOPPED) CloseSeriesRecommend();
    }
    void OnVideoLeft() override { CloseSeriesRecommend(); }
    void OnUserClose() override { CloseSeriesRecommend(); }
    void OnBarPopupOpened() override { CloseSeriesRecommend(); }

    std::optional<CSeriesRecommendFloatingWnd> m_float;
    // Declared last and so destroyed before m_float, which its handlers reach through this.
    HubTopics m_hub;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeSeriesRecommend(IPlayerWindow& player) {
    return std::make_unique<SeriesRecommend>(player);
}
