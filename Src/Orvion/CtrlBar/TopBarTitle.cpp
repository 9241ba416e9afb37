#include "Src/Orvion/CtrlBar/TopBarTitle.h"

#include <algorithm>

namespace {

using enum TopBarLook;

constexpr int kPriority = 4;  // before every button that may give way
constexpr LONG kNarrowest = 68, kWidest = 820;
constexpr LONG kLeastRoom = 88, kLeastRoomOverVideo = 98, kSpare = 20, kSpareOverVideo = 30;
constexpr LONG kMarginForRotationLogo = 40, kLogoGap = 6, kLogoHeight = 20;
constexpr LONG kButtonGap = 10, kRecoil = 45;  // a title that meets the buttons steps back by half of the latter
constexpr float kWidestLogoRatio = 20;

RECT GetTitleMargin(TopBarLook look, bool afterRotationLogo) {
    RECT margin = look == Compact ? RECT{-120, -5, 2, 0} : look == FullScreen ? RECT{0, 3, 10, 0} : RECT{0, 4, 2, 0};
    if (afterRotationLogo) margin.left = kMarginForRotationLogo;
    return margin;
}

template <class Element>
LONG GetShownWidth(const Element& element) {
    return element.IsHidden() ? 0 : element.GetSize().cx;
}

}  // namespace

void TopBarTitle::Attach(IYWElement* bar) {
    m_bar = bar;
    m_home = FindElement(bar, L"Btn_Awaken");
    m_clock = FindElement(bar, L"system_time");
    m_leftPanel.Attach(bar, L"LeftPanel");
    m_rightPanel.Attach(bar, L"RightPanel");
    m_rightPanel.ListenToMessage(YWM_SIZECHANGED, [this](const tagBaseArg&) { return LayoutTitleArea(), false; });
    m_rotationLogo.Attach(bar, L"frm_live_rotation_logo");
    m_text.Attach(bar, L"ctrl_program_name");
    m_tailLogo.Attach(bar, L"live_tail_logo");

    // It has its say about the buttons also while there is no text.
    m_widths.AddManagedObject(
        m_text.Get(), kPriority, [this](bool) { ApplyTitleWidth(); }, [this] { return GetTitleWantedWidth(); });
    m_widths.SetObjectHidden(m_text.Get(), false);
    m_text.SetHidden(true);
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
    m_text.SetHidden(!show);
    Fit();
}

void TopBarTitle::ShowRotationLogo(bool show) {
    if (std::exchange(m_hasRotationLogo, show) != show) Fit();
}

void TopBarTitle::SetTailLogo(const CString& pictureUrl, float ratio) {
    if (pictureUrl == m_tailUrl && m_hasTailLogo) return;
    m_tailUrl = pictureUrl;
    m_hasTailLogo = false;
    m_tailPicture.Cancel();
    Fit();
    if (!(ratio > 0)) return;
    m_tailLogo.SetSize(static_cast<LONG>(kLogoHeight * std::min(ratio, kWidestLogoRatio)), kLogoHeight);
    m_tailPicture.Load(m_tailLogo.Get(), pictureUrl, [this](const CString& file) {
        m_hasTailLogo = !file.IsEmpty();
        Fit();
    });
}

void TopBarTitle::Arrange(const TopBarShape& shape) {
    if (shape.look != m_shape.look) m_text.SetFontSize(shape.look == Compact ? 10 : 12);
    m_shape = shape;
    Fit();
}

// The title asks for its width, the buttons that then have no room go, and it takes its place between the rest.
void TopBarTitle::Fit() {
    m_rotationLogo.SetHidden(!m_hasRotationLogo || m_shape.look == Compact);
    m_tailLogo.SetHidden(!m_hasTailLogo || m_shape.look == Compact);
    m_widths.AdjustFrame(m_shape.width);
    LayoutTitleArea();
}

// What the buttons on the right leave of their half of the bar.
LONG TopBarTitle::GetRoomRightOfMiddle() const {
    return m_shape.width / 2 - m_widths.GetManagedObjectsWidth({m_text.Get(), m_home, m_clock}, true);
}

LONG TopBarTitle::GetTitleAvailableWidth() const {
    const LONG besideButtons = m_shape.width - m_widths.GetManagedObjectsWidth({m_text.Get()}, true);
    if (m_shape.look != Normal) return std::max(kLeastRoomOverVideo, besideButtons);
    const LONG room = (m_shape.panelWidth > 0 ? besideButtons : 2 * GetRoomRightOfMiddle()) - kSpare;
    return std::max(kLeastRoom, room) - GetShownWidth(m_rotationLogo) - GetShownWidth(m_tailLogo);
}

// Without a panel it claims all of the left half, so that buttons go before it has to leave the middle.
LONG TopBarTitle::GetTitleWantedWidth() const {
    if (m_shape.look == Compact) return GetShownWidth(m_text);
    if (m_shape.panelWidth > 0) return GetTitleAvailableWidth();
    return std::max(kLeastRoom / 2, GetRoomRightOfMiddle() - kSpare) + m_shape.width / 2 - m_leftPanel.GetSize().cx;
}

void TopBarTitle::ApplyTitleWidth() {
    const LONG before = m_shape.look == Normal ? GetTitleMargin(Normal, m_hasRotationLogo).left : kSpareOverVideo;
    const LONG width = GetTitleAvailableWidth() - before;
    m_widest = std::clamp(width, kNarrowest, kWidest);
    m_text.SetWidth(m_widest);
    m_widths.SetObjectPriority(m_text.Get(), width > kNarrowest ? kPriority : 0);
}

// Centred over the video between its margins, and moved or cut where it or a logo would meet a button.
void TopBarTitle::LayoutTitleArea() {
    if (m_widest == 0) return;
    m_text.SetWidth(m_widest);
    const LONG logo = GetShownWidth(m_rotationLogo), tail = GetShownWidth(m_tailLogo);
    const LONG tailShift = std::max(0, tail - kLogoGap), tailGap = tailShift / 2;
    const LONG buttons = m_shape.width - m_rightPanel.GetSize().cx - kButtonGap;
    const LONG left = m_leftPanel.GetSize().cx + (logo ? logo + kLogoGap : 0), right = buttons - tail;
    const LONG width = std::max(1, std::min(m_text.GetSize().cx, right - left));

    const RECT margin = GetTitleMargin(m_shape.look, logo > 0);
    LONG x = (m_shape.width - m_shape.panelWidth - tailShift + margin.left - margin.right - width) / 2;
    if (const LONG overlap = x + width - buttons; overlap >= 0 && !logo) x -= (overlap + kRecoil) / 2;
    x = std::max(left, std::min(x, right - width));

    m_bar->BeginUpdate();
    m_text.SetWidth(width);
    m_text.SetMargin({x, margin.top, 0, 0});
    m_rotationLogo.SetMargin({x - kLogoGap - logo, m_rotationLogo.GetMargin().top, 0, 0});
    m_tailLogo.SetMargin({std::min(x + width + tailGap, right), m_tailLogo.GetMargin().top, 0, 0});
    m_bar->EndUpdate();
}
