/*
 * Fills and drives the card that names a short video's creator and lets the user follow.
 * SetUserInfo clears the former creator, asks whether the new one is followed and loads the head;
 * when the picture arrives, the card shows if it is still asked for. Clicks on the follow buttons
 * only send a request, and the buttons and the count change when the result comes back as an
 * event. Answers are matched by vcuid, since they may belong to another creator.
 */
#include "Src/Orvion/ZelvanPlayerDlg/Overlays/ShortVideoUserInfoWnd.h"

#include "Client/Corva/Corva.h"
#include "Client/Keyway/Login.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Services/CurrentUser.h"
#include "Src/Include/Services/UrlText.h"

using namespace Util::YW;

namespace {

// clang-format off
constexpr FontLayout kBold{.points = 10.5, .weight = 500};
constexpr const wchar_t* kClose = L"platformres:Common\\short_video_user_info_wnd_close.png";

// The nick has no margin here because SetFollow sets it. The two follow frames share one place, so
// at most one of them may be visible.
constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"ShortVideoUserInfoWnd", .size = {332, 62}, .transparent = true, .children = {
        {.name = L"frmShortVideoInfo", .fillParent = true, .background = {L"platformres:Common\\short_video_user_info_wnd_bkg.svg"}, .children = {
            {.name = L"frmUserHead", .anchor = Anchor::LeftCenter, .size = {38, 38}, .margin = {12, 0, 0, 0}, .cursor = L"hand", .children = {
                {.kind = Kind::Custom, .classId = IZVImageStatic::ClassId, .name = L"imgUserHead", .fillParent = true, .mouseTransparent = true},
            }},
            {.kind = Kind::Static, .name = L"txtUserNick", .anchor = Anchor::TopLeft, .size = {140, 20}, .textColor = 0xFFFFFFFF, .font = kBold,
             .endEllipsis = true, .cursor = L"hand"},
            {.kind = Kind::Static, .name = L"txtSubscription", .anchor = Anchor::TopLeft, .size = {140, 17}, .margin = {58, 33, 0, 0},
             .textColor = 0xB2FFFFFF, .font = {9}},
            {.name = L"frmSubscribe", .anchor = Anchor::RightCenter, .size = {70, 28}, .margin = {0, 0, 44, 0},
             .background = {L"platformres:Common\\short_video_user_info_wnd_subscribe.svg"}, .cursor = L"hand", .children = {
                {.kind = Kind::ImageStatic, .anchor = Anchor::LeftCenter, .size = {16, 16}, .margin = {11, 0, 0, 0},
                 .text = L"platformres:Common\\short_video_user_info_wnd_follow.png", .mouseTransparent = true},
                {.kind = Kind::Static, .anchor = Anchor::LeftCenter, .size = {28, 20}, .margin = {29, 0, 0, 0}, .text = L"关注",
                 .textColor = 0xFFFFFFFF, .font = kBold, .mouseTransparent = true},
            }},
            {.name = L"frmUnsubscribe", .anchor = Anchor::RightCenter, .size = {70, 28}, .margin = {0, 0, 44, 0},
             .background = {L"platformres:Common\\short_video_user_info_wnd_unsubscribe.svg"}, .cursor = L"hand", .children = {
                {.kind = Kind::Static, .anchor = Anchor::Center, .size = {42, 20}, .text = L"已关注", .textColor = 0xFFFFFFFF, .font = kBold,
                 .mouseTransparent = true},
            }},
            {.kind = Kind::Button, .name = L"btnClose", .anchor = Anchor::RightCenter, .size = {24, 25}, .margin = {0, 0, 10, 0},
             .images = {kClose, kClose, kClose}},
        }},
    }};
// clang-format on

