// The player's side of the quote page: the play rests while the page is open, and the page ends with its video.
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Player/PauseAndResume.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueWebBrowser.h"

namespace {

// Owns the page's window and answers its callbacks. The window is made at the first request,
// reused for later addresses, and destroyed when another play is requested or the host closes.
class QuotePageFeature final : public PlayerFeature, private IDialogueWebBrowserCallback {
public:
    explicit QuotePageFeature(IPlayerWindow& player) : PlayerFeature(player) {
        m_hub.On(L"OnOpenDialogueWebBrowser", [this](const CString& url) {
            // The callback interface is a private base, so the conversion has to be made here,
            // inside the class; make_unique could not do it.
            if (!m_window) m_window = std::make_unique<CDialogueWebBrowser>(static_cast<IDialogueWebBrowserCallback&>(*this));
            // Told before the address is opened, so that the window knows from the start whether
            // the player is on screen.
            m_window->SetPlayerOnScreen(m_player.GetView().onScreen);
            m_window->OpenUrl(m_player.GetHwnd(), url);
        });
        // Only the play is resumed; the window object stays for the next address.
        m_hub.On(L"OnCloseDialogueWebBrowser", [this] { ResumeIfPaused(m_player); });
    }

private:
    void OnViewChanged(const PlayerView& view, const PlayerView&) override {
        if (m_window) m_window->SetPlayerOnScreen(view.onScreen);
    }

    void OnPlayRequested(const PlayRequest&) override { m_window.reset(); }
    void OnHostClose() override { m_window.reset(); }

    void OnPageShown() override { PauseIfPlaying(m_player); }
    // The id may be that of the program or its cid; either one counts as a match.
    bool CompareCid(const CString& id) const override {
        return id == m_player.GetProgram().programId || id == m_player.GetProgram().cid;
    }

    void CenterWebBrowser() override {
        const RECT area = CQJYWFrame(m_player.GetFrameworkWindow(), L"PlayerMainContainerWrapper").GetScreenRect();
        const RECT own = m_window->GetWindowRect();
        // The window keeps its size. Its place is worked out from the player's main area and then
        // fitted into the work area.
        m_window->SetWindowRect(
            FitInto(base::ResizeRect(area, {Width(own), Height(own)}), base::GetWindowWorkArea(m_player.GetHwnd())));
    }

    std::unique_ptr<CDialogueWebBrowser> m_window;
    HubTopics m_hub;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeQuotePage(IPlayerWindow& player) {
    return std::make_unique<QuotePageFeature>(player);
}
