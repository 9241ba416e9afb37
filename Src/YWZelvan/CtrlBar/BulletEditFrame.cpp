#include "Src/YWZelvan/CtrlBar/BulletEditFrame.h"

#include "Src/Include/Services/CurrentUser.h"
#include "Src/YWWrapper/CtrlFrameMgr.h"
#include "Src/YWZelvan/CtrlBar/danmuku/DanmuLook.h"

namespace {

constexpr LONG kFoldedWidth = 84, kOpenWidth = 372, kHeight = 40, kLeastBarWidth = 631;
// The bar's other buttons make way until there is room to unfold it or, when it is open, for the role. Hidden it makes way for
// those on the right alone: one on the left would push the danmu switch away from under the pointer.
constexpr int kFoldedPriority = 21, kNeededPriority = 1, kHiddenPriority = 65;

#define BULLET(file) L"platformres:ctrlbar_btn\\bullet\\" file
// clang-format off
constexpr ElementLayout kBulletEdit{
    .name = L"frmBulletEdit", .anchor = Anchor::LeftCenter, .size = {kFoldedWidth, kHeight}, .hidden = true, .children = {
        {.kind = Kind::Button, .name = L"btnPlaceHolder", .anchor = Anchor::Center, .mouseTransparent = true},
        {.kind = Kind::Button, .name = L"btnShowBulletEdit", .anchor = Anchor::LeftCenter, .text = L"发弹幕",
         .textColors = {kDanmuNoteColor, 0xFFFFFFFF, 0xFFFFFFFF}, .images = {BULLET(L"bg_fadanmu.svg")}, .icons = {BULLET(L"icon_fadangmu.svg")},
         .tooltip = L"发弹幕", .cursor = L"hand"},
        {.kind = Kind::Button, .name = L"btnHideBulletEdit", .anchor = Anchor::LeftCenter, .margin = {11, 0, 0, 2}, .zOrder = 1,
         .images = {BULLET(L"icon_fadangmu.svg")}, .cursor = L"hand", .hidden = true},
    }};
// clang-format on
#undef BULLET

}  // namespace

CBulletEditFrame::CBulletEditFrame(IYWElement* row, CCtrlFrameMgr& widths, CComPtr<ICtrl> mediaCtrl,
                                   std::function<void()> relayout)
    : m_widths(widths), m_relayout(std::move(relayout)), m_inputBar(std::move(mediaCtrl)) {
    CreateFromLayout(row, kBulletEdit);
    m_placeHolder.Attach(Get(), L"btnPlaceHolder");
    m_show.Attach(Get(), L"btnShowBulletEdit", [this] { OnFoldClick(true); });
    m_hide.Attach(Get(), L"btnHideBulletEdit", [this] { OnFoldClick(false); });
    // The area itself is never dropped for lack of width; the place holder claims its room.
    m_widths.AddManagedObject(m_placeHolder.Get(), kFoldedPriority, {}, [this] {
        const RECT margin = GetMargin();
        return margin.left + (m_open ? CBulletCurtainFrame::kLeastWidthForRole : kFoldedWidth) + margin.right;
    });
}

void CBulletEditFrame::FollowSwitch(bool danmuOn) {
    m_danmuOn = danmuOn;
    const bool wasHidden = IsHidden();
    UpdateVisibility();
    if (IsHidden() != wasHidden) m_relayout();
}

void CBulletEditFrame::FollowBar(LONG width, const RECT& margin) {
    const bool hasRoom = width >= kLeastBarWidth;
    if (std::exchange(m_hasRoom, hasRoom) != hasRoom) UpdateVisibility();
    SetMargin(margin);
}

void CBulletEditFrame::FitRow(LONG barWidth) {
    const auto fitsWith = [&](int priority) {
        m_widths.SetObjectPriority(m_placeHolder.Get(), priority);
        m_widths.AdjustFrame(barWidth);
        return !m_placeHolder.IsHidden();
    };
    m_lacksRoom = !fitsWith(IsHidden() ? kHiddenPriority : kFoldedPriority) && !IsHidden();
    if (m_lacksRoom) fitsWith(kNeededPriority);
    const RECT margin = GetMargin();
    const LONG room = barWidth - m_widths.GetManagedObjectsWidth({m_placeHolder.Get()}, false) - margin.left - margin.right;
    const LONG openWidth = std::clamp(room, kFoldedWidth, kOpenWidth);
    SetSize(m_open ? openWidth : kFoldedWidth, kHeight);
    if (m_open) m_inputBar.FollowWidth(openWidth);
}

// Members of a family account do not write danmu.
void CBulletEditFrame::UpdateVisibility() {
    const bool shows = m_danmuOn && m_hasRoom && !IsFamilySubIdentity();
    SetHidden(!shows);
    if (shows)
        ReportExposure(kDanmuEditBox);
    else
        SetOpen(false);
}

void CBulletEditFrame::SetOpen(bool open) {
    m_open = open;
    m_show.SetHidden(open);
    m_hide.SetHidden(!open);
    m_inputBar.Show(open);
}

void CBulletEditFrame::OnFoldClick(bool open) {
    AttachCurtainFrame();
    SetOpen(open);
    m_relayout();
    ReportDanmuClick(open ? L"点击发弹幕button" : L"收起弹幕编辑框");
}