std::optional<RECT> PlaceCreatorCard(const PlayerView& view, SIZE own) {
    const bool isUnderPanel = view.IsFullScreen() && view.panelPopupWidth > 0;
    // The card gives way to a full-screen panel and to advertisements, and needs a video at least
    // 600 units wide before scaling.
    if (isUnderPanel || view.covers.advertisement || Width(view.video) < DPI::ScaleX(600)) return std::nullopt;
    // Room for the controls at the bottom. The high-quality window is tested first and wins also
    // in mini mode and full screen: its card ends 120 + 20 = 140 units above the video's edge,
    // against 70 in a classic full screen and 20 in a classic window.
    const LONG bar = view.highQuality ? 120 : view.IsMiniOrFullScreen() ? 50 : 0;
    const LONG right = view.video.right - DPI::ScaleX(20), bottom = view.video.bottom - DPI::ScaleY(bar + 20);
    return RECT{right - own.cx, bottom - own.cy, right, bottom};
}

std::wstring FormatFollowers(double count) {
    // 9999 is written in full, 12345 becomes 1.2万 and 250000000 becomes 2.5亿.
    if (count < 1e4) return FormatText(L"%.0f人关注", count);
    return count < 1e8 ? FormatText(L"%.1f万人关注", count / 1e4) : FormatText(L"%.1f亿人关注", count / 1e8);
}

}  // namespace

// It hears of following from the start: a family's sub-identity gets its toast also for the buttons of the detail page.
CShortVideoUserInfoWnd::CShortVideoUserInfoWnd(IPlayerWindow& player)
    : COverlayWnd(player, kLayout, PlaceCreatorCard, PlayerSubWindow::CreatorCard),
      m_subscriptions(CreateSibling<ISubscriptionMgr>()) {
    CSubscriptionMgrEvent::DispEventAdvise(m_subscriptions, L"CShortVideoUserInfoWnd::CSubscriptionMgrEvent");
}

void CShortVideoUserInfoWnd::OnCreate() {
    // Login events are heard only once the window is being made, because their handler changes its
    // elements.
    CZelvanAppLoginEvent::DispEventAdvise(CreateSibling<ILogin>(), L"CShortVideoUserInfoWnd::CZelvanAppLoginEvent");

    m_card.Attach(m_pWnd);
    m_headFrame.Attach(m_pWnd, L"frmUserHead");
    m_nick.Attach(m_pWnd, L"txtUserNick");
    m_followers.Attach(m_pWnd, L"txtSubscription");
    m_subscribe.Attach(m_pWnd, L"frmSubscribe");
    m_unsubscribe.Attach(m_pWnd, L"frmUnsubscribe");
    if (m_head.Attach(m_pWnd, L"imgUserHead")) {
        m_head.Get()->SetCornerRadius(7, 7);
        m_head.Get()->SetResizeMethod(ResizeMethod::Best);
    }

    m_card.WhenHovered([this](bool inside) {
        // While the pointer rests on the card the bars are held open; when it leaves they get
        // their usual short stay.
        if (ICtrl* media = m_player.GetMediaCtrl()) media->RequestBars(inside ? BARS_SHOW : BARS_SHOW_FOR_A_WHILE);
    });
    m_headFrame.WhenClicked([this] { OpenAccountPage(); });
    m_nick.WhenClicked([this] { OpenAccountPage(); });
    m_subscribe.WhenClicked([this] { AskToFollow(true); });
    m_unsubscribe.WhenClicked([this] { AskToFollow(false); });
    m_close.Attach(m_pWnd, L"btnClose", [this] {
        // Stays set until the next SetUserInfo, so moving the pointer over the video does not
        // bring back a card that the user has closed.
        m_closed = true;
        Show(false);
    });
}

void CShortVideoUserInfoWnd::SetUserInfo(const Creator& creator) {
    // Drops the former creator's head and cover flag first. If the window cannot be made, this
    // cleared and closed state is what remains.
    ClearUserInfo();
    if (!EnsureWindow()) return;
    m_creator = creator;
    // A creator without id or nick counts as closed from the start, so the card never shows for
    // him.
    m_closed = creator.vcuid.IsEmpty() || creator.nick.IsEmpty();
    m_nick.SetText(creator.nick);
    m_nick.SetTooltip(creator.nick);
    // Hides both follow buttons until OnCheckVcuid answers.
    SetFollow(Follow::Unknown);
    if (m_subscriptions) m_subscriptions->CheckVcuid(creator.vcuid);
    // Set before the load starts, so that it cannot overwrite what the callback stores.
    m_headState = Head::Loading;
    m_headSlot.Load(nullptr, creator.headUrl, [this](const CString& file) {
        m_headState = file.IsEmpty() ? Head::Missing : Head::There;
        m_head.SetUrl(file);
        // Repeats the latest request, so a card that was hidden during the load stays hidden. An
        // empty file leaves the state at Missing, and then Show keeps the card away.
        Show(m_asked);
    });
}

