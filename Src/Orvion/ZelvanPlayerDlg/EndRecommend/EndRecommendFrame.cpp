// The script page in the place of a video that has ended. It fetches its recommendations itself, and shows when it has them.
#include "Client/Scribo/Log.h"
#include "Client/Userbox/Credentials.h"
#include "Client/Userbox/UserData.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Pages/PXComponentBase.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/Player/PlayerEndPage.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Player/PlayerTips.h"
#include "Src/Include/Services/Configuration.h"
#include "Src/Include/Services/CurrentUser.h"
#include "Src/Include/Services/HiddenVideosMgr.h"
#include "Src/Include/Services/Json.h"
#include "Src/Include/Services/SSOParam.h"
#include "Src/Include/Services/VideoInfoHelper.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/YWWrapper/QJYWFrame.h"

namespace {

constexpr LONG kVideoEnded = 1;
constexpr DWORD kEndPageAction = 390;

// clang-format off
constexpr ElementLayout kLayout{
    .name = L"EndRecommend", .size = {1160, 330}, .background = {.color = 0xFF000000}, .hidden = true, .children = {
        {.name = L"frm_endrecommend", .anchor = Anchor::All},
    }};
// clang-format on

// Layout units in the video's area. Where the title bar floats over that, the page stands a little lower.
RECT PlacePage(SIZE area, bool underTitleBar) {
    const bool isLarge = area.cx > 700 && area.cy > 420;
    const LONG side = isLarge ? 60 : 30, height = isLarge ? 320 : 175;
    const LONG top = (area.cy + (underTitleBar ? 40 : 0)) / 2 - height / 2;
    return {side, top, area.cx - side, top + height};
}

// Proves the login to the page's service without telling the page the credential. The service counts in UTF-16.
std::string HashCredential(HRESULT (IUserCredentials::*get)(BSTR*)) {
    CComBSTR credential;
    if (const auto user = QueryFor<IUserCredentials>(GetSharedSibling<IUserData>())) (user->*get)(&credential);
    const CString text = credential;
    if (text.IsEmpty()) return "0";
    const uint32_t factor = GetDeploymentNumber(L"CredentialFactor", 31);
    uint32_t hash = GetDeploymentNumber(L"CredentialSeed", 17);
    for (uint32_t character : text.Str()) {
        if (character > 0xFFFF) {
            hash = hash * factor + 0xD800 + ((character - 0x10000) >> 10);
            character = 0xDC00 + (character & 0x3FF);
        }
        hash = hash * factor + character;
    }
    return std::to_string(hash & INT32_MAX);
}

bool IsMediaCtrlEndFlagSet(ICtrl& media) {
    LONG flag = 0;
    return media.GetForceWebFlag(&flag) == S_OK && flag && VideoInfoHelper::GetCurrentVideoType() == PLAYTYPE_VOD;
}

bool IsLoopPlay(ICtrl& media) {
    CComBSTR launchText;
    media.GetLaunchText(&launchText);
    const SSOParam launch = SSOParam::Parse(CString(launchText));
    return launch.cidLoop || launch.loop;
}

class EndRecommendFrame final : public PXComponentBase {
public:
    explicit EndRecommendFrame(IPlayerWindow& player)
        : PXComponentBase({.package = L"end-recommand", .bridgeName = "endrecommend"}),
          m_player(player),
          m_area(player.GetFrameworkWindow(), L"PlayerContainer") {
        m_root.CreateFromLayout(m_area.Get(), kLayout);
        m_area.ListenToMessage(YWM_SIZECHANGED, [this](const tagBaseArg&) { return UpdatePosition(), false; });
        LoadPage(FindElement<IYWFrame>(m_root.Get(), L"frm_endrecommend"));
    }
    ~EndRecommendFrame() override { ClosePage(); }

    // A page that still loads gets the video when it is there.
    void Refresh(const PlayProgram& program) {
        m_video = program;
        if (HasPage() && IsPackageUpdated()) return Reload();
        EnsurePage();
        SendData();
    }

    void Show(bool show) {
        m_root.SetHidden(!show);
        m_player.SetCover(&Covers::endPage, show);
    }

    // An answer that is still to come no longer shows the page.
    void Withdraw() {
        m_video.reset();
        Show(false);
    }

