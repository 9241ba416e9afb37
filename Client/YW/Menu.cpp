/*
 * Shows popup menus with further menus beside their items. Items turn mouse messages into PointAt
 * and Choose of their menu, and keys come in through HandleMessage; both mark items and open or
 * close further menus through SetCurrent. Choose notes the item in the outermost menu and hides
 * it; TrackPopupMenu then tells the listener and destroys the menu. m_current is the marked item
 * and m_opened the one whose menu was opened; they differ while the pointer crosses other items.
 */
#include "Client/YW/Menu.h"

#include "Client/YW/Framework.h"
#include "Windows/HitTest.h"
#include "Windows/Messages.h"

#include <algorithm>

namespace {

constexpr ARGB kBackColor = 0xFF2E2E36, kBorderColor = 0xFF45454F, kMarkColor = 0xFF45454F;
constexpr LONG kRowHeight = 30, kSeparatorHeight = 9;
constexpr LONG kTextLeft = 34, kTextRight = 28;  // room for icon or tick, and for the arrow to a further menu
constexpr LONG kFrame = 5;
constexpr UINT_PTR kStayTimer = 2;  // 1 is for tooltips
constexpr UINT kStayMs = 400;

}  // namespace

// Items.

HRESULT MenuItemElement::FindOwnInterface(REFIID iid, void** out) {
    return iid == IYWMenuItem::Iid ? FindInterface<IYWMenuItem>(this, iid, out) : Element::FindOwnInterface(iid, out);
}

HRESULT MenuItemElement::SetItemText(const wchar_t* text, BOOL) {
    return Change(m_text, text ? text : L"", Effect::Layout);
}

HRESULT MenuItemElement::SetItemIcon(const wchar_t* path) {
    return ChangeObject(m_icon, MakeImage(path).Get(), Effect::Repaint);
}

HRESULT MenuItemElement::SetSubMenu(IYWMenu* menu) {
    // Null, or a menu of another class, leaves the item without a further menu.
    return Change(m_subMenu, dynamic_cast<MenuElement*>(menu), Effect::Repaint);
}

MenuElement* MenuItemElement::Menu() const {
    // Null as long as the item is not in a menu's window, so callers have to test it.
    return dynamic_cast<MenuElement*>(Window());
}

HRESULT MenuItemElement::HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) {
    // Held for the whole call, since Choose may hide the menu and set off its end.
    const CComPtr<MenuElement> menu = Menu();
    if (menu && message->id == YWM_MOUSEENTER) menu->PointAt(this);
    if (menu && message->id == YWM_MOUSELEAVE) menu->PointAt(nullptr);
    if (menu && message->id == YWM_CLICK) menu->Choose(*this);
    return Element::HandleMessage(target, message, a, b, c);
}

SIZE MenuItemElement::MeasureContent(LONG, LONG) {
    // A separator at the very end of the menu takes no height, so no line is left below the last
    // item.
    if (m_isSeparator) return {0, Menu() && Menu()->EndsWith(*this) ? 0 : kSeparatorHeight};
    // A text 100 wide needs 34 + 100 + 28 = 162. An icon size above 30 makes the row higher, but
    // its width does not move the text.
    return {kTextLeft + MeasureLine(nullptr, m_text).cx + kTextRight, std::max(kRowHeight, m_iconSize.cy)};
}

void MenuItemElement::Paint(Painter& painter) {
    const SIZE size = Size();
    if (m_isSeparator) {
        painter.Fill(painter.ToPixels({kFrame, size.cy / 2, size.cx - kFrame, size.cy / 2 + 1}), kBorderColor);
        return;
    }
    if (Menu() && Menu()->Current() == this) painter.Fill(painter.Area(), kMarkColor);
    // The tick takes the icon's place: a checked item does not show its icon.
    if (m_checked) {
        DrawLine(painter, {0, 0, kTextLeft, size.cy}, nullptr, L"✓", kDefaultTextColor, TextAlign::Center);
    } else if (m_icon) {
        SIZE icon;
        m_icon->CalcSize(-1, -1, &icon);
        // Icons are shrunk to fit but not enlarged. One of 32 by 32 in a box of 16 by 30 gets the
        // factor 0.5 and becomes 16 by 16. The 1 avoids a division by zero for an empty image.
        const double fit =
            std::min({1.0, double(m_iconSize.cx) / std::max(icon.cx, 1), double(m_iconSize.cy) / std::max(icon.cy, 1)});
        icon = {static_cast<LONG>(icon.cx * fit), static_cast<LONG>(icon.cy * fit)};
        const LONG left = (kTextLeft - icon.cx) / 2, top = (size.cy - icon.cy) / 2;
        const RECT place{left, top, left + icon.cx, top + icon.cy};
        m_icon->DrawToTarget(&painter, &place);
    }
    DrawLine(painter, {kTextLeft, 0, size.cx - kTextRight, size.cy}, nullptr, m_text, kDefaultTextColor, TextAlign::Left);
    if (m_subMenu)
        DrawLine(painter, {size.cx - kTextRight, 0, size.cx, size.cy}, nullptr, L"›", kDefaultTextColor, TextAlign::Center);
}

