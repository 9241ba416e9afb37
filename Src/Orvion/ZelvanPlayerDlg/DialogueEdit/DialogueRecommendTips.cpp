#include "Src/Orvion/ZelvanPlayerDlg/DialogueEdit/DialogueRecommendTips.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/YW/Framework.h"
#include "Windows/Files.h"

namespace {

enum Timer : UINT { kCloseTimer = 100, kFollowTimer };
constexpr const wchar_t *kSection = L"DialogueRecommend", *kKey = L"ShowTips";
constexpr LONG kLeftOfButton = 92;

// clang-format off
constexpr ElementLayout kLayout{.kind = Kind::Popup, .name = L"DialogueRecommendTips", .size = {245, 97},
                                .background = {.image = L"platformres:ctrlbar_btn\\DialogueRecommendTipsBg.png"}, .transparent = true, .children = {
    {.kind = Kind::Static, .position = {84, 24}, .size = {147, 0}, .text = L"台词是否打动你？快来制作台词拼图分享给小伙伴吧~", .textColor = 0xFFFFFFFF, .multiLine = true},
}};
// clang-format on

CString GetUserFile() {
    return GetAppDataPath() + L"user.ini";
}

bool IsPlayerAboveMainWindow() {
    const HWND player = business::GetZelvanPlayerDlgHwnd(), main = business::GetZelvanDlgHwnd();
    for (HWND window = GetTopWindow(nullptr); window; window = GetWindow(window, GW_HWNDNEXT))
        if ((window == player || window == main) && XJ_IsWindowVisible(window)) return window == player;
    return false;
}

}  // namespace

void CDialogueRecommendTips::Offer(HWND owner, IYWElement* button) {
    static bool offeredInThisProcess = false;
    if (offeredInThisProcess || GetPrivateProfileIntW(kSection, kKey, 0, GetUserFile()) != 0) return;
    m_anchor.Attach(button);
    if (!m_anchor.GetHostHwnd()) return;  // a page draws the bar
    offeredInThisProcess = true;
    if (!CreateFromLayout(owner, kLayout)) return;
    SetInterval(kFollowTimer, 50);
    UpdatePosition();
}

void CDialogueRecommendTips::OnTimer(UINT id) {
    id == kCloseTimer ? DestroyWindow() : UpdatePosition();
}

void CDialogueRecommendTips::UpdatePosition() {
    const bool shown = IsWindowVisible();
    // A bar that floats over the video comes and goes with its button.
    if (m_anchor.IsHidden() || (shown && !m_anchor.IsShown())) return DestroyWindow();
    if (!m_anchor.IsEnabled() || !m_anchor.IsShown() || (!shown && !IsPlayerAboveMainWindow())) return;
    RECT button = m_anchor.GetScreenRect();
    Util::YW::DPI::UnscaleRECT(button);
    SetPosition(button.left - kLeftOfButton, button.top - GetSize().cy);
    if (shown) return;
    SetTimeout(kCloseTimer, 5000);
    ShowWindow(SW_SHOWNOACTIVATE);
    WritePrivateProfileStringW(kSection, kKey, L"1", GetUserFile());
}
