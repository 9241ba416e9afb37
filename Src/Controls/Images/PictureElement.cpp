/*
 * Converts lengths between callers' units and pixels, and asks the framework for the element's
 * size and window.
 */
#include "Src/Controls/Images/PictureElement.h"

using namespace Util::YW;

SIZE PictureElement::FromCaller(SIZE size) {
    return DPI::IsScaleIgnore() ? size : DPI::ScaleSIZE(size);
}

RECT PictureElement::FromCaller(RECT rect) {
    return DPI::IsScaleIgnore() ? rect : DPI::ScaleRECT(rect);
}

SIZE PictureElement::ForCaller(SIZE pixels) {
    return DPI::IsScaleIgnore() ? pixels : DPI::UnscaleSIZE(pixels);
}

RECT PictureElement::ForCaller(RECT pixels) {
    return DPI::IsScaleIgnore() ? pixels : DPI::UnscaleRECT(pixels);
}

SIZE PictureElement::GetPixelSize() {
    // Must outlive the GetSize call, which otherwise would follow the display's scale setting and
    // might answer layout units.
    const CDPIScaleIgnoreHelper inPixels;
    SIZE size;
    GetSize(&size);
    return size;
}

HWND PictureElement::GetHostWindow() {
    HWND window = nullptr;
    GetHwnd(&window);
    return window;
}
