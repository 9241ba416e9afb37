// The golden text in the top bar of the full screen. The client is asked for it at every video and after every login.
#include "Client/Corva/Corva.h"
#include "Client/LQDataPlugin/AccessorAccess.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/PlayStat/ElementReports.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/DetailPage.h"
#include "Src/Include/Services/ProcessObjectRegistry.h"
#include "Src/Include/Services/SSOParam.h"
#include "Src/Include/Services/VideoInfoHelper.h"
#include "Src/InternalInclude/Helpers/PluginRequest.h"
#include "Src/YWWrapper/QJYWControls.h"

namespace {

constexpr BackgroundLayout kGold{.color = 0xFFFFDF89, .gradientTo = 0xFFF2CA5B, .corners = {16, 16}};
constexpr BackgroundLayout kHoveredGold{.color = 0xFFFAE5A7, .gradientTo = 0xFFF3D47A, .corners = {16, 16}};

struct VideoIds {
    std::wstring vid, cid, pid, extraId;
};

struct Ad {
    CString text{}, action{};  // the action is an application address
    std::array<CString, 5> reportTexts{};
};

// The pay page learns where the user came from, in the parameter "aid" of the link inside the action.
CString AddMiniPayReport(const Ad& ad, const VideoIds& video) {
    constexpr std::wstring_view kAid = L"aid=V0$";
    std::wstring action = ad.action.Str();
    const CString encodedLink = SSOParam::Parse(ad.action).miniPayUrl;
    const size_t linkAt = action.find(encodedLink.Str());
    if (linkAt == action.npos) LogInfo(L"action error!!!! [{}]", ad.action);
    if (encodedLink.IsEmpty() || linkAt == action.npos) return ad.action;

    std::wstring link = base::UrlDecode(encodedLink).Str();
    if (link.find(kAid) == link.npos) link.append(link.find(L'?') == link.npos ? L"?" : L"&").append(kAid);
    const auto& texts = ad.reportTexts;
    link.insert(link.find(kAid) + kAid.size(),
                FormatText(L"$5:%s$6:%s$12:%s$44:%s$40:%s", video.cid, video.vid, texts[0], texts[1], texts[4]));
    return action.replace(linkAt, encodedLink.Str().size(), base::UrlEncode(link.c_str()).Str());
}

class FullScreenTopCtrlAdBtnMgr final : public PlayerFeature, private ZVLQLogic::ILQAccessorAccessCallback {
public:
    using PlayerFeature::PlayerFeature;

private:
    void OnZelvanPlayerGetVInfo() override {
        if (!IsSwitchedOn()) return;
        using namespace zv::detailpage;
        m_video = {VideoInfoHelper::GetCurrentVid().Str(), GetCurrentCid().Str(), GetCurrentPid().Str(),
                   GetCurrentExtraId().Str()};
        Request();
    }

    void OnUserChanged() override {
        if (!m_request || !IsSwitchedOn()) return;
        ShowAd({});
        Request();
    }

    void OnVideoLeft() override { Clear(); }
    void OnUserClose() override { Clear(); }

    static bool IsSwitchedOn() { return business::GetRemoteConfigBoolean(L"pc_enable_full_screen_top_ctrl_ad_btn", true); }

    void Clear() {
        m_request.reset();
        m_video = {};
        ShowAd({});
    }

    void Request() {
        m_request = CreatePluginRequest<ZVLQLogic::ILQAccessorAccessRequest>();
        if (!m_request) return LogInfo(L"spLQAccessorAccessRequest is empty");
        m_request->SetCallback(this);
        const CString positionIds = business::GetRemoteConfig(L"pc_full_screen_top_ctrl_ad_posids_param", L"79aa07fe"),
                      pagePosition = business::GetRemoteConfig(L"pc_full_screen_top_ctrl_ad_pageposition_param", L"15");
        m_request->Start(&m_video.vid, &m_video.cid, &m_video.pid, &m_video.extraId, &positionIds.Str(), &pagePosition.Str());
    }

    void OnAccessorAccessFinish(int requestId, int error, const std::wstring* text, const std::wstring* action,
                                const std::wstring* r1, const std::wstring* r2, const std::wstring* r3, const std::wstring* r4,
                                const std::wstring* r5) override {
        LogInfo(L"requestId=[{}], errCode=[{}]", requestId, error);
        if (error == 0 && !m_player.GetPlayStatus().userClosed) ShowAd({*text, *action, {*r1, *r2, *r3, *r4, *r5}});
    }

    void ShowAd(const Ad& ad) {
        if (!m_text.Get()) Attach();
        m_action = AddMiniPayReport(ad, m_video);
        m_text.SetText(ad.text);
        if (IDataReport* report = GetDataReport(); report && m_text.Get() && !ad.text.IsEmpty()) {
            TagAdExposure(m_text.Get(), ad.reportTexts);
            report->Refresh();
        }
        UpdateAdVisibility();
    }

    void Attach() {
        const IPlayerBars* bars = m_player.Find<IPlayerBars>();
        if (!bars) return;
        m_badge.Attach(bars->GetBarRoot(BarSide::Top), L"frmFullScreenTopRightAd");
        m_badge.SetBackground(kGold);
        m_text.Attach(m_badge.Get(), L"staticFullScreenTopRightAd");
        m_text.WhenHovered([this](bool inside) { m_badge.SetBackground(inside ? kHoveredGold : kGold); });
        m_text.WhenClicked([this] {
            const CString action = m_action;
            if (action.IsEmpty()) return;
            m_player.ExitFullWindow();
            OpenZelvan(action);
        });
    }

    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        if (view.mode != before.mode) UpdateAdVisibility();
    }
    void UpdateAdVisibility() { m_badge.SetHidden(!m_player.GetView().IsFullScreen() || m_text.GetText().IsEmpty()); }

    VideoIds m_video;
    std::shared_ptr<ZVLQLogic::ILQAccessorAccessRequest> m_request;  // the last one for this video
    CString m_action;
    CQJYWElement<IYWFrame> m_badge;
    CQJYWStatic m_text;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeFullScreenAd(IPlayerWindow& player) {
    return std::make_unique<FullScreenTopCtrlAdBtnMgr>(player);
}
