// Gifts in a live room: the page that offers them, above it the page with their effects, and their two buttons in the bar.
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Player/PlayerTips.h"
#include "Src/Include/Services/LiveDetail.h"
#include "Src/Orvion/FanSupport/BoostlyWnd.h"
#include "Src/YWWrapper/QJYWControls.h"

namespace {

constexpr CBoostlyWnd::Identity kSupportPage{{.kind = Kind::Popup, .name = L"BoostlyWnd", .size = {1, 1}, .transparent = true},
                                             PlayerSubWindow::FanSupport,
                                             30002,
                                             L"URL_BOOSTLY"};
constexpr CBoostlyWnd::Identity kEffectPage{
    {.kind = Kind::Popup, .name = L"BoostlyEffectWnd", .size = {1, 1}, .transparent = true},
    PlayerSubWindow::FanSupportEffect,
    30003,
    L"URL_BOOSTLY_EFFECT"};

// Layout units.
constexpr SIZE kLeastVideo{600, 400};
constexpr LONG kMostWidth = 700, kLeftGap = 160, kRightGap = 56, kEdgeGap = 16, kGapBetween = 12;
constexpr LONG kMostSupportHeight = 360, kMostEffectHeight = 160;

// At the right of the video and `lift` above its lowest place; lower than `mostHeight` where the video is.
std::optional<RECT> PlaceAtRight(const PlayerView& view, LONG lift, LONG mostHeight, LONG topGap) {
    RECT video = view.video;
    // The limits below are in layout units, so the video is unscaled first and the result scaled
    // back at the end.
    Util::YW::DPI::UnscaleRECT(video);
    if (Width(video) < kLeastVideo.cx || Height(video) < kLeastVideo.cy || IsCoveredByPage(view)) return std::nullopt;
    // An unscaled video of 1280 x 720 at 0,0 with no bar over it and no lift gives right 1224 and
    // bottom 704.
    const LONG right = video.right - kRightGap, bottom = video.bottom - view.barOverVideo - kEdgeGap - lift;
    // For that video the support page gets left 524 and top 344. In a video 600 wide, right is 544
    // and the left gap wins over the full width: the page runs from 160 to 544.
    RECT place{std::max(right - kMostWidth, video.left + kLeftGap), std::max(bottom - mostHeight, video.top + topGap), right,
               bottom};
    // A lift can use up all the height. In a video 400 high without a bar, a lift of 372 leaves
    // bottom at 12, while a top gap of 16 puts top at 16, so there is no place.
    if (Height(place) <= 0) return std::nullopt;
    return Util::YW::DPI::ScaleRECT(place);
}

class FanSupport final : public PlayerFeature {
public:
    using PlayerFeature::PlayerFeature;

private:
    void OnZelvanPlayerGetLiveDetailInfo(const CString& pid) override {
        const auto detail = QueryLiveDetail(pid);
        const bool offered = detail && detail->fanSupport, allowed = business::LoadBoostlyWnd();
        LogInfo(L"发电页开关 = [{}], 线上开关 = [{}]", offered, allowed);
        if (!offered || !allowed || m_player.GetView().highQuality) return;
        // The windows are made for the first live that offers the pages and are used again for
        // later ones. Without WebView2 or Windows 10 they stay empty and the method ends below.
        if (!m_support && business::IsUseWebView2() && base::IsWin10OrLator()) Create();
        if (!m_support) return;
        // Set before the pages load, because IsBlocked refuses their showH5 while this is empty.
        m_programId = m_player.GetProgram().programId;
        m_giftEntrance = detail->pid;
        m_support->OpenUrl(pid);
        m_effect->OpenUrl(pid);
    }

