#include "Client/YW/RichStatic.h"

#include "Client/YW/Button.h"
#include "Client/YW/Static.h"

namespace {

// The text that holds it tells of its clicks.
class LinkElement final : public ButtonElement {
public:
    HRESULT HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) override {
        CComPtr<IYWElement> text;
        if (message->id == YWM_CLICK) GetParent(&text);
        if (!text) return ButtonElement::HandleMessage(target, message, a, b, c);
        CComBSTR label;
        GetName(&label);
        CComPtr<IQKData> bag;
        Util::Data::CreateQKData(&bag);
        bag->SetString(L"strLabel", label.Text());
        return text->FireEvent(YWE_LINKCLICKED, bag);
    }
};

}  // namespace

HRESULT RichStaticElement::FindOwnInterface(REFIID iid, void** out) {
    return iid == IYWRichStatic::Iid ? FindInterface<IYWRichStatic>(this, iid, out) : Element::FindOwnInterface(iid, out);
}

HRESULT RichStaticElement::ClearRuns() {
    while (!Children().empty()) Children().back()->Destroy();
    return S_OK;
}

HRESULT RichStaticElement::AppendText(const wchar_t* text, DWORD argb, IYWFont* font) {
    const CComPtr<StaticElement> run = new StaticElement;
    run->SetText(text, TRUE);
    run->SetTextColor(argb);
    run->SetFont(font);
    return Append(*run);
}

HRESULT RichStaticElement::AppendLink(const wchar_t* text, IYWFont* font, DWORD normal, DWORD hover, DWORD pressed,
                                      const wchar_t* label) {
    const CComPtr<LinkElement> link = new LinkElement;
    link->SetText(text, TRUE);
    link->SetFont(font);
    link->SetNormalTextColor(normal);
    link->SetHoverTextColor(hover);
    link->SetPressedTextColor(pressed);
    link->SetCursor(L"hand");
    link->SetName(label);
    return Append(*link);
}

HRESULT RichStaticElement::Append(Element& run) {
    run.SetAnchor(AnchorName(Anchor::LeftCenter));
    return AddChild(&run, -1);
}
