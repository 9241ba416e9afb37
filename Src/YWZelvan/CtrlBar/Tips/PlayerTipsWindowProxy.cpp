// The one front for all short messages over the video: it chooses the window for each, and closes them with the play.
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/YW/Framework.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/ProcessObjectRegistry.h"
#include "Src/Include/Services/SSOParam.h"
#include "Src/YWZelvan/CtrlBar/Tips/PlayerNextInfoTipsWindow.h"
#include "Src/YWZelvan/CtrlBar/Tips/PlayerTipsWindow.h"

namespace {

// In layout units, because PlaceTip scales the lift together with the height of the bar.
constexpr LONG kCardAboveTip = 40;

// Two bubbles share the tips: m_lower takes those at the sides, m_centered those at the two
// centred places, so a notice in the middle leaves a steady error tip below alone. Hub messages,
// callbacks and direct calls end in the same few methods, and whatever changes a bubble or the
// card has to be followed by a new placing, since the card makes room for the bubbles.
class CPlayerTipsWindowProxy final : public PlayerFeature, public IPlayerTips {
public:
    explicit CPlayerTipsWindowProxy(IPlayerWindow& player) : PlayerFeature(player) {
        m_hub.On(L"PlayerShowTips", [this](const CString& text) { ShowNotice(NoticePlace::LowerLeft, text); });
        m_hub.On(L"PlayerShowCenterTips", [this](const CString& text) { ShowNotice(NoticePlace::Center, text); });
        m_hub.On(L"PlayerShowBottomTips", [this](const CString& text) { ShowNotice(NoticePlace::BottomCenter, text); });
        m_hub.On(L"Toast-Command-Player", [this](const CString& command) { ShowToast(SSOParam::Parse(command)); });
        DispEventAdvise(ZV_GetMainMediaCtrl(), L"CPlayerTipsWindowProxy::CCtrlEvent");
    }

    void ShowTips(PlayerTipsType type, const CString& text, const CComVariant& value) override {
        using enum PlayerTipsType;
        // Closing is not a tip, so it is neither logged nor reported as an exposure.
        if (type == CloseAll) return Close();
        LogInfo(L"eType=%d, tips=%s", type, text);
        ReportTipsExposure(text);
        if (type != LongPress) m_lower.HideSpeedFrame();

        const bool on = FromVariant<bool>(value);
        // A minor notice gives way to whatever the lower bubble already wants to show, and a pay
        // tip without text has nothing to say.
        const bool isDropped = (type == MinorNotice && m_lower.IsWanted()) || (type == Pay && text.IsEmpty());
        if (type == NextVideo)
            m_card.Show(on);
        else if (type == NetworkErrorOver)
            m_lower.CloseTypeTips(NetworkError);
        else if (type == Switched && !on)
            m_lower.CloseTips();
        else if (!isDropped)
            ShowBubble(GetTipKind(type, text), text, value);
        // Needed after a closing too: the card stands higher while a bubble is wanted and has to
        // come down again when it goes.
        UpdatePosition();
    }

    // The tip about a change of language outlasts the stop that the change brings.
    void Close() override {
        if (business::GetCommonInfo(L"change_language_tip") != L"changing") {
            m_lower.CloseTips();
            m_centered.CloseTips();
        }
        // The card goes in any case, even during a change of language.
        m_card.Show(false);
    }

private:
    void ShowBubble(TipKind kind, const CString& text, const CComVariant& time) {
        // Only a positive VT_I4 replaces the time of the table; a flag, an empty variant or 0
        // leaves it, for example at 3000 ms.
        if (kind.takesTime && time.vt == VT_I4 && time.lVal > 0) kind.ms = time.lVal;
        const bool isCentered = kind.place == TipPlace::Center || kind.place == TipPlace::BottomCenter;
        (isCentered ? m_centered : m_lower).ShowTips(kind, text);
    }

