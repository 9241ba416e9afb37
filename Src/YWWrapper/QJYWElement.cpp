#include "Src/YWWrapper/QJYWElement.h"

#include "Client/Fundus/Assert.h"
#include "Client/YW/Framework.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Windows/Desktop.h"

CComPtr<IYWElement> FindElement(IYWElement* parent, const wchar_t* name) {
    CComPtr<IYWElement> child;
    if (parent) parent->FindChild(name, &child);
    if (!child) QK_FAIL(name);
    return child;
}

CString GetElementName(IYWElement* element) {
    CComBSTR name;
    if (element) element->GetName(&name);
    return name;
}

std::vector<CComPtr<IYWFrame>> GetChildren(IYWFrame* frame) {
    std::vector<CComPtr<IYWFrame>> children;
    CComPtr<IYWElement> child;
    for (int index = 0; frame && frame->GetChildAt(index, &child) == S_OK; ++index) children.push_back(QueryFor<IYWFrame>(child));
    return children;
}

bool IsCursorOver(IYWElement* element) {
    BOOL shown = FALSE;
    if (element) element->IsShown(&shown);
    if (!shown) return false;
    RECT rect;
    element->GetScreenRect(&rect);
    return IsCursorIn(rect);
}

CComPtr<IYWElement> GetFocusedElement() {
    CComPtr<IYWElement> focused;
    if (const auto window = Util::YW::WindowFromHandle(GetFocus())) window->GetFocusedElement(&focused);
    return focused;
}

int GetEventInt(IQKData* data, const wchar_t* name, int fallback) {
    if (data) data->GetInt(name, &fallback);
    return fallback;
}

CString GetEventText(IQKData* data, const wchar_t* name) {
    CComBSTR text;
    if (data) data->GetString(name, &text);
    return text;
}
