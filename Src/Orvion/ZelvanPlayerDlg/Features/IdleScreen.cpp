// What stands in the video's place while nothing plays: the client's picture, or after a local file two ways to go on.
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Player/PlayerRightPanel.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWFrame.h"

namespace {

// The button for opening a file sits at 135 when the home button is above it, and moves up to 75
// when it stands alone.
constexpr LONG kWidestForSmallPicture = 500, kSecondButtonTop = 135, kOnlyButtonTop = 75;

// Tracks play events to choose between the picture, the end panel and the video's container. Show
// sets all three; ShowPicture touches the picture alone.
class IdleScreen final : public PlayerFeature {
public:
    explicit IdleScreen(IPlayerWindow& player) : PlayerFeature(player) {
        IYWWnd* const window = player.GetFrameworkWindow();
        m_picture.Attach(window, L"playerBG");
        m_large.Attach(window, L"BG_Large");
        m_small.Attach(window, L"BG_Small");
        m_container.Attach(window, L"PlayerContainer");
        m_endPanel.Attach(window, L"EndPanel");
        m_goHome.Attach(window, L"Btn_GoHome", [this] { m_player.GoHome(); });
        m_openFile.Attach(window, L"Btn_LocalVideoList", [this] { m_player.Require<IPlayerRightPanel>().AddLocalFile(); });
    }

private:
    void OnViewChanged(const PlayerView&, const PlayerView&) override {
        // A width of exactly 500 still gets the small picture, 501 the large one.
        const bool isLarge = m_container.GetSize().cx > kWidestForSmallPicture;
        m_large.SetHidden(!isLarge);
        m_small.SetHidden(isLarge);
        // The wish is unchanged, but the end page may have come or gone with the new view, so
        // visibility is worked out again.
        ShowPicture(m_wantsPicture);
    }

    void OnNewPlay(const PlayRequest&) override { Show(false, false); }
    void OnVideoReady() override { ShowPicture(false); }
    // The end of loading does not bring the picture back; that is left to the stop and close
    // events.
    void OnLoadingAd(bool on) override {
        if (on) ShowPicture(false);
    }
    void OnZelvanPlayerStartPlaySession(const CString&) override { Show(false, false); }
    void OnUserClose() override { Show(true, false); }

    // After a local file the end panel comes up, after anything else the picture. The home button
    // needs a connection, so offline it is hidden and the other button takes the upper place.
    void OnStopped() override {
        const bool wasLocal = m_player.GetProgram().IsLocal(), online = base::GetOnLine();
        Show(!wasLocal, wasLocal);
        m_goHome.SetHidden(!online);
        m_openFile.SetMargin({0, online ? kSecondButtonTop : kOnlyButtonTop, 0, 0});
    }

    // The video's own window would cover the end panel.
    void Show(bool picture, bool endPanel) {
        ShowPicture(picture);
        m_endPanel.SetHidden(!endPanel);
        m_container.SetHidden(endPanel);
    }

    // Keeps the wish apart from what is visible: an end page hides the picture without losing the
    // wish, and OnViewChanged shows it again once that page is gone.
    void ShowPicture(bool wanted) {
        m_wantsPicture = wanted;
        m_picture.SetHidden(!wanted || m_player.GetView().covers.endPage);
    }

    bool m_wantsPicture = true;
    CQJYWFrame m_picture, m_container, m_endPanel;
    CQJYWImageStatic m_large, m_small;
    CQJYWButton m_goHome, m_openFile;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeIdleScreen(IPlayerWindow& player) {
    return std::make_unique<IdleScreen>(player);
}
