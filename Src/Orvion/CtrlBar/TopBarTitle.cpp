#include "Src/Orvion/CtrlBar/TopBarTitle.h"

#include <algorithm>

namespace {

constexpr LONG kWidest = 820, kCompactShift = 60, kLogoHeight = 20;
constexpr float kWidestLogoRatio = 20;

}  // namespace

void TopBarTitle::Attach(IYWElement* bar) {
    m_bar = bar;
    m_leftPanel.Attach(bar, L"LeftPanel");
    m_rightPanel.Attach(bar, L"RightPanel");
    m_rightPanel.ListenToMessage(YWM_SIZECHANGED, [this](const tagBaseArg&) { return Layout(), false; });
    m_rotationLogo.Attach(bar, L"frm_live_rotation_logo");
    m_text.Attach(bar, L"ctrl_program_name");
    m_tailLogo.Attach(bar, L"live_tail_logo");
}

void TopBarTitle::Clear() {
    ShowRotationLogo(false);
    SetTailLogo({}, 0);
    SetText({});
}

void TopBarTitle::SetText(const CString& text) {
    m_text.SetText(text);
    m_text.SetTooltip(text);
    Show(!text.IsEmpty());
}

void TopBarTitle::Show(bool show) {
    m_shown = show;
    Layout();
}

void TopBarTitle::SetCompact(bool compact) {
    if (std::exchange(m_compact, compact) != compact) m_text.SetFontSize(compact ? 10 : 12);
}

void TopBarTitle::ShowRotationLogo(bool show) {
    if (std::exchange(m_hasRotationLogo, show) != show) Layout();
}

void TopBarTitle::SetTailLogo(const CString& pictureUrl, float ratio) {
    if (pictureUrl == m_tailUrl) return;
    m_tailUrl = pictureUrl;
    m_hasTailLogo = false;
    m_tailPicture.Cancel();
    Layout();
    if (!(ratio > 0)) return;
    m_tailLogo.SetSize(static_cast<LONG>(kLogoHeight * std::min(ratio, kWidestLogoRatio)), kLogoHeight);
    m_tailPicture.Load(m_tailLogo.Get(), pictureUrl, [this](const CString& file) {
        m_hasTailLogo = !file.IsEmpty();
        Layout();
    });
}

// Over the middle of the video where there is room, else as near to it as the neighbours allow; cut before it meets them, and
// gone when they leave it no room for a word.
void TopBarTitle::Layout() {
    if (!m_bar) return;
    m_bar->BeginUpdate();
    m_rotationLogo.SetHidden(!m_hasRotationLogo || m_compact);
    m_tailLogo.SetHidden(!m_hasTailLogo || m_compact);
    m_text.SetWidth(kWidest);
    m_bar->EndUpdate();

    SIZE bar;
    m_bar->GetSize(&bar);
    const LONG logo = m_rotationLogo.IsHidden() ? 0 : m_rotationLogo.GetSize().cx;
    const LONG tail = m_tailLogo.IsHidden() ? 0 : m_tailLogo.GetSize().cx + kGap / 2;
    const LONG left = m_leftPanel.GetSize().cx + kGap + logo, right = bar.cx - m_rightPanel.GetSize().cx - kGap - tail;
    const LONG room = std::clamp<LONG>(right - left, 0, kWidest), width = std::min(m_text.GetSize().cx, room);
    const LONG x =
        std::clamp((bar.cx - m_panelWidth - width) / 2 - (m_compact ? kCompactShift : 0), left, std::max(left, right - width));

    m_bar->BeginUpdate();
    m_text.SetHidden(!m_shown || room < kLeastWidth);
    m_text.SetWidth(std::max<LONG>(width, 1));
    m_text.SetMargin({x, 0, 0, 0});
    m_rotationLogo.SetMargin({x - logo, 0, 0, 0});
    m_tailLogo.SetMargin({x + width + kGap / 2, 0, 0, 0});
    m_bar->EndUpdate();
}
