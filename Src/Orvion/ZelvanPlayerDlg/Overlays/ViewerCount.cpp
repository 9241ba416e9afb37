// How many watch a live, at the top left of the video.
#include "Client/YW/Framework.h"
#include "Src/Include/Events/HubTopics.h"
#include "Src/Include/Player/OverlayWnd.h"
#include "Src/Include/Player/PlayerBars.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/YWWrapper/QJYWControls.h"

using namespace Util::YW;

namespace {

// clang-format off
constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"LiveRotationPeopleWnd", .autoWidth = true, .autoHeight = true, .transparent = true, .children = {
        {.kind = Kind::Static, .name = L"LiveRotationPeopleText", .autoWidth = true, .autoHeight = true, .textColor = 0xFFFFFFFF, .font = {9}},
    }};
// clang-format on

std::optional<RECT> PlaceLiveRotationCountWnd(const PlayerView& view, SIZE own) {
    // Mini mode has no place for the count, so the window gets no rectangle there.
    if (view.IsMini()) return std::nullopt;
    // The window's own height is added to the top distance. At normal scale a window 20 high
    // starts 20 below the video's top, and in full screen 30 + 20 = 50 below.
    const LONG left = view.video.left + DPI::ScaleX(20),
               top = view.video.top + DPI::ScaleY(view.IsFullScreen() ? 30 : 0) + own.cy;
    return RectAt({left, top}, own);
}

class ViewerCount final : public PlayerFeature, public IPageTopBarNeighbour {
public:
    explicit ViewerCount(IPlayerWindow& player) : PlayerFeature(player) {
        m_hub.On(L"UpdateLiveRotationPeopleCnt", [this](const CString& count) { Update(count); });
    }

private:
    // The old count goes at once; the next one that the hub reports brings the window back.
    void OnNewPlay(const PlayRequest&) override { m_window.SetWanted(false); }
    void OnUserClose() override { m_window.SetWanted(false); }

    void OnPageTopBarShown(bool shown) override {
        // The placement function of m_window reads this flag, so it is set before the window is
        // told to follow the view. While the page's top bar shows, the count has no place.
        m_underTitle = shown;
        m_window.FollowView();
    }

    void Update(const CString& count) {
        ICtrl* const media = m_player.GetMediaCtrl();
        // An empty count and "0" both hide the window, as does a missing control or one that has
        // the count switched off.
        const bool wanted = !count.IsEmpty() && count != L"0" && media && media->IsViewerCountOff() != 1;
        // The window is made only when there is something to show, and the text is set before it
        // is wanted, so it does not appear with the former count.
        if (wanted)
            CQJYWStatic(m_window.EnsureWindow(), L"LiveRotationPeopleText")
                .SetText(FormatText(L"%d人在看", TextToInt(count)).c_str());
        m_window.SetWanted(wanted);
    }

    bool m_underTitle = false;
    COverlayWnd m_window{
        m_player, kLayout,
        [this](const PlayerView& view, SIZE own) { return m_underTitle ? std::nullopt : PlaceLiveRotationCountWnd(view, own); },
        PlayerSubWindow::ViewerCount};
    // Declared last and so destroyed first, before the window that its callback uses.
    HubTopics m_hub;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeViewerCount(IPlayerWindow& player) {
    return std::make_unique<ViewerCount>(player);
}
