// Feedback and complaints, behind the more button of the framework's bar and of the page bar.
#include "Client/Corva/Corva.h"
#include "Client/Mercato/CurrentVideo.h"
#include "Client/YW/Colors.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Controls/Images/PictureCacheWindow.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/PlayStat/ElementReports.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/Configuration.h"
#include "Src/Include/Services/UrlText.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWWindow.h"

#include <algorithm>

namespace {

// The layouts repeat these numbers: the second entry stands at y 42 and the popup is 84 high,
// which is two entries. A new entry height has to be changed there as well, or PreparePopup cuts
// the window at the wrong place.
constexpr LONG kWidth = 100, kEntryHeight = 42;

// clang-format off
#define ICONS(name) {L"@reelboxpluginres:ReelboxPanel\\newFeeds\\" name L"_normal.svg", L"@reelboxpluginres:ReelboxPanel\\newFeeds\\" name L"_hover.svg", \
                     L"@reelboxpluginres:ReelboxPanel\\newFeeds\\" name L"_click.svg"}

constexpr ElementLayout Entry(const wchar_t* name, const wchar_t* text, POINT position, const FaceImages& icons) {
    return {.kind = Kind::Button, .name = name, .position = position, .size = {kWidth, 36}, .text = text,
            .textColors = {0xFFFFFFFF, kAccent, 0x99FF5C38}, .icons = icons, .cursor = L"hand"};
}

constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"MoreWnd", .size = {kWidth, 84}, .background = {.color = 0xFF292929}, .transparent = true, .children = {
        Entry(L"feedback", L"反馈", {-15, 4}, ICONS(L"feedback")),
        Entry(L"report", L"侵权/投诉", {0, 42}, ICONS(L"report")),
    }};

constexpr ElementLayout kPageBarLayout{
    .kind = Kind::Popup, .name = L"MoreWndHighQuality", .size = {kWidth, 84}, .background = {.color = 0xFF292929}, .transparent = true, .children = {
        Entry(L"feedback", L"反馈", {-15, 4}, ICONS(L"fix_high_quality")),
        Entry(L"report", L"侵权/投诉", {0, 42}, ICONS(L"report_high_quality")),
    }};

constexpr BarPopupRow kRow{.command = CommandId::More, .side = BarSide::Top, .button = L"Btn_More", .watchMs = 100, .state = nullptr};
// Both rows answer the same command. This one has no button name of its own and is driven by the
// topics, while kRow names the button that MorePopups attaches to.
constexpr BarPopupRow kPageBarRow{
    .command = CommandId::More, .side = BarSide::Top, .ofBothBars = true, .state = L"MoreWndHighQuality",
    .topics = {.open = L"MouseOverBtnMore", .close = L"MouseOutBtnMore", .answer = L"UpdateMoreWindow"}};
// clang-format on

class MoreWnd final : private BarPopup {
public:
    // BarPopup is a base and is initialised before the members, so the row is chosen from the
    // parameters and not from m_player or m_ofPageBar. The layout is chosen later, in Create.
    MoreWnd(IPlayerWindow& player, bool ofPageBar)
        : BarPopup(player.Require<IBarPopups>(), ofPageBar ? kPageBarRow : kRow), m_player(player), m_ofPageBar(ofPageBar) {}

private:
    CQJYWWindow* PreparePopup(const BarPopupAnchor&) override {
        // The window is made at the first opening and kept; later openings only renew what depends
        // on the video. If it can't be made, there is no popup.
        if (!m_window.GetHwnd() && !Create()) return nullptr;
        // Read again at each opening, because the window outlives a change of video. The click
        // handlers capture this and build their links from these members at the time of the click.
        m_vid = EncodeId(business::ZV_GetIDFromIAllVideoInfo(L"vid"));
        m_pid = EncodeId(business::ZV_GetIDFromIAllVideoInfo(L"pid"));
        // The report link is built on the vid, so without one the entry goes away, as it does when
        // UseOldReport is on. It is the lower entry, so lowering the height from 84 to 42 removes
        // its space and feedback can stay where it is.
        const bool withReport = !IsOnInEitherStore(L"Common", L"UseOldReport") && !m_vid.IsEmpty();
        m_report.SetHidden(!withReport);
        m_window.SetSize(kWidth, withReport ? 2 * kEntryHeight : kEntryHeight);
        SetElementReportParams(m_report.Get(), L"report", L"", ReportPolicy::Exposure);
        SetElementReportParams(m_feedback.Get(), L"feedback", L"", ReportPolicy::Exposure);
        return &m_window;
    }

    bool Create() {
        if (!m_window.CreateFromLayout(m_player.GetHwnd(), m_ofPageBar ? kPageBarLayout : kLayout)) return false;
        if (m_ofPageBar) m_caches.Add(m_window.GetHwnd());
        m_feedback.Attach(m_window.GetWnd(), L"feedback");
        m_feedback.WhenClicked(
            [this] { Choose(L"点击反馈", L"zelvan://repaircomplain/parent=player&vid=" + m_vid + L"&pid=" + m_pid); });
        m_report.Attach(m_window.GetWnd(), L"report");
        m_report.WhenClicked([this] {
            // This address becomes the value of redirect in another address, so it has to be
            // encoded. Otherwise its own & would end that value, and id would be read as a
            // parameter of the login link.
            const CString reportPage = L"zelvan://report/reportType=1&id=" + m_vid;
            Choose(L"点击举报", L"zelvan://sso/login=1&parent=player&redirect=" + base::UrlEncode(reportPage));
        });
        return true;
    }

    // The page bar closes its popup itself.
    void Choose(const wchar_t* entry, const CString& url) {
        ReportClickExposure(L"Player", L"player_normalmode", L"top_ctrl", entry, kClickEvent, L"");
        if (!m_ofPageBar) ClosePopup();
        OpenZelvan(url);
    }

    RECT PlacePopup(const RECT& centred, const RECT&) override {
        if (!m_ofPageBar) return centred;
        const RECT& video = m_player.GetView().video;
        // Keeps the popup within the video without changing its width. In a video from 0 to 800, a
        // popup 100 wide that would start at 750 starts at 700. The min comes last, so in a video
        // narrower than the popup the right edges meet and the left side sticks out.
        const LONG left = std::min(std::max(centred.left, video.left), video.right - Width(centred));
        return {left, centred.top, left + Width(centred), centred.bottom};
    }

    IPlayerWindow& m_player;
    const bool m_ofPageBar;
    CQJYWWindow m_window;
    PictureCacheWindow m_caches;
    CQJYWPlainButton m_feedback, m_report;
    CString m_vid, m_pid;
};

class MorePopups final : public PlayerFeature {
public:
    // The members are built before this body runs, so both popups exist by the time a click can
    // ask for the command. They take m_player from the base, which is set earlier still.
    explicit MorePopups(IPlayerWindow& player) : PlayerFeature(player) {
        m_button.Attach(player.Require<IPlayerBars>().GetBarRoot(BarSide::Top), kRow.button);
        m_button.WhenClicked([this] { m_player.Require<IBarPopups>().Open(CommandId::More); });
    }

private:
    MoreWnd m_ofBar{m_player, false}, m_ofPageBar{m_player, true};
    CQJYWPlainButton m_button;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeMorePopups(IPlayerWindow& player) {
    return std::make_unique<MorePopups>(player);
}
