// Small actions that other modules ask of the player's window. Commands for a window of a feature are that feature's.
#include "Src/Include/Player/DesktopPendant.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Player/PlayerTips.h"

namespace {

// Shows a notice in the centre; a player without tips stays silent.
void Announce(IPlayerWindow& player, const wchar_t* text) {
    if (IPlayerTips* tips = player.Find<IPlayerTips>()) tips->ShowNotice(NoticePlace::Center, text);
}

void ToggleTopMost(IPlayerWindow& player, WPARAM, LPARAM) {
    player.ToggleTopMost();
    // The view is read after the toggle, so the notice names the state that was reached.
    Announce(player, player.GetView().topmost ? L"总在最前" : L"取消在最前");
}

// The high-quality player changes over, whichever of the two commands it gets.
void LeaveMiniMode(IPlayerWindow& player, WPARAM, LPARAM) {
    if (player.GetView().highQuality && player.GetView().mode != WindowMode::Tiny)
        player.EnterMiniMode();
    else
        player.LeaveMiniMode();
}

// Has three outcomes: the pendant takes the video over, a tiny window goes back, or the window
// becomes small. The pendant is asked first and so wins over the other two.
void EnterMiniMode(IPlayerWindow& player, WPARAM, LPARAM) {
    if (IsMiniModeJumpToPendant(player)) {
        // Has to come before the close, because it reads the ids and the position from the media
        // control of this player.
        PlayVideoInDesktopPendant(player);
        player.CloseByUser();
    } else if (player.GetView().mode == WindowMode::Tiny) {
        player.LeaveMiniMode();
    } else {
        player.EnterMiniMode();
    }
}

// The wish arrives as a number in the first parameter; without a play control it is dropped.
void SetSingleLoop(IPlayerWindow& player, WPARAM on, LPARAM) {
    if (auto* control = player.GetPlayCtrl()) control->SetSingleLoop(static_cast<LONG>(on));
}

// A nonzero first parameter means that the chasing was cancelled, zero that it was added.
void TellOfChasing(IPlayerWindow& player, WPARAM ended, LPARAM) {
    Announce(player, ended ? L"取消在追成功" : L"已预约/加追成功，可前往右上角头像-我的加追中查看已预约/加追内容");
}

// Ties a command to its handler. The handler is a plain function pointer, so the lambdas in the
// table must not capture anything; the player comes in as a parameter.
struct Action {
    FrameCommand command;
    void (*run)(IPlayerWindow& player, WPARAM wParam, LPARAM lParam);
};

// clang-format off
constexpr Action kActions[] = {
    {FrameCommand::ToggleTopmost, ToggleTopMost},
    {FrameCommand::EnterMiniMode, EnterMiniMode},
    {FrameCommand::LeaveMiniMode, LeaveMiniMode},
    {FrameCommand::FavouriteChanged, [](IPlayerWindow& player, WPARAM added, LPARAM) { Announce(player, added ? L"已收藏" : L"已从收藏中删除"); }},
    {FrameCommand::StopLocalFile, [](IPlayerWindow& player, WPARAM, LPARAM goesOn) { if (!goesOn && player.GetProgram().IsLocal()) player.Execute(CommandId::Stop); }},
    {FrameCommand::SetSingleLoop, SetSingleLoop},
    {FrameCommand::RefreshNextFile, [](IPlayerWindow& player, WPARAM, LPARAM) { if (ICtrl* media = player.GetMediaCtrl()) media->RefreshLocalPlayNext(); }},
    {FrameCommand::ReportReceived, [](IPlayerWindow& player, WPARAM, LPARAM) { Announce(player, L"举报已收到，我们会尽快处理"); }},
    {FrameCommand::ChasingChanged, TellOfChasing},
};
// clang-format on

class FrameCommands final : public PlayerFeature {
public:
    using PlayerFeature::PlayerFeature;

private:
    // Looks the command up in the table and runs the first row that matches. Commands without a
    // row are ignored here.
    void OnFrameCommand(FrameCommand command, WPARAM wParam, LPARAM lParam) override {
        const auto row = std::ranges::find(kActions, command, &Action::command);
        if (row != std::end(kActions)) row->run(m_player, wParam, lParam);
    }
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeFrameCommands(IPlayerWindow& player) {
    return std::make_unique<FrameCommands>(player);
}
