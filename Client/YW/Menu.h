// Popup menus. Their items are elements with the item's name, so that they are found and clicked like any other.
#pragma once

#include "Client/YW/Objects.h"
#include "Client/YW/Window.h"

class MenuElement;

// One line of a menu: a text with a tick or an icon before it, perhaps with a further menu, or
// else a separator. Its mouse messages act only while its window is a MenuElement.
class MenuItemElement final : public Element, public virtual IYWMenuItem {
public:
    HRESULT FindOwnInterface(REFIID iid, void** out) override;

    // This name is what the menu's listener receives when the item is chosen.
    HRESULT SetName(const wchar_t* name) override { return Element::SetName(name); }
    HRESULT SetEnabled(BOOL enabled) override { return Element::SetEnabled(enabled); }
    HRESULT SetItemText(const wchar_t* text, BOOL redraw) override;
    HRESULT SetItemIcon(const wchar_t* path) override;
    // Asks for a new layout because the height can raise the whole row.
    HRESULT SetItemIconSize(LONG cx, LONG cy) override { return Change(m_iconSize, {cx, cy}, Effect::Layout); }
    HRESULT SetItemChecked(BOOL checked) override { return Change(m_checked, checked != FALSE, Effect::Repaint); }
    HRESULT SetSubMenu(IYWMenu* menu) override;
    HRESULT SetSeparator(LONG on) override { return Change(m_isSeparator, on != 0, Effect::Layout); }

    HRESULT HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) override;

    // Clicks, keys and the opening of further menus all go by this. The pointer can still mark an
    // item for which it is false.
    bool CanBeChosen() { return !m_isSeparator && IsEnabledInTree(); }
    MenuElement* SubMenu() const { return m_subMenu; }

protected:
    SIZE MeasureContent(LONG cx, LONG cy) override;
    void Paint(Painter& painter) override;
    bool HasOwnInput() const override { return true; }

private:
    MenuElement* Menu() const;

    std::wstring m_text;
    CComPtr<IYWImage> m_icon;
    // The box an icon has to fit into, in layout units; smaller icons keep their size.
    SIZE m_iconSize{16, 30};
    // The item keeps its further menu alive, so the same one can be hidden and shown again.
    CComPtr<MenuElement> m_subMenu;
    bool m_checked = false;
    bool m_isSeparator = false;
};

// The outermost menu is shown by TrackPopupMenu and serves once. Further ones are shown by
// SetCurrent of the menu they hang on and may open repeatedly.
class MenuElement final : public PopupElement, public virtual IYWMenu {
public:
    MenuElement();

    HRESULT FindOwnInterface(REFIID iid, void** out) override;

    HRESULT SetMinWidth(int width) override { return SetMinSize(width, 0); }
    HRESULT CreateItem(IYWMenuItem** item) override;
    HRESULT AppendItem(IYWMenuItem* item) override;
    HRESULT TrackPopupMenu(int x, int y, UINT flags) override;
    HRESULT SetNotifyTarget(IUnknown* listener, UINT id) override;

    HRESULT HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) override;
    LRESULT HandleNative(UINT message, WPARAM wParam, LPARAM lParam) override;

    MenuItemElement* Current() const { return m_current; }
    void SetCurrent(MenuItemElement* item);  // marks it and opens its menu
    void PointAt(MenuItemElement* item);     // the pointer is there; null: it has left the items
    void Choose(MenuItemElement& item);
    // Needs at least one child, which holds when an item asks its own menu.
    bool EndsWith(const MenuItemElement& item) const { return Children().back() == &item; }

protected:
    SIZE MeasureChildren(LONG cx, LONG cy) override;
    void PlaceChildren(const RECT& area) override;

    void Paint(Painter& painter) override;

private:
    void MoveBeside(const RECT& place);  // pixels
    void Mark(MenuItemElement* item);
    bool HasOpenMenu() const;  // beside one of the items
    void Tell(MenuItemElement& item);
    bool HandleKey(int key);
    void MoveCurrent(int step);

    CComPtr<IYWEventListener> m_listener;
    UINT m_notifyId = 0;
    // Not counted: the parent's item already holds this menu, and a counted pointer back would
    // keep both alive forever. Choose follows it to the outermost menu.
    MenuElement* m_parentMenu = nullptr;  // while it is open as a part of another one
    // m_opened may name an item whose menu is hidden by now, so ask HasOpenMenu. m_chosen is set
    // only in the outermost menu.
    CComPtr<MenuItemElement> m_current, m_opened, m_chosen;
};