// The menu.

MenuElement::MenuElement() {
    // The 1 keeps the items off the border line that Paint leaves around the background.
    SetPadding(1, kFrame, 1, kFrame);
}

HRESULT MenuElement::FindOwnInterface(REFIID iid, void** out) {
    return iid == IYWMenu::Iid ? FindInterface<IYWMenu>(this, iid, out) : PopupElement::FindOwnInterface(iid, out);
}

HRESULT MenuElement::CreateItem(IYWMenuItem** item) {
    return CComPtr<IYWMenuItem>(static_cast<IYWMenuItem*>(new MenuItemElement)).CopyTo(item);
}

HRESULT MenuElement::AppendItem(IYWMenuItem* item) {
    return AddChild(From(item), -1);
}

HRESULT MenuElement::SetNotifyTarget(IUnknown* listener, UINT id) {
    // Without a listener a choice still closes the menu, and Tell does nothing.
    m_listener = QueryFor<IYWEventListener>(listener);
    m_notifyId = id;
    return S_OK;
}

SIZE MenuElement::MeasureChildren(LONG, LONG) {
    SIZE needed;
    for (const auto& item : Children()) {
        // The menu is as wide as its widest item and as high as all of them together.
        const SIZE room = RoomOf(*item, kOwnLength, kOwnLength);
        needed = {std::max(needed.cx, room.cx), needed.cy + room.cy};
    }
    return needed;
}

void MenuElement::PlaceChildren(const RECT& area) {
    LONG top = area.top;
    for (const auto& item : Children()) {
        // Has to ask in the same way as MeasureChildren, or the items would not fill the measured
        // height exactly.
        const LONG bottom = top + RoomOf(*item, kOwnLength, kOwnLength).cy;
        PlaceChild(*item, {area.left, top, area.right, bottom}, {Hold::Stretch, Hold::Stretch});
        top = bottom;
    }
}

void MenuElement::Paint(Painter& painter) {
    painter.Fill(painter.Area(), kBorderColor);
    painter.Fill(painter.ToPixels({1, 1, Size().cx - 1, Size().cy - 1}), kBackColor);
}

// Right below the place or, where the screen ends, above it.
void MenuElement::MoveBeside(const RECT& place) {
    MONITORINFO monitor;
    GetMonitorInfoW(MonitorFromRect(&place, MONITOR_DEFAULTTONEAREST), &monitor);
    SIZE size;
    GetSize(&size);
    // The size is in layout units, while place and the monitor's work area are in pixels.
    Util::YW::DPI::ScaleSIZE(size);
    const RECT& room = monitor.rcWork;
    // Starts at the right edge of the place if there is room, else ends at its left edge. With a
    // work area up to 1920, a place from 1600 to 1800 and a width of 200, 2000 is too far, so x
    // becomes 1400. Vertically the tops are level or, near the bottom, the lower edges.
    const LONG x = place.right + size.cx <= room.right ? place.right : std::max(place.left - size.cx, room.left);
    const LONG y = place.top + size.cy <= room.bottom ? place.top : std::max(place.bottom - size.cy, room.top);
    SetWindowPos(Handle(), HWND_TOPMOST, x, y, 0, 0, SWP_NOSIZE | SWP_NOACTIVATE);
}

HRESULT MenuElement::TrackPopupMenu(int x, int y, UINT) {
    if (IsDestroyed()) return E_FAIL;
    // Keeps the menu alive while it is shown, whatever its handlers release.
    const CComPtr<MenuElement> self = this;
    MoveBeside({x, y, x, y});
    ShowUntilHidden();
    // m_chosen stays null if the menu was left without a choice, and then nobody is told. The item
    // is told before Destroy, while the menu still stands.
    if (m_chosen) Tell(*m_chosen);
    return Destroy();  // a menu serves for one showing
}

void MenuElement::Tell(MenuItemElement& item) {
    if (!m_listener) return;
    CComBSTR name;
    item.GetName(&name);
    CComPtr<IQKData> bag;
    Util::Data::CreateQKData(&bag);
    bag->SetString(L"name", name.Text());
    // The number given to SetNotifyTarget serves as the event, the item is the source, and the bag
    // carries its name.
    m_listener->OnEvent(static_cast<LONG>(m_notifyId), static_cast<IYWMenuItem*>(&item), bag);
}

void MenuElement::Mark(MenuItemElement* item) {
    m_current = item;
    Repaint();
}

bool MenuElement::HasOpenMenu() const {
    // m_opened alone is not enough: the further menu may have hidden itself, as with the escape
    // key.
    return m_opened && IsWindowVisible(m_opened->SubMenu()->Handle());
}

