/*
 * Turns the interface pointers and window handles of callers into the framework's own elements and
 * lets those do the work. Messages, printing and hit tests all end in Element or WindowElement.
 * Null pointers are answered with null or E_POINTER, or leave the point as it was.
 */
#include "Client/YW/Framework.h"

#include "Client/YW/Window.h"

namespace Util::YW {

namespace {

CComPtr<IYWElement> ParentOf(IYWElement* element) {
    CComPtr<IYWElement> parent;
    element->GetParent(&parent);
    return parent;
}

}  // namespace

HRESULT DispatchFrameMsg(IYWFrame* target, tagBaseArg* message, void*, void*, BOOL) {
    Element* const element = Element::From(target);
    if (!element || !message) return E_POINTER;
    element->Send(*message);
    return S_OK;
}

void ScreenPoint2ClientPoint(POINT* point, IYWElement* element) {
    RECT rect;
    if (!point || !element || FAILED(element->GetScreenRect(&rect))) return;
    *point = {point->x - rect.left, point->y - rect.top};
}

IYWFrame* TopFrameFromPoint(POINT point, IYWFrame* root) {
    RECT rect;
    HWND handle{};
    if (!root || FAILED(root->GetScreenRect(&rect)) || !PtInRect(&rect, point) || FAILED(root->GetHwnd(&handle))) return nullptr;
    CComPtr<IYWElement> found = WindowElement::FromHandle(handle)->ElementAt(point);
    // The hit test covers the whole window, so what it finds counts only if the root is that
    // element or one of its parents. Detach passes the reference on to the caller.
    for (CComPtr<IYWElement> element = found; element; element = ParentOf(element))
        if (element == root) return QueryFor<IYWFrame>(found).Detach();
    return nullptr;
}

HGTEXTURE PrintFrame(IYWFrame* frame, ULONG, int) {
    Element* const element = Element::From(frame);
    return element ? element->Print() : nullptr;
}

CComPtr<IYWWnd> WindowFromHandle(HWND handle) {
    return CComPtr<IYWWnd>(WindowElement::FromHandle(handle));
}

}  // namespace Util::YW