    void UpdatePosition() { m_root.SetRect(PlacePage(m_area.GetSize(), m_player.GetView().mode != WindowMode::Normal)); }

private:
    void registerJavascriptInterface2(JsBridge& bridge) override {
        bridge.Add({
            {"OnRequestFail", [this] { OnLoadFinish(false); }},
            {"OnRequestSuccess", [this] { OnLoadFinish(true); }},
        });
    }

    void OnPXPageLoaded(int errorCode) override {
        if (errorCode == 0) return SendData();
        LogInfo(L"errorCode={}", errorCode);
        Show(false);
    }

    void OnLoadFinish(bool success) {
        LogInfo(L"OnLoadEndRecommendPageFinish({})", success ? L"TRUE" : L"FALSE");
        if (m_video && !m_player.GetPlayStatus().played) Show(success);
    }

    void SendData() {
        if (!m_video || !HasPage()) return;
        UpdatePosition();
        Json::Value data;
        data["cid"] = ToUtf8(m_video->cid.Str());
        data["vid"] = ToUtf8(m_video->programId.Str());
        data["gtk"] = data["gvstk"] = HashCredential(&IUserCredentials::GetFirstCredential);
        data["gactk"] = HashCredential(&IUserCredentials::GetSecondCredential);
        data["guid"] = ToUtf8(GetUserGuid().Str());
        data["version"] = ToUtf8(GetStandardVerNamFromVerDesc(XJ_GetVersionDescription()).Str());
        CallJsFunction("UpdateEndRecommendData", data);
    }

    IPlayerWindow& m_player;
    CQJYWFrame m_area, m_root;
    std::optional<PlayProgram> m_video;  // the one that has ended
};

class EndPage final : public PlayerFeature, public IPlayerEndPage {
public:
    using PlayerFeature::PlayerFeature;

    void SuppressEndPage() override {
        m_suppressed = true;
        Withdraw();
    }

private:
    void OnPlayPhaseChanged(LONG phase) override {
        const PlayProgram& program = m_player.GetProgram();
        if (phase != kVideoEnded || IsVidIn303Mode(program.programId)) return;
        if (std::exchange(m_suppressed, false) || !program.localFile.IsEmpty() || !base::GetOnLine()) return;
        if (ICtrl* media = m_player.GetMediaCtrl(); media && (IsMediaCtrlEndFlagSet(*media) || IsLoopPlay(*media))) return;
        if (m_player.GetView().covers.payMask || m_awaitsPayMask) return;

        if (!m_frame) m_frame = std::make_unique<EndRecommendFrame>(m_player);
        m_frame->Refresh(program);
        ReportActionId(kEndPageAction);
        ReportExposure(L"end_recommand");
        if (IPlayerTips* tips = m_player.Find<IPlayerTips>()) tips->Close();
    }

    // The page goes and comes with a window that is only put aside or minimised.
    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        if (view.covers.payMask && !before.covers.payMask) m_awaitsPayMask = false;
        if (before.IsVisible() && !view.IsVisible() && !view.hidden) Withdraw();
        if (m_frame && view.mode != before.mode) m_frame->UpdatePosition();
    }

    void OnShowPayPageWhenLogout() override {
        m_awaitsPayMask = true;
        Withdraw();
    }
    void OnUserClose() override {
        m_awaitsPayMask = false;
        SuppressEndPage();
    }
    void OnPlayRequested(const PlayRequest&) override { m_suppressed = m_awaitsPayMask = false; }
    void OnUserChanged() override {
        if (IsUserLoggedIn()) m_awaitsPayMask = false;
    }

    void OnNewPlay(const PlayRequest&) override { Withdraw(); }
    void OnZelvanPlayerStartPlaySession(const CString&) override { Withdraw(); }
    void OnPlays(bool) override { Withdraw(); }
    void OnPaused() override { Withdraw(); }
    void OnCommandExecuted(CommandId command, LONG value) override {
        if (command == CommandId::PlayPause && value != 0) Withdraw();
    }

    void Withdraw() {
        if (m_frame) m_frame->Withdraw();
    }

    std::unique_ptr<EndRecommendFrame> m_frame;
    bool m_suppressed = false;     // for the next end
    bool m_awaitsPayMask = false;  // the media control has asked for the pay page of a user who is not logged in
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeEndPage(IPlayerWindow& player) {
    return std::make_unique<EndPage>(player);
}