// An open menu stays until the pointer has rested on another item: it may only cross that one on its way into the menu.
void MenuElement::PointAt(MenuItemElement* item) {
    KillTimer(Handle(), kStayTimer);
    // With nothing open there is nothing to protect, so the item becomes current without delay.
    if (!HasOpenMenu()) return SetCurrent(item);
    // When the pointer leaves the items, the mark goes back to the one whose menu is open.
    // Crossing another item for 100 ms on the way only moves the mark, since leaving it stops the
    // timer.
    Mark(item ? item : m_opened.Get());
    if (item) SetTimer(Handle(), kStayTimer, kStayMs);
}

void MenuElement::SetCurrent(MenuItemElement* item) {
    // A Windows timer repeats until it is killed; this makes it fire once.
    KillTimer(Handle(), kStayTimer);
    Mark(item);
    MenuElement* const further = item && item->CanBeChosen() ? item->SubMenu() : nullptr;
    // A menu that belongs to this very item stays open. Hiding one makes it call
    // SetCurrent(nullptr) for itself, which closes the menus further in.
    if (HasOpenMenu() && m_opened->SubMenu() != further) m_opened->SubMenu()->Show(SW_HIDE);
    m_opened = further ? item : nullptr;
    if (!further || IsWindowVisible(further->Handle())) return;
    // The window must exist before it can be moved, and it is moved before it is shown. It is
    // shown without activation, as this menu would hide itself on losing it.
    further->Create(this, nullptr);
    further->m_parentMenu = this;
    RECT place;
    item->GetScreenRect(&place);
    further->MoveBeside(place);
    further->Show(SW_SHOWNOACTIVATE);
}

void MenuElement::Choose(MenuItemElement& item) {
    if (!item.CanBeChosen()) return;
    if (item.SubMenu()) return SetCurrent(&item);
    // The choice belongs to the outermost menu, since that is where TrackPopupMenu waits and reads
    // m_chosen. It must be set before the menu is hidden.
    MenuElement* first = this;
    while (first->m_parentMenu) first = first->m_parentMenu;
    first->m_chosen = &item;
    first->Show(SW_HIDE);
}

HRESULT MenuElement::HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) {
    const CComPtr<MenuElement> self = this;
    // A menu that is no longer active closes, as after a click elsewhere.
    if (message->id == YWM_ACTIVATED && !message->arg[0]) Show(SW_HIDE);
    // Takes off the mark and closes the further menus, one level after the other.
    if (message->id == YWM_SHOWNORHIDDEN && !message->arg[0]) SetCurrent(nullptr);
    if (message->id == YWM_KEYDOWN && HandleKey(static_cast<int>(message->arg[0]))) {
        *reinterpret_cast<BOOL*>(a) = TRUE;
        return S_OK;
    }
    return PopupElement::HandleMessage(target, message, a, b, c);
}

LRESULT MenuElement::HandleNative(UINT message, WPARAM wParam, LPARAM lParam) {
    if (message == MN_GETHMENU) return TRUE;
    if (message == WM_CANCELMODE) return Show(SW_HIDE);
    // The pointer has rested long enough: the item that was only marked now gets the full
    // treatment, which closes the old menu and opens its own.
    if (message == WM_TIMER && wParam == kStayTimer) return SetCurrent(m_current), 0;
    return PopupElement::HandleNative(message, wParam, lParam);
}

// Keys are for the innermost menu that has a marked item.
bool MenuElement::HandleKey(int key) {
    MenuElement* const further = m_current ? m_current->SubMenu() : nullptr;
    // A further menu without a mark is passed over. After the left key has closed one, its mark is
    // gone and the keys belong to this menu again.
    if (further && further->m_current && further->HandleKey(key)) return true;
    switch (key) {
        case VK_ESCAPE:
        case VK_LEFT:
            // The left key closes only a further menu; in the outermost one it is used up without
            // effect.
            if (m_parentMenu || key == VK_ESCAPE) Show(SW_HIDE);
            return true;
        case VK_UP: MoveCurrent(-1); return true;
        case VK_DOWN: MoveCurrent(1); return true;
        case VK_RIGHT:
        case VK_RETURN:
            if (further) {
                SetCurrent(m_current);  // opens it again after the left key
                // Marks the first item there that can be chosen, and from then on that menu gets
                // the keys.
                further->MoveCurrent(1);
            } else if (m_current && key == VK_RETURN) {
                Choose(*m_current);
            }
            return true;
    }
    return false;
}

void MenuElement::MoveCurrent(int step) {
    const int count = static_cast<int>(Children().size());
    // With nothing marked, down begins before the first item and up behind the last.
    int index = step > 0 ? -1 : count;
    for (int i = 0; i < count; ++i)
        if (Children()[i] == m_current) index = i;
    for (int i = 0; i < count; ++i) {
        // Wraps at both ends: with 5 items, up from 0 gives (0 - 1 + 5) % 5 = 4. Separators and
        // disabled items are stepped over, and after one full turn without a hit the mark stays
        // where it was.
        index = (index + step + count) % count;
        const auto item = dynamic_cast<MenuItemElement*>(Children()[index].Get());
        if (item && item->CanBeChosen()) return SetCurrent(item);
    }
}