    void Create() {
        m_support.emplace(
            m_player, kSupportPage, [](const PlayerView& view, SIZE) { return PlaceAtRight(view, 0, kMostSupportHeight, 0); },
            GetMethods(m_support,
                       {L"showGiftEntranceButton", [this](HostCall&) { NotifyHub(L"ShowBoostlyBtn", m_giftEntrance); }}));
        m_effect.emplace(
            m_player, kEffectPage,
            [this](const PlayerView& view, SIZE) {
                // While the support page is wanted, this one stands 360 + 12 = 372 units higher,
                // just above the tallest support page. Otherwise it takes the lowest place itself.
                return PlaceAtRight(view, m_support->IsWanted() ? kMostSupportHeight + kGapBetween : 0, kMostEffectHeight,
                                    kEdgeGap);
            },
            GetMethods(m_effect, {L"showGiftEffectSwitchButton", [](CString state, HostCall&) {
                                      // The page counts its states from 1, as SwitchEffects does
                                      // when it reports back, while this topic takes 0 or 1: "2"
                                      // becomes "1" and anything else "0".
                                      NotifyHub(L"ShowBoostlyEffectBtn", state == L"2" ? L"1" : L"0");
                                  }}));

        IPlayerBars* const bars = m_player.Find<IPlayerBars>();
        // Without bars the pages still work, just without their buttons.
        if (!bars) return;
        m_giftButton.Attach(bars->GetBarRoot(BarSide::Bottom), L"Btn_Boostly");
        m_giftButton.WhenClicked([] { NotifyHub(L"onGiftEntranceButtonClick"); });
        m_effectSwitch.Attach(bars->GetBarRoot(BarSide::Bottom), L"Btn_Boostly_Effect_Switch");
        m_effectSwitch.WhenClicked([this] { SwitchEffects(!m_effectSwitch.GetCheck()); });
    }

    // This runs while the arguments of emplace are prepared, when `page` is still empty. The
    // handlers therefore keep a reference to the optional and look into it when the page calls.
    std::vector<HostMethod> GetMethods(std::optional<CBoostlyWnd>& page, HostMethod own) {
        return {{L"showH5", [this, &page](HostCall&) { Show(*page, !IsBlocked()); }},
                {L"hideH5", [this, &page](HostCall&) { Show(*page, false); }},
                std::move(own)};
    }

    bool IsBlocked() const {
        const PlayStatus& status = m_player.GetPlayStatus();
        return m_player.GetView().covers.advertisement || status.held || status.userClosed || m_programId.IsEmpty();
    }

    void Show(CBoostlyWnd& page, bool show) {
        page.SetWanted(show);
        // The place of the effect page depends on whether the support page is wanted, so it is
        // worked out again after either of them changes.
        m_effect->FollowView();
    }

    void SwitchEffects(bool on) {
        m_effectSwitch.SetCheck(on);
        if (IPlayerTips* tips = m_player.Find<IPlayerTips>())
            tips->ShowNotice(NoticePlace::LowerLeft, on ? L"已打开礼物特效" : L"已关闭礼物特效");
        NotifyHub(L"onGiftEffectSwitchStateChange", on ? L"2" : L"1");
    }

    // They come back with a player that was hidden or minimised; after any other absence the pages have to ask again.
    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        // Being hidden does not count as away, so the pages stay wanted and return with the
        // player. If an advertisement, for example, has begun meanwhile, they are dropped on the
        // return.
        const bool isAway = !view.IsVisible() && !view.hidden, returnsBlocked = before.hidden && !view.hidden && IsBlocked();
        if (!m_support || !(isAway || returnsBlocked)) return;
        m_effect->SetWanted(false);
        m_support->SetWanted(false);
    }

    void OnNewPlay(const PlayRequest&) override {
        // The id is set after both windows exist, so a filled one also means that they can be used
        // below without a check. A replay of the same program keeps its pages.
        if (m_programId.IsEmpty() || m_programId == m_player.GetProgram().programId) return;
        // Emptied before the pages close, so that a late showH5 from the old page is refused.
        m_programId.Empty();
        m_effect->ClosePage();
        m_support->ClosePage();
    }

    CString m_programId;  // whose pages are open
    CString m_giftEntrance;
    // Members are destroyed in reverse, so m_effect, whose placement reads m_support, goes first.
    std::optional<CBoostlyWnd> m_support, m_effect;  // both or none
    CQJYWPlainButton m_giftButton, m_effectSwitch;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeFanSupport(IPlayerWindow& player) {
    return std::make_unique<FanSupport>(player);
}
