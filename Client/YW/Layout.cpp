#include "Client/YW/Layout.h"

#include "Client/Scribo/Log.h"
#include "Client/YW/Framework.h"
#include "Windows/Ole.h"

using namespace Util::YW;

CComPtr<IYWFont> MakeFont(const FontLayout& layout) {
    if (layout.points == 0) return nullptr;
    const auto font = Make<IYWFont>();
    font->SetPointSize(layout.points);
    font->SetFace(layout.face);
    font->SetWeight(layout.weight);
    font->SetShadow(layout.shadow);
    return font;
}

CComPtr<IYWImage> MakeImage(const wchar_t* path) {
    const auto image = path ? Make<IYWImage>() : nullptr;
    if (image) image->SetPath(path);
    return image;
}

CComPtr<IUnknown> MakeBackground(const BackgroundLayout& layout) {
    if (const auto image = MakeImage(layout.image)) {
        image->SetDrawMode(layout.drawMode);
        return image;
    }
    if (layout.border) {
        const auto border = Make<IYWBorder>();
        border->SetColor(layout.border);
        return border;
    }
    if (!layout.color && !layout.gradientTo) return nullptr;
    const auto color = Make<IYWColor>();
    color->SetColor(layout.color);
    if (layout.gradientTo) color->SetGradient(TRUE, layout.color, layout.gradientTo);
    color->SetCorners(layout.corners.cx, layout.corners.cy);
    return color;
}

