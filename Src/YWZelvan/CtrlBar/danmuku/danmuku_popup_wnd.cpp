#include "Src/YWZelvan/CtrlBar/danmuku/danmuku_popup_wnd.h"

#include "Client/Mercato/Mercato.h"
#include "Client/YW/Framework.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/YWZelvan/CtrlBar/danmuku/DanmuLook.h"

namespace Danmuku::ui {
namespace {

constexpr LONG kGapToAnchor = 20, kPromptHeight = 364;

// In the order of the states.
constexpr const wchar_t* kPages[] = {L"loading_frm", L"load_err_frm", L"data_content_frm", L"vip_prompt_frm"};

}  // namespace

void danmuku_popup_wnd::Create() {
    constexpr FontLayout kNoteFont{.points = 9, .weight = 500};
    // clang-format off
    const bool created = CreateFromLayout(business::GetZelvanPlayerDlgHwnd(), {
        .kind = Kind::Popup, .name = m_look.name, .size = m_look.size, .background = {.color = 0xFF40404A, .corners = {6, 6}},
        .transparent = true, .children = {
            {.name = L"loading_frm", .fillParent = true, .children = {
                {.kind = Kind::Static, .anchor = Anchor::Center, .text = m_look.loadingText, .textColor = kDanmuNoteColor, .font = kNoteFont},
            }},
            {.name = L"load_err_frm", .fillParent = true, .children = {
                {.kind = Kind::StackPanel, .anchor = Anchor::Center, .orientation = Orientation::Horizontal, .children = {
                    {.kind = Kind::ImageStatic, .anchor = Anchor::Center, .text = DANMU_PICTURE(L"icon-prompt.svg")},
                    {.kind = Kind::Static, .anchor = Anchor::Center, .margin = {4, 0, 0, 0}, .text = m_look.errorText,
                     .textColor = kDanmuNoteColor, .font = kNoteFont},
                }},
            }},
            {.name = L"data_content_frm", .fillParent = true},
            {.name = L"vip_prompt_frm", .fillParent = true},
        }});
    // clang-format on
    if (!created) return;
    ModifyStyleEx(0, WS_EX_TOOLWINDOW);
    m_prompt.Create(FindElement(m_pWnd, L"vip_prompt_frm"), [this] { SetLoading(); });
    CreateContent(FindElement(m_pWnd, L"data_content_frm"));
}

void danmuku_popup_wnd::Show(bool show) {
    if (m_state == State::vip_prompt ? !show : HasData()) m_state = State::content;
    if (show && !m_pWnd) Create();
    if (!m_pWnd) return;
    if (show) {
        for (const wchar_t* page : kPages) CQJYWFrame(m_pWnd, page).SetHidden(page != kPages[static_cast<int>(m_state)]);
        UpdatePosition();
    }
    ShowWindow(show ? SW_SHOWNOACTIVATE : SW_HIDE);
}

void danmuku_popup_wnd::SetState(State state) {
    if (std::exchange(m_state, state) != state && IsWindowVisible()) Show(true);
}

bool danmuku_popup_wnd::Admits(unsigned requiredLevel) {
    if (GetDanmuVipLevel() >= requiredLevel) return true;
    m_prompt.ShowPrompt(requiredLevel);
    SetState(State::vip_prompt);
    return false;
}

void danmuku_popup_wnd::UpdatePosition() {
    const RECT anchor = GetAnchorRect();
    SIZE size{m_look.size.cx, m_state == State::vip_prompt ? kPromptHeight : m_look.size.cy};
    Util::YW::DPI::ScaleSIZE(size);
    const POINT corner{(anchor.left + anchor.right) / 2 - size.cx / 2,
                       anchor.top - Util::YW::DPI::ScaleX(kGapToAnchor) - size.cy};
    SetWindowRect(KeepOnScreen(RectAt(corner, size), anchor), ZOrder::Top);
}

bool danmuku_popup_wnd::IsHovered() const {
    const RECT anchor = GetAnchorRect();
    RECT popup = GetWindowRect();
    popup.top = std::min(popup.top, anchor.bottom);
    popup.bottom = std::max(popup.bottom, anchor.top);
    return IsCursorIn(anchor) || (IsWindowVisible() && IsCursorIn(popup));
}

}  // namespace Danmuku::ui
