#include "Client/YW/Button.h"
#include "Client/YW/CheckBox.h"
#include "Client/YW/Framework.h"
#include "Client/YW/ListView.h"
#include "Client/YW/Menu.h"
#include "Client/YW/Objects.h"
#include "Client/YW/Panels.h"
#include "Client/YW/RichEdit.h"
#include "Client/YW/RichStatic.h"
#include "Client/YW/Slider.h"
#include "Client/YW/Static.h"
#include "Client/YW/WebElement.h"
#include "Client/YW/Window.h"
#include "Windows/Standin.h"

namespace {

class PlainControl final : public Element {
    bool HasOwnInput() const override { return true; }
};

struct ObjectClass {
    CLSID clsid;
    CComPtr<IUnknown> (*make)();
};

template <class T>
CComPtr<IUnknown> New() {
    return CComPtr<IUnknown>(static_cast<IUnknown*>(new T));
}

// Every kind of element and object has a row.
const ObjectClass kClasses[] = {
    {IYWFrame::Iid, New<Element>},
    {IYWControl::Iid, New<PlainControl>},
    {IYWDockPanel::Iid, New<DockPanel>},
    {IYWStackPanel::Iid, New<StackPanel>},
    {IYWScrollView::Iid, New<ScrollView>},
    {IYWWnd::ClassId, New<WindowElement>},
    {IYWPopupWnd::Iid, New<PopupElement>},
    {IYWStatic::Iid, New<StaticElement>},
    {IYWImageStatic::Iid, New<ImageStaticElement>},
    {IYWImageStatic::PictureClassId, New<ImageStaticElement>},
    {IYWImageStatic::AnimatedClassId, New<TurningPictureElement>},
    {IYWButton::Iid, New<ButtonElement>},
    {IYWSlider::Iid, New<SliderElement>},
    {IYWCheckBox::Iid, New<CheckBoxElement>},
    {IYWRadioGroup::Iid, New<RadioGroupElement>},
    {IYWListView::Iid, New<ListViewElement>},
    {IYWRichEdit::Iid, New<RichEditElement>},
    {IYWRichStatic::Iid, New<RichStaticElement>},
    {IYWMenu::Iid, New<MenuElement>},
    {IYWWebkit::Iid, NewWebkitElement},
    {IYWWebkit3::Iid, NewWebkit3Element},
    {IYWImage::Iid, New<ImageObject>},
    {IYWColor::Iid, New<ColorObject>},
    {IYWBorder::Iid, New<BorderObject>},
    {IYWFont::Iid, New<FontObject>},
};

}  // namespace

namespace Util::YW {

BOOL CreateObject(REFCLSID clsid, REFIID iid, void** object) {
    if (!object) return FALSE;
    *object = nullptr;
    for (const ObjectClass& row : kClasses)
        if (row.clsid == clsid) return SUCCEEDED(row.make()->QueryInterface(iid, object));
    return SUCCEEDED(Standin::CreateFromModule(L"Orvion.dll", clsid, iid, object));
}

}  // namespace Util::YW
