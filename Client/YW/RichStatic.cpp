/*
 * Builds a line of text and links out of child elements, a StaticElement for each text and a
 * LinkElement for each link, laid side by side by PlaceChildren. A click on a link is reported by
 * the parent: the link looks it up and fires YWE_LINKCLICKED there, with the label that AppendLink
 * stored as the link's name.
 */
#include "Client/YW/RichStatic.h"

#include "Client/YW/Button.h"
#include "Client/YW/Static.h"

#include <algorithm>

namespace {

// The text that holds it tells of its clicks.
class LinkElement final : public ButtonElement {
public:
    HRESULT HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) override {
        CComPtr<IYWElement> text;
        // Only a click sets text, so other messages, and clicks on a link without a parent, take
        // the button's usual way.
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

// The loop relies on Destroy taking the child out of Children().
HRESULT RichStaticElement::ClearRuns() {
    while (!Children().empty()) Children().back()->Destroy();
    return S_OK;
}

HRESULT RichStaticElement::AppendText(const wchar_t* text, DWORD argb, IYWFont* font) {
    const CComPtr<StaticElement> run = new StaticElement;
    run->SetText(text, TRUE);
    run->SetTextColor(argb);
    run->SetFont(font);
    run->SetEndEllipsis(TRUE);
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

// Without room for all, the short runs stay whole and the long ones share the rest.
void RichStaticElement::PlaceChildren(const RECT& area) {
    std::vector<LONG> widths;
    for (const auto& run : Children()) widths.push_back(RoomOf(*run, kOwnLength, kOwnLength).cx);
    std::vector<LONG> rising = widths;
    std::ranges::sort(rising);
    // Goes from the shortest run up and offers each an equal share of what is left. For runs of
    // 30, 100 and 200 in a room of 250 the shares are 83, 110 and 120; only 200 exceeds its share,
    // so widest ends at 120 and the widths are 30, 100 and 120.
    LONG room = Width(area), widest = room;
    for (size_t i = 0; i < rising.size(); room -= rising[i++]) {
        widest = room / static_cast<LONG>(rising.size() - i);
        if (rising[i] > widest) break;
    }
    LONG left = area.left;
    for (size_t i = 0; i < widths.size(); ++i) {
        const LONG right = left + std::min(widths[i], widest);
        PlaceChild(*Children()[i], {std::exchange(left, right), area.top, right, area.bottom}, {Hold::Stretch, Hold::Center});
    }
}

HRESULT RichStaticElement::Append(Element& run) {
    run.SetAnchor(AnchorName(Anchor::LeftCenter));
    return AddChild(&run, -1);
}
