// The live score of a match, as a page over the player.
#include "Src/Include/Player/PauseAndResume.h"
#include "Src/Orvion/paymask/CoverPageFeature.h"
#include "Src/Orvion/paymask/CoverPageWnd.h"
#include "Src/Orvion/paymask/LaunchCommand.h"

namespace {

// Where it hides the title bar, it is modal and has a button of its own that closes the player.
class CMatchScoreLiveDlg final : public CCoverPageWnd {
public:
    explicit CMatchScoreLiveDlg(IPlayerWindow& player) : CCoverPageWnd(player, kIdentity) {}
    ~CMatchScoreLiveDlg() override { DestroyWindow(); }

    void Open(const CString& url) {
        if (!Recreate()) return;
        m_background.SetHidden(false);
        const auto close = [this](HostCall&) { DestroyWindow(); };
        CreateBrowser(false, {{L"Hide", close}, {L"Close", close}, {L"HideCloseBtn", [](HostCall&) {}}});
        m_browser->OpenUrl(url);
        PauseIfPlaying(m_player);
        ShowWithPlayer();
        if (!HidesTitleBar() || !IsWindowVisible()) return;
        TellMediaCtrl(true);
        DoModal();
        TellMediaCtrl(m_player.GetView().covers.payMask);
    }

    void FollowView() override {
        // Hiding ends the modal loop, which without the button would leave no way out but the page's.
        if (!HidesTitleBar() && m_closeButton.IsVisible()) ShowWindow(SW_HIDE);
        m_closeButton.SetHidden(!HidesTitleBar());
        CCoverPageWnd::FollowView();
    }

private:
    static constexpr Identity kIdentity{{.kind = Kind::Popup, .name = L"MatchScoreLive", .size = {1, 1}},
                                        L"MatchScoreLiveFrame",
                                        PlayerSubWindow::MatchScore,
                                        &Covers::matchScore};

    bool HidesTitleBar() const override { return m_player.GetView().IsMiniOrFullScreen(); }
    bool OnUserClose() override { return OnCloseButton(), false; }
    void OnCloseButton() override {
        DestroyWindow();
        m_player.Close();
    }
};

class MatchScore final : public CoverPageFeature<CMatchScoreLiveDlg> {
public:
    using CoverPageFeature::CoverPageFeature;

private:
    bool OnLaunchCommand(const CString& text) override {
        if (!IsLaunchCommand(text, L"openMatchScoreLiveDlg")) return false;
        const CString url = GetCommandUrl(text, L"match_score_live_url=");
        if (IsWindowEnabled(m_player.GetHwnd()) && !url.IsEmpty()) m_page.Open(url);
        return true;
    }
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeMatchScore(IPlayerWindow& player) {
    return std::make_unique<MatchScore>(player);
}
