#include "Src/YWWrapper/QJYWMenuEx.h"

#include "Client/Corva/Corva.h"
#include "Client/YW/Framework.h"
#include "Windows/ComObject.h"

namespace {

struct Choice final : IUnknownImpl<IYWEventListener> {
    HRESULT OnEvent(LONG, IUnknown*, IQKData* data) override { return data->GetString(L"name", &name); }
    CComBSTR name;
};

IYWMenu* shownMenu = nullptr;

}  // namespace

CQJYWMenuEx::CQJYWMenuEx(IYWElement* parent, int minWidth) : m_menu(Util::YW::Make<IYWMenu>()) {
    m_menu->Create(parent, nullptr);
    m_menu->BeginUpdate();
    m_menu->SetMinWidth(minWidth);
}

CQJYWMenuEx::~CQJYWMenuEx() {
    if (!m_isSubMenu) m_menu->Destroy();
}

void CQJYWMenuEx::AppendItem(const Item& item, CQJYWMenuEx* subMenu) {
    CComPtr<IYWMenuItem> row;
    m_menu->CreateItem(&row);
    row->SetName(item.name);
    row->SetItemText(item.text && *item.text ? item.text : item.name);
    if (item.icon) {
        row->SetItemIcon(item.icon);
        row->SetItemIconSize(16, 30);
    }
    row->SetEnabled(item.enabled);
    row->SetItemChecked(item.checked);
    if (subMenu) {
        subMenu->m_isSubMenu = true;
        subMenu->m_menu->Create(m_menu, nullptr);
        subMenu->m_menu->EndUpdate();
        row->SetSubMenu(subMenu->m_menu);
    }
    m_menu->AppendItem(row);
}

void CQJYWMenuEx::AppendSeparator() {
    CComPtr<IYWMenuItem> row;
    m_menu->CreateItem(&row);
    row->SetSeparator(TRUE);
    m_menu->AppendItem(row);
}

CString CQJYWMenuEx::TrackPopupMenu(POINT point) {
    m_menu->EndUpdate();
    const auto choice = MakeCounted<Choice>();
    m_menu->SetNotifyTarget(static_cast<IYWEventListener*>(choice.Get()), 0);
    SetXPMenuState(true);
    shownMenu = m_menu;
    m_menu->TrackPopupMenu(point.x, point.y, 0);
    shownMenu = nullptr;
    SetXPMenuState(false);
    return choice->name;
}

void CQJYWMenuEx::CancelShown() {
    if (shownMenu) shownMenu->SetHidden(TRUE);
}