    void ShowToast(const SSOParam& toast) {
        // Seconds become milliseconds. The upper limit of 2147483 s gives 2147483000, which still
        // fits a LONG; a negative duration becomes 0, and ShowBubble then keeps the usual time of
        // the kind.
        const LONG ms = std::clamp(toast.toastDuration, 0, INT32_MAX / 1000) * 1000;
        ShowTips(PlayerTipsType::CenterNotice, base::UrlDecode(toast.toastMsg), ms);
    }

    void ReportTipsExposure(const CString& text) {
        IDataReport* const report = GetDataReport();
        if (!report) return;
        const bool isAboutIdentity = text == L"您正在使用家庭子身份，此功能将后续逐步支持";
        // One known text is reported with an element id of its own; the others go out with an
        // empty id.
        report->ReportElementEvent(m_centered.EnsureWindow(),
                                   {.id = isAboutIdentity ? L"toast_identity_limit" : L"",
                                    .policy = ReportPolicy::Exposure,
                                    .parameters = {{L"pgid", L"page_detail_left"}, {L"dt_pgid", L"page_detail_left"}}});
    }

    void UpdatePosition() {
        m_lower.FollowView();
        m_centered.FollowView();
        m_card.FollowView();
    }

    RECT PlaceCard(const PlayerView& view) const {
        SIZE own = CPlayerNextInfoTipsWindow::kSize;
        Util::YW::DPI::ScaleSIZE(own);
        // On a narrow video the card shrinks to the room between the two side distances.
        own.cx = std::min(own.cx, GetTipRoom(view));
        // Either bubble lifts the card, the centred one as well.
        const LONG lift = m_lower.IsWanted() || m_centered.IsWanted() ? kCardAboveTip : 0;
        return PlaceTip(TipPlace::LowerLeft, view, m_picture.GetScreenRect(), own, lift);
    }

    void OnShowTips(LONG type, const CString& text, const CComVariant& first, const CComVariant&) override {
        ShowTips(static_cast<PlayerTipsType>(type), text, first);
    }

    void OnZelvanPlayerStatus(LONG status) override {
        if (status == PLAYSTATE_STOPPED) Close();
    }

    void OnClosed() override { Close(); }

    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        if (view.minimized && !before.minimized) m_lower.CloseAutoHideTips();
        // Compared with the view before, so that the tips close once when a cover appears and a
        // tip that comes up while it stays is not closed by the next change of the view.
        const bool isNewlyCovered = (view.covers.payMask && !before.covers.payMask) ||
                                    (view.covers.matchScore && !before.covers.matchScore) ||
                                    (view.covers.endPage && !before.covers.endPage);
        if (isNewlyCovered || (before.IsVisible() && !view.IsVisible())) Close();
    }

    void OnWindowMessage(IYWElement* source, const tagBaseArg& message) override {
        // The picture can change its size while the window keeps its own, and the lower tips are
        // placed from the picture's rectangle.
        if (message.id == YWM_SIZECHANGED && source == m_picture.Get()) UpdatePosition();
        // With arg[0] at zero the windows follow at once; otherwise only if the media control does
        // not block tips.
        if (message.id == YWM_APPACTIVATED && !(message.arg[0] && AreTipsBlocked())) UpdatePosition();
    }

    bool AreTipsBlocked() const {
        // Stays 0 without a media control, so tips then count as not blocked.
        LONG blocked = 0;
        if (ICtrl* media = m_player.GetMediaCtrl()) media->GetTipsBlocked(&blocked);
        return blocked;
    }

    // Declared before the bubbles because both keep a reference to it: it has to be built first
    // and destroyed after them.
    const CQJYWFrame m_picture{m_player.GetFrameworkWindow(), L"PlayerContainer"};
    CPlayerTipsWindow m_lower{m_player, m_picture}, m_centered{m_player, m_picture};
    CPlayerNextInfoTipsWindow m_card{m_player, [this](const PlayerView& view, SIZE) { return PlaceCard(view); }};
    HubTopics m_hub;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeTips(IPlayerWindow& player) {
    return std::make_unique<CPlayerTipsWindowProxy>(player);
}
