// The functions that the UI framework exports. All on the user-interface thread.
#pragma once

#include "Client/YW/Interfaces.h"

namespace Util::YW {

// Makes an element or object by class id, the custom controls of loaded modules too. FALSE and null when it cannot.
BOOL CreateObject(REFCLSID clsid, REFIID iid, void** object);

// The same in a line: `const auto button = Make<IYWButton>();`
template <class Interface>
CComPtr<Interface> Make(REFCLSID clsid = Interface::Iid) {
    CComPtr<Interface> object;
    CreateObject(clsid, IidOf<Interface>(), object.Out());
    return object;
}

// Builds the window or row that a description names, such as "platformxtml:ZelvanWnd.xml|HintDlg".
HRESULT RawCreateYWElementByXtml(const wchar_t* reference, IYWElement** element, IYWElement* parent,
                                 const wchar_t* resourcePath = nullptr, int reserved = 0);

// Delivers a message to the target before it returns.
HRESULT DispatchFrameMsg(IYWFrame* target, tagBaseArg* message, void* a = nullptr, void* b = nullptr, BOOL c = TRUE);

// Paints an element with its children into a new texture of its size in pixels, also while it is hidden. The caller
// releases the texture.
HGTEXTURE PrintFrame(IYWFrame* frame, ULONG flags = 0x3001F, int reserved = 1);

// The element of a native window; null when the framework did not make that window.
CComPtr<IYWWnd> WindowFromHandle(HWND handle);

// The nearest corner at which enough of a window's title bar is on a screen and off the taskbar. Pixels.
POINT KeepTitleOnScreen(const RECT& window);
// Moves a window that the user drags, by whatever, as far as its title bar stays there.
void DragWindow(HWND window, POINT corner);

// From pixels on the screen to pixels in the element.
void ScreenPoint2ClientPoint(POINT* point, IYWElement* element);

// The top-most shown element at a point of the screen (pixels) below the root; null when there is none. Counted.
IYWFrame* TopFrameFromPoint(POINT point, IYWFrame* root);

// Layout units to pixels and back, cut toward zero. One unit is a pixel at 96 dots per inch.
namespace DPI {
float GetDPIScale();
int GetDPIX();
bool IsScaleIgnore();  // the innermost of the two helpers below that lives is a CDPIScaleIgnoreHelper
int ScaleX(int value);
int ScaleY(int value);
SIZE& ScaleSIZE(SIZE& value);
POINT& ScalePOINT(POINT& value);
RECT& ScaleRECT(RECT& value);
int UnscaleX(int value);
int UnscaleY(int value);
SIZE& UnscaleSIZE(SIZE& value);
POINT& UnscalePOINT(POINT& value);
RECT& UnscaleRECT(RECT& value);
}  // namespace DPI

}  // namespace Util::YW

// While it lives, GetSize, SetSize and CalcSize of elements speak pixels. Handlers that are called meanwhile do not notice it.
class CDPIScaleIgnoreHelper {
public:
    CDPIScaleIgnoreHelper() : CDPIScaleIgnoreHelper(true) {}
    ~CDPIScaleIgnoreHelper();
    CDPIScaleIgnoreHelper(const CDPIScaleIgnoreHelper&) = delete;
    CDPIScaleIgnoreHelper& operator=(const CDPIScaleIgnoreHelper&) = delete;

protected:
    explicit CDPIScaleIgnoreHelper(bool ignore);

private:
    const bool m_before;
};

// Back to layout units while it lives.
struct CDPIScaleIgnoreResetHelper : private CDPIScaleIgnoreHelper {
    CDPIScaleIgnoreResetHelper() : CDPIScaleIgnoreHelper(false) {}
};
