#include "Src/YWZelvan/RightPanel/PanelWindowButtons.h"

#include "Src/Include/PlayStat/ClickReports.h"
#include "Windows/Desktop.h"
#include "Windows/Messages.h"

#define FACES(name)                                                                                                \
    {L"platformres:localRightList\\window-" name ".svg", L"platformres:localRightList\\window-" name "-hover.svg", \
     L"platformres:localRightList\\window-" name "-hover.svg"}

void PanelWindowButtons::Create(IYWElement* bar) {
    if (!m_bar.Attach(bar)) return;
    const CString name = m_bar.GetName(), minimize = name + L"Minimize", maximize = name + L"Maximize", close = name + L"Close";
    // clang-format off
    BuildLayout(bar, {.dock = Dock::Right, .size = {162, 22}, .children = {
        {.kind = Kind::Button, .name = minimize, .position = {16, 12}, .size = {22, 22}, .images = FACES("minimize")},
        {.kind = Kind::Button, .name = maximize, .position = {70, 12}, .size = {22, 22}, .images = FACES("maximize"),
         .checkedImages = FACES("restore")},
        {.kind = Kind::Button, .name = close, .position = {124, 12}, .size = {22, 22}, .images = FACES("close")},
    }});
    // clang-format on
    m_minimize.Attach(bar, minimize, [this] { Run(CommandId::Minimize, 323, L"最小化"); });
    m_maximize.Attach(bar, maximize,
                      [this] { Run(IsZoomed(m_player.GetHwnd()) ? CommandId::Restore : CommandId::Maximize, 392, L"最大化"); });
    m_close.Attach(bar, close, [this] { Run(CommandId::ClosePlayer, 391, L"关闭"); });
    m_player.AddFollower(this);
    FollowView();
}

void PanelWindowButtons::FollowView() {
    const PlayerView& view = m_player.GetView();
    m_bar.SetHidden(!view.highQuality || !view.panelDocked);
    m_maximize.SetCheck(view.maximized);
}

void PanelWindowButtons::Run(CommandId command, DWORD actionId, const wchar_t* report) {
    const CComPtr<ICtrl> media = m_player.GetMediaCtrl();
    if (!media) return;
    if (command == CommandId::ClosePlayer) {
        media->SetWindowHint(WINDOWHINT_CLOSING);
        PostMessageW(m_player.GetHwnd(), WM_CLOSE, 0, 0);
    } else {
        media->ExecuteCommand(command);
    }
    ReportActionId(actionId);
    ReportPageInfo().Report(report, kClickEvent, L"player");
}