void CShortVideoUserInfoWnd::ClearUserInfo() {
    m_creator = {};
    m_closed = true;
    m_hasCreatorCover = false;
    m_headState = Head::Missing;
    m_headSlot.Cancel();
    // Also withdraws the request to show, so a new creator's head does not bring up the card on
    // the strength of an old one.
    Show(false);
}

void CShortVideoUserInfoWnd::Show(bool show) {
    // The request is kept even if the card cannot show yet; the head's callback and
    // IsWaitingForHead rely on it.
    m_asked = show;
    SetWanted(show && m_headState == Head::There && !m_closed);
}

void CShortVideoUserInfoWnd::SetFollow(Follow follow) {
    m_follow = follow;
    m_subscribe.SetHidden(follow != Follow::No);
    m_unsubscribe.SetHidden(follow != Follow::Yes);
    // Without followers the second line is hidden and the nick moves down from 12 to 22, about the
    // middle of the card: (62 - 20) / 2 = 21.
    const bool hasFollowers = m_creator.followers > 0.00001;
    m_followers.SetHidden(!hasFollowers);
    m_followers.SetText(FormatFollowers(m_creator.followers).c_str());
    m_nick.SetMargin({58, hasFollowers ? 12 : 22, 0, 0});
}

void CShortVideoUserInfoWnd::AskToFollow(bool follow) {
    // A click without login only opens the login page; the wish to follow is not kept, so the user
    // has to click again.
    if (!IsUserLoggedIn())
        OpenZelvan(L"zelvan://sso/login=1&parent=player");
    else if (m_subscriptions)
        follow ? m_subscriptions->Subscribe(m_creator.vcuid) : m_subscriptions->Unsubscribe(m_creator.vcuid);
}

void CShortVideoUserInfoWnd::OnFollowResult(const CString& vcuid, LONG result, Follow follow) {
    if (result != 0) return;
    // Comes before the comparison of ids, so the toast appears whichever creator was meant, and
    // the card's count and buttons stay as they were.
    if (IsFamilySubIdentity()) {
        OpenZelvan(L"zelvan://toast/msg=" + base::UrlEncode(L"您正在使用家庭子身份，此功能将后续逐步支持") + L"&parent=player");
    } else if (vcuid == m_creator.vcuid) {
        // Counted here without asking for the number again: 12 followers become 13 after
        // following. SetFollow then redraws the text along with the buttons.
        m_creator.followers += follow == Follow::Yes ? 1 : -1;
        SetFollow(follow);
    }
}

void CShortVideoUserInfoWnd::OnCheckVcuid(LONG, const CString& vcuid, LONG error, LONG followed) {
    // An answer that arrives after the creator has changed has the old id and is ignored, as is
    // one with an error.
    if (error == 0 && vcuid == m_creator.vcuid) SetFollow(followed ? Follow::Yes : Follow::No);
}

void CShortVideoUserInfoWnd::OnLoginApp(ULONG status) {
    SetFollow(Follow::No);  // until the check answers; who has logged out still counts as a follower
    if (m_subscriptions && (status == ILogin::kLoggedOut || status == ILogin::kLoggedIn))
        m_subscriptions->CheckVcuid(m_creator.vcuid);
}

void CShortVideoUserInfoWnd::OpenAccountPage() const {
    // When the video type says that there is a creator cover, the account page opens on that tab.
    const wchar_t* tab = m_hasCreatorCover ? L"&tabId=creator_cover" : L"";
    OpenZelvan(FormatText(L"zelvan://openAccountPage/accountId=%s&type=vcuid%s", EncodeId(m_creator.vcuid), tab).c_str());
}
