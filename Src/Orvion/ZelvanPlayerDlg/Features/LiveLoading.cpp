// What stands in the video's place before a live begins and after its end.
#include "Client/Scribo/Log.h"
#include "Src/Include/Player/PlayerCameras.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Services/LiveDetail.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWFrame.h"
#include "Windows/Desktop.h"

namespace {

// The two values of a live's status for which this cover appears; with any other status it stays
// hidden.
constexpr int kNotStarted = 1, kEnded = 3;

// clang-format off
constexpr ElementLayout kLayout{.name = L"frmLiveLoading", .anchor = Anchor::All, .children = {
    {.name = L"frmLiveBeforeLoading", .anchor = Anchor::All, .background = {.color = 0xFF000000}, .children = {
        {.kind = Kind::StackPanel, .anchor = Anchor::Center, .children = {
            {.kind = Kind::ImageStatic, .anchor = Anchor::Center, .text = L"platformres:player_wnd\\live_before.svg", .mouseTransparent = true},
            {.kind = Kind::Static, .name = L"staticTitle", .anchor = Anchor::Center, .sizeBound = {350, 0}, .text = L"标题",
             .textColor = 0xFFEAEAEA, .font = {12}, .endEllipsis = true},
            {.kind = Kind::Static, .name = L"staticText", .anchor = Anchor::Center, .margin = {0, 5, 0, 0},
             .text = L"直播暂未开始，敬请期待", .textColor = 0xFF999999, .font = {9}},
        }},
    }},
    {.name = L"frmLiveEndLoading", .anchor = Anchor::All, .background = {.color = 0xFF000000}, .children = {
        {.kind = Kind::StackPanel, .anchor = Anchor::Center, .children = {
            {.kind = Kind::ImageStatic, .anchor = Anchor::Center, .text = L"platformres:player_wnd\\live_end.svg", .mouseTransparent = true},
            {.kind = Kind::Static, .name = L"staticText", .anchor = Anchor::Center, .margin = {0, 5, 0, 0},
             .text = L"直播已结束，小编正在赶制回放视频", .textColor = 0xFFEAEAEA, .font = {12}},
        }},
    }},
}};
// clang-format on

bool AreEmpty(const std::array<CString, 2>& texts) {
    // True when neither of the two texts has content; one filled text is enough to make it false.
    return std::ranges::all_of(texts, &CString::IsEmpty);
}

// The container is part of the player's layout, while the frame with the two notices is made
// inside it when first needed. Whether the container is hidden is the state that the other
// handlers go by.
class CLiveLoadingFrame final : public PlayerFeature {
public:
    using PlayerFeature::PlayerFeature;

private:
    // Shows the cover for a live that has not started or has ended, and hides it when the detail
    // is missing or has another status.
    void OnZelvanPlayerGetLiveDetailInfo(const CString& pid) override {
        const auto detail = QueryLiveDetail(pid);
        const bool shows = detail && (detail->status == kNotStarted || detail->status == kEnded);
        // The video's window is hidden before the cover is shown, and also when play has stopped
        // without a cover to show.
        if (shows || m_player.GetPlayState() == PLAYSTATE_STOPPED) HideVideoWindow();
        m_container.SetHidden(!shows);
        if (!shows) return;
        Update(*detail);
        // Reached only when the cover shows, so the cameras of a running live are left alone.
        if (IPlayerCameras* cameras = m_player.Find<IPlayerCameras>()) cameras->ClearMultiCamera();
    }

    // Information on a playable video has arrived, so the cover gives way to it.
    void OnZelvanPlayerGetVInfo() override { m_container.SetHidden(true); }

    // The video's window comes back with the player's.
    void OnViewChanged(const PlayerView& view, const PlayerView& before) override {
        // Acts just on the change from off screen to on screen, and only while the cover is up;
        // otherwise the video would be hidden during play.
        if (view.onScreen && !before.onScreen && !m_container.IsHidden()) HideVideoWindow();
    }

    void OnFrameCommand(FrameCommand command, WPARAM, LPARAM) override {
        IPlayerCtrl* const control = m_player.GetPlayCtrl();
        // The request is passed on only while the cover is up and a play control exists.
        if (command == FrameCommand::RefreshLiveLoading && control && !m_container.IsHidden()) control->RefreshLiveLoading();
    }

    void HideVideoWindow() {
        if (IPlayerCtrl* control = m_player.GetPlayCtrl()) control->ShowPlayerWindow(SW_HIDE);
    }

    // A live with texts of its own for these times needs none of ours.
    void Update(const LiveDetailRecord& detail) {
        // The frame is made at the first use and kept for later ones. If it can't be made, there
        // are no elements to fill.
        if (!m_frame.Get() && !Create()) return;
        // Each notice needs its own status and empty texts. With status 1 and both beforeTexts
        // empty, the first notice shows and the second is hidden; with one of those texts filled,
        // both are hidden.
        CQJYWFrame(m_frame.Get(), L"frmLiveBeforeLoading")
            .SetHidden(detail.status != kNotStarted || !AreEmpty(detail.beforeTexts));
        CQJYWFrame(m_frame.Get(), L"frmLiveEndLoading").SetHidden(detail.status != kEnded || !AreEmpty(detail.afterTexts));
        CQJYWStatic title(m_frame.Get(), L"staticTitle");
        title.SetText(detail.title);
        // The label cuts a long title at its 350 wide bound, so the tooltip carries the whole of
        // it.
        title.SetTooltip(detail.title);
    }

    // Also listens for double clicks on the container, since the video's window is hidden behind
    // the cover and can't take them; they switch the full screen.
    bool Create() {
        m_container.ListenToMessage(YWM_LBUTTONDBLCLK, [this](const tagBaseArg&) {
            LogInfo(L"双击背景全屏");
            m_player.Execute(CommandId::FullScreen);
            return true;
        });
        return m_frame.CreateFromLayout(m_container.Get(), kLayout);
    }

    // m_container is found in the layout at construction; m_frame is empty until Create fills it.
    CQJYWFrame m_container{m_player.GetFrameworkWindow(), L"frmLiveLoadingContainer"}, m_frame;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeLiveLoading(IPlayerWindow& player) {
    return std::make_unique<CLiveLoadingFrame>(player);
}
