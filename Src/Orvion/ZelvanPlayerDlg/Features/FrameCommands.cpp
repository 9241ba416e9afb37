// Small actions that other modules ask of the player's window. Commands for a window of a feature are that feature's.
#include "Src/Include/Player/DesktopPendant.h"
#include "Src/Include/Player/PlayerFeature.h"
#include "Src/Include/Player/PlayerTips.h"

namespace {

void Announce(IPlayerWindow& player, const wchar_t* text) {
    if (IPlayerTips* tips = player.Find<IPlayerTips>()) tips->ShowNotice(NoticePlace::Center, text);
}

void ToggleTopMost(IPlayerWindow& player, WPARAM, LPARAM) {
    player.ToggleTopMost();
    Announce(player, player.GetView().topmost ? L"总在最前" : L"取消在最前");
}

// The high-quality player changes over, whichever of the two commands it gets.
void LeaveMiniMode(IPlayerWindow& player, WPARAM, LPARAM) {
    if (player.GetView().highQuality && player.GetView().mode != WindowMode::Tiny)
        player.EnterMiniMode();
    else
        player.LeaveMiniMode();
}

void EnterMiniMode(IPlayerWindow& player, WPARAM, LPARAM) {
    if (IsMiniModeJumpToPendant(player)) {
        PlayVideoInDesktopPendant(player);
        player.CloseByUser();
    } else if (player.GetView().mode == WindowMode::Tiny) {
        player.LeaveMiniMode();
    } else {
        player.EnterMiniMode();
    }
}

void TellOfChasing(IPlayerWindow& player, WPARAM ended, LPARAM) {
    Announce(player, ended ? L"取消在追成功" : L"已预约/加追成功，可前往右上角头像-我的加追中查看已预约/加追内容");
}

struct FrameCommand {
    UINT id;
    void (*run)(IPlayerWindow& player, WPARAM wParam, LPARAM lParam);
};

// clang-format off
constexpr FrameCommand kCommands[] = {
    {116, ToggleTopMost},
    {435, EnterMiniMode},
    {436, LeaveMiniMode},
    {437, [](IPlayerWindow& player, WPARAM added, LPARAM) { Announce(player, added ? L"已收藏" : L"已从收藏中删除"); }},
    {439, [](IPlayerWindow& player, WPARAM, LPARAM goesOn) { if (!goesOn) player.Execute(CommandId::Stop); }},
    {440, [](IPlayerWindow& player, WPARAM on, LPARAM) { if (auto* control = player.GetPlayCtrl()) control->SetSingleLoop(static_cast<LONG>(on)); }},
    {442, [](IPlayerWindow& player, WPARAM, LPARAM) { if (ICtrl* media = player.GetMediaCtrl()) media->RefreshLocalPlayNext(); }},
    {448, [](IPlayerWindow& player, WPARAM, LPARAM) { Announce(player, L"举报已收到，我们会尽快处理"); }},
    {449, TellOfChasing},
};
// clang-format on

class FrameCommands final : public PlayerFeature {
public:
    using PlayerFeature::PlayerFeature;

private:
    void OnFrameCommand(UINT command, WPARAM wParam, LPARAM lParam) override {
        const auto row = std::ranges::find(kCommands, command, &FrameCommand::id);
        if (row != std::end(kCommands)) row->run(m_player, wParam, lParam);
    }
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeFrameCommands(IPlayerWindow& player) {
    return std::make_unique<FrameCommands>(player);
}
