// When the creator's card shows: after the detail page has named the creator, and then for a while with the pointer.
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/Json.h"
#include "Src/InternalInclude/Helpers/Timer.h"
#include "Src/Orvion/ZelvanPlayerDlg/Overlays/ShortVideoUserInfoWnd.h"

namespace {

constexpr UINT kStayMs = 3000;

// Expects an array of id, nick, follower count and head address, in this order. Text that does not
// parse becomes a null value and fails the array test; a missing entry reads as null and fails its
// type test.
std::optional<Creator> ReadCreator(const CString& json) {
    const Json::Value items = ParseJson(json.GetString()).value_or(Json::Value());
    if (!items.isArray() || !items[0].isString() || !items[1].isString() || !items[2].isNumeric() || !items[3].isString())
        return std::nullopt;
    return Creator{FromUtf8(items[0].asString()), FromUtf8(items[1].asString()), items[2].asDouble(),
                   FromUtf8(items[3].asString())};
}

class CreatorCard final : public PlayerFeature {
public:
    explicit CreatorCard(IPlayerWindow& player) : PlayerFeature(player) {
        m_hub.On(L"SetShortVideoUserInfo", [this](const CString& json) { OnSetShortVideoUserInfo(json); });
    }

private:
    void OnSetShortVideoUserInfo(const CString& json) {
        Hide();
        const std::optional<Creator> creator = ReadCreator(json);
        if (!creator) return;
        // This comes before the query because it resets the creator cover flag, which the query's
        // answer sets in OnVideoTypeResult.
        m_card.SetUserInfo(*creator);
        if (ICtrl* media = m_player.GetMediaCtrl()) {
            media->GetCid(&m_cid);
            media->GetVid(&m_vid);
            media->QueryVideoType(m_cid, m_vid);
        }
        Show();
    }

    void OnVideoTypeResult(const CString& cid, const CString& vid, LONG type) override {
        // Other parts of the player query types as well, so an answer counts only if both ids
        // match the video stored here.
        if (cid == m_cid.Text() && vid == m_vid.Text()) m_card.SetHasCreatorCover(type == VIDEOTYPE_CREATOR_COVER);
    }

    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        // These changes hide the card at once, without the waiting that Hide does.
        if (!view.onScreen || view.mode != before.mode || view.panelDocked != before.panelDocked) m_card.Show(false);
    }

    void OnPlayRequested(const PlayRequest&) override { m_card.ClearUserInfo(); }
    void OnAdEnd(LONG) override { Show(); }
    void OnVideoMouseMove() override { Show(); }
    void OnVideoClicked() override { Show(); }
    void OnVideoMouseLeave() override { Hide(); }

    void Show() {
        const PlayStatus& status = m_player.GetPlayStatus();
        // The window is made by the first SetUserInfo, so until then pointer events do nothing
        // here.
        if (!m_card.GetHwnd()) return;
        if (status.held || status.userClosed || m_player.GetPlayState() == PLAYSTATE_STOPPED) return Hide();
        m_card.Show(true);
        m_timer.Start(kStayMs, [this] { Hide(); });
    }

    // It waits under the pointer, and until a slow head has let it show.
    void Hide() {
        // Tries again every three seconds while either holds. Hiding during the load would also
        // withdraw the request to show, and the head's arrival would then bring up nothing.
        if (m_card.IsUnderCursor() || m_card.IsWaitingForHead())
            m_timer.Start(kStayMs, [this] { Hide(); });
        else
            m_card.Show(false);
    }

    // Declared before the hub and the timer, whose callbacks use it, so it is destroyed after
    // them.
    CShortVideoUserInfoWnd m_card{m_player};
    CComBSTR m_cid, m_vid;  // of the video that the creator was named for
    HubTopics m_hub;
    Helpers::Timer m_timer;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeCreatorCard(IPlayerWindow& player) {
    return std::make_unique<CreatorCard>(player);
}