namespace {

const CLSID& ClassOf(const ElementLayout& layout) {
    switch (layout.kind) {
        case Kind::Frame: return IYWFrame::Iid;
        case Kind::Window: return IYWWnd::ClassId;
        case Kind::Popup: return IYWPopupWnd::Iid;
        case Kind::DockPanel: return IYWDockPanel::Iid;
        case Kind::StackPanel: return IYWStackPanel::Iid;
        case Kind::ScrollView: return IYWScrollView::Iid;
        case Kind::Static: return IYWStatic::Iid;
        case Kind::ImageStatic: return IYWImageStatic::Iid;
        case Kind::Picture: return IYWImageStatic::PictureClassId;
        case Kind::AnimatedPicture: return IYWImageStatic::AnimatedClassId;
        case Kind::Button: return IYWButton::Iid;
        case Kind::Slider: return IYWSlider::Iid;
        case Kind::CheckBox: return IYWCheckBox::Iid;
        case Kind::RadioGroup: return IYWRadioGroup::Iid;
        case Kind::ListView: return IYWListView::Iid;
        case Kind::RichEdit: return IYWRichEdit::Iid;
        case Kind::RichStatic: return IYWRichStatic::Iid;
        case Kind::Control: return IYWControl::Iid;
        case Kind::Custom: break;
    }
    return layout.classId;
}

void PlaceElement(IYWElement& element, const ElementLayout& layout) {
    element.SetSize(layout.size.cx, layout.size.cy);
    if (layout.sizeBound != SIZE{}) element.SetSizeBound(layout.sizeBound.cx, layout.sizeBound.cy);
    if (layout.position != POINT{}) element.SetPosition(layout.position.x, layout.position.y);
    const RECT& margin = layout.margin;
    const RECT& padding = layout.padding;
    if (margin != RECT{}) element.SetMargin(margin.left, margin.top, margin.right, margin.bottom);
    if (padding != RECT{}) element.SetPadding(padding.left, padding.top, padding.right, padding.bottom);
    element.SetAnchor(AnchorName(layout.anchor));
    element.SetFillParent(layout.fillParent);
    element.SetAutoWidth(layout.autoWidth);
    element.SetAutoHeight(layout.autoHeight);
    element.SetZOrder(layout.zOrder);
    if (!layout.orientation) return;
    if (const auto panel = QueryFor<IYWStackPanel>(&element)) panel->SetOrientation(static_cast<int>(*layout.orientation));
}

void SetLooks(IYWElement& element, const ElementLayout& layout) {
    if (layout.style) element.SetStyleName(layout.style);
    if (const auto background = MakeBackground(layout.background)) element.SetBackground(background);
    if (layout.opacity != 255) element.SetOpacity(layout.opacity);
    if (layout.tooltip) element.SetTooltip(layout.tooltip);
    if (layout.cursor) element.SetCursor(layout.cursor);
    if (layout.disabled) element.SetEnabled(FALSE);
    if (layout.takesMouse) element.SetTakesMouse(TRUE);
    if (layout.mouseTransparent) element.SetMouseTransparent(TRUE);
    if (layout.hidden) element.SetHidden(TRUE);
}

void SetWindow(IYWWnd& window, const ElementLayout& layout) {
    window.SetMinSize(layout.minSize.cx, layout.minSize.cy);
    window.SetMaxSize(layout.maxSize.cx, layout.maxSize.cy);
    if (layout.transparent) window.SetTransparent(TRUE);
}

void SetStatic(IYWStatic& element, const ElementLayout& layout) {
    if (layout.textColor) element.SetTextColor(layout.textColor);
    if (const auto font = MakeFont(layout.font)) element.SetFont(font);
    if (layout.textAlign) element.SetTextAlign(layout.textAlign);
    if (layout.wrapWidth) element.SetWrapWidth(layout.wrapWidth);
    if (layout.multiLine) element.SetSingleLine(FALSE);
    if (layout.endEllipsis) element.SetEndEllipsis(TRUE);
    if (layout.text) element.SetText(layout.text);
    if (const auto picture = QueryFor<IYWImageStatic>(&element)) picture->SetDrawMode(layout.drawMode);
}

void SetButton(IYWButton& button, const ElementLayout& layout) {
    using SetImage = HRESULT (IYWButton::*)(IYWImage*);
    const std::pair<const wchar_t*, SetImage> images[] = {
        {layout.images.normal, &IYWButton::SetNormalImage},
        {layout.images.hover, &IYWButton::SetHoverImage},
        {layout.images.pressed, &IYWButton::SetPressedImage},
        {layout.checkedImages.normal, &IYWButton::SetCheckedNormalImage},
        {layout.checkedImages.hover, &IYWButton::SetCheckedHoverImage},
        {layout.checkedImages.pressed, &IYWButton::SetCheckedPressedImage},
    };
    for (const auto& [path, set] : images)
        if (path) (button.*set)(MakeImage(path));
    const wchar_t* const icons[] = {layout.icons.normal,        layout.icons.hover,        layout.icons.pressed,
                                    layout.checkedIcons.normal, layout.checkedIcons.hover, layout.checkedIcons.pressed};
    for (int face = 0; face < 6; ++face)
        if (icons[face]) button.SetIconImage(face, MakeImage(icons[face]));
    if (layout.textColors.normal) button.SetNormalTextColor(layout.textColors.normal);
    if (layout.textColors.hover) button.SetHoverTextColor(layout.textColors.hover);
    if (layout.textColors.pressed) button.SetPressedTextColor(layout.textColors.pressed);
    if (const auto font = MakeFont(layout.font)) button.SetFont(font);
    if (layout.text) button.SetText(layout.text);
    if (layout.checkedText) button.SetCheckedText(layout.checkedText);
    if (layout.checkedTooltip) button.SetCheckedTooltip(layout.checkedTooltip);
    if (layout.contentOffset != POINT{}) button.SetContentOffset(layout.contentOffset.x, layout.contentOffset.y);
    if (layout.toggle) button.SetButtonKind(2);
}

void SetCheckBox(IYWCheckBox& box, const ElementLayout& layout) {
    const wchar_t* const images[] = {layout.images.normal,        layout.images.hover,        layout.images.pressed,
                                     layout.checkedImages.normal, layout.checkedImages.hover, layout.checkedImages.pressed};
    for (int state = 0; state < 6; ++state)
        if (images[state]) box.SetStateImage(state, images[state]);
    if (layout.text) box.SetText(layout.text);
    if (layout.textColor) box.SetTextColor(layout.textColor);
    if (const auto font = MakeFont(layout.font)) box.SetFont(font);
    if (layout.textOffset) box.SetTextOffset(*layout.textOffset);
}

void SetSliderImages(IYWSlider& slider, const SliderImages& images) {
    slider.SetTrackImage(MakeImage(images.track));
    slider.SetFillImage(MakeImage(images.fill));
    slider.SetThumbImage(MakeImage(images.thumb));
}

void SetEdit(IYWRichEdit& edit, const ElementLayout& layout) {
    if (const auto font = MakeFont(layout.font)) edit.SetFont(font);
    if (const DWORD argb = layout.textColor) {
        const CHARFORMATW format{.dwMask = CFM_COLOR, .crTextColor = ToColorRef(argb)};
        edit.SetDefaultFormat(&format);
    }
    if (layout.hint) edit.SetHintText(layout.hint);
    if (layout.text) edit.SetText(layout.text);
}

void SetList(IYWListView& list, const ElementLayout& layout) {
    if (layout.rowHeight) list.SetRowHeight(layout.rowHeight);
    CComPtr<IYWElement> bar;
    list.GetScrollBar(1, &bar);
    bar->SetStyleName(layout.scrollBarStyle);
}

// Answers the element, null when its kind cannot be made. `complete` then turns false, which ends the whole build.
CComPtr<IYWElement> BuildElement(const ElementLayout& layout, IYWElement* parent, bool& complete) {
    const auto element = Make<IYWElement>(ClassOf(layout));
    if (!element) {
        LogError(L"the element \"%s\" of a layout cannot be created", layout.name);
        complete = false;
        return nullptr;
    }
    element->BeginUpdate();
    element->Create(parent, nullptr);
    if (layout.dock != Dock::None)
        if (const auto panel = QueryFor<IYWDockPanel>(parent)) panel->SetDock(element, static_cast<int>(layout.dock));
    PlaceElement(*element, layout);
    SetLooks(*element, layout);
    if (const auto window = QueryFor<IYWWnd>(element)) SetWindow(*window, layout);
    if (const auto text = QueryFor<IYWStatic>(element)) SetStatic(*text, layout);
    if (const auto button = QueryFor<IYWButton>(element)) SetButton(*button, layout);
    if (const auto box = QueryFor<IYWCheckBox>(element)) SetCheckBox(*box, layout);
    if (layout.kind == Kind::Slider) SetSliderImages(*QueryFor<IYWSlider>(element), layout.sliderImages);
    if (layout.kind == Kind::RichEdit) SetEdit(*QueryFor<IYWRichEdit>(element), layout);
    if (layout.kind == Kind::ListView) SetList(*QueryFor<IYWListView>(element), layout);
    if (layout.kind == Kind::ScrollView) QueryFor<IYWScrollView>(element)->SetScrollBarStyle(layout.scrollBarStyle);
    for (const ElementLayout& child : layout.children)
        if (complete) BuildElement(child, element, complete);
    element->SetName(layout.name);
    element->EndUpdate();
    return element;
}

}  // namespace

CComPtr<IYWFrame> BuildLayout(IYWElement* parent, const ElementLayout& layout) {
    bool complete = true;
    return QueryFor<IYWFrame>(BuildElement(layout, parent, complete));
}

namespace zv_meta::yw {

BOOL UIElement::Build(IYWElement* parent) {
    bool complete = true;
    m_root = BuildElement(m_layout, parent, complete);
    return complete;
}

}  // namespace zv_meta::yw
