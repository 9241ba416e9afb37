#include "Src/YWZelvan/CtrlBar/StarsInfoWnd.h"

#include "Client/Mercato/Mercato.h"
#include "Client/Scribo/Log.h"
#include "Client/YW/Framework.h"
#include "Src/Include/Services/Json.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWFrame.h"

namespace {

constexpr int kRowHeight = 40, kMostRows = 5, kNameWidth = 78;
constexpr SIZE kFullSize{160, 240};

// clang-format off
constexpr ElementLayout kStarsInfo{
    .kind = Kind::Popup, .name = L"StarsInfo", .size = kFullSize, .background = {.image = L"platformres:ctrlbar_btn\\zuvi_starinfo_bg.gft"},
    .transparent = true, .children = {
        {.kind = Kind::ListView, .name = L"starsFrame", .margin = {13, 10, 13, 15}, .fillParent = true,
         .scrollBarStyle = L"channeltab_scrollbar", .rowHeight = kRowHeight},
    }};
// clang-format on

}  // namespace

void CStarsInfoWnd::Create() {
    if (!CreateFromLayout(business::GetZelvanPlayerDlgHwnd(), kStarsInfo)) return;
    ModifyStyleEx(0, WS_EX_TOOLWINDOW);
    m_events.Listen(m_pWnd, YWE_MOUSELEAVE, [this](IYWElement*, IQKData*) { m_onPointerLeft(); });
    m_list.Attach(m_pWnd, L"starsFrame");
    m_list.SetItemTemplate(L"platformxtml:ZelvanControlWnd.xml|StarsInfoFrame");
    m_list.SetScrollStep(kRowHeight);
    m_list.WhenRowShown([this](int row, IYWElement* frame) { FillRow(row, frame); });
    m_list.WhenClickedInRow(L"btn_item_click", [this](int row) { Choose(row); });
    m_list.WhenHotRowChanged([this](int row, int before) {
        m_pointerRow = row;
        m_list.UpdateItem(before);
        m_list.UpdateItem(row);
    });
}

void CStarsInfoWnd::LoadData() {
    m_list.ClearItems();
    m_stars.clear();
    m_selected = 0;
    const Json::Value info = ParseJson(business::GetCommonInfo(L"live_star_latest")).value_or(Json::Value());
    for (const Json::Value& star : JsonItems(info, "stars"))
        if (star.isObject()) m_stars.emplace_back(JsonText(star, "name"), JsonText(star, "pic"));
}

void CStarsInfoWnd::ShowInfo(POINT above) {
    using Util::YW::DPI::ScaleX;
    LoadData();
    if (m_stars.empty()) return Hide();
    if (!m_pWnd) Create();
    const int emptyRows = std::max(kMostRows - static_cast<int>(m_stars.size()), 0);
    const LONG height = ScaleX(kFullSize.cy) - ScaleX(kRowHeight) * emptyRows;
    const RECT wanted = RectAt({above.x - ScaleX(31), above.y - height + ScaleX(10)}, {ScaleX(kFullSize.cx), height});
    SetWindowRect(KeepOnScreen(wanted, above), ZOrder::Top);
    m_list.SetItemCount(m_stars.size());
    ShowWindow(SW_SHOWNOACTIVATE);
}

void CStarsInfoWnd::FillRow(int row, IYWElement* frame) {
    Star& star = m_stars[row];
    const bool isHot = row == m_selected || row == m_pointerRow;
    CQJYWImageStatic(frame, L"starPic")
        .SetPicture(star.pictureFile.IsEmpty() ? L"platformres:personalcenter\\bg_normal.svg" : star.pictureFile.Str().c_str());
    CQJYWFrame(frame, L"frm_circle")
        .SetBackgroundImage(isHot ? L"platformres:zuvi\\star_hover.svg" : L"platformres:zuvi\\star_nor.svg");
    CQJYWPlainButton name(frame, L"starname");
    name.SetText(star.name);
    name.SetSize(kNameWidth, 0);
    name.SetTextColor(isHot ? 0xFFFF00A0 : 0xFFFFFFFF);
    CQJYWPlainButton button(frame, L"btn_item_click");
    button.SetTooltip(star.name);
    button.SetHotState(row == m_selected);

    if (std::exchange(star.isPictureAsked, true)) return;
    if (star.pictureUrl.IsEmpty()) LogInfo(L"[%s]没有normal图片url", L"CStarsListCtrlItem::GetPicPath");
    star.picture.Load(nullptr, star.pictureUrl, [this, row](const CString& file) {
        m_stars[row].pictureFile = file;
        m_list.UpdateItem(row);
    });
}

void CStarsInfoWnd::OnKeyDown(int key) {
    switch (key) {
        case VK_RETURN: return Choose(m_selected);
        case VK_UP: return MoveSelection(-1);
        case VK_DOWN: return MoveSelection(1);
        default: return Hide();
    }
}

// A pointer that has moved to another row takes the selection with it.
void CStarsInfoWnd::MoveSelection(int step) {
    const bool followsPointer = std::exchange(m_pointerRowAtKey, m_pointerRow) != m_pointerRow && m_pointerRow >= 0;
    const int count = static_cast<int>(m_stars.size());
    const int before = std::exchange(m_selected, ((followsPointer ? m_pointerRow : m_selected) + step + count) % count);
    m_list.EnsureItemVisible(m_selected);
    m_list.UpdateItem(before);
    m_list.UpdateItem(m_selected);
}

void CStarsInfoWnd::Choose(int row) {
    m_onSelected(m_stars[row].name);
    Hide();
}
