/*
 * Chooses the built-in page for an address and answers what lies under a right click.
 * RegisterWebPage fills a table of address beginnings, MakeWebPage makes a page from the first
 * that fits, and an address that fits none gets a card that shows it.
 */
#include "Client/Pages/WebPage.h"

#include "Windows/Desktop.h"

namespace {

// clang-format off
const ElementLayout kAddressCard{.name = L"WebAddressCard", .fillParent = true, .children = {
    {.kind = Kind::StackPanel, .anchor = Anchor::LeftCenterToRight, .margin = {16, 0, 16, 0}, .children = {
        {.kind = Kind::ImageStatic, .anchor = Anchor::Center, .text = L"platformres:Common\\web_page.svg"},
        {.kind = Kind::Static, .name = L"WebAddress", .anchor = Anchor::TopLeftToRight, .margin = {0, 8, 0, 0},
         .textColor = 0xFF888894, .font = {9}, .textAlign = 1, .endEllipsis = true},
    }},
}};
// clang-format on

struct AddressCard final : WebPage {
    AddressCard() : WebPage(kAddressCard) {}
    void OnOpen() override {
        SetText(L"WebAddress", GetUrl());
        WebPage::OnOpen();
    }
};

// Of two beginnings of one address the longer comes first.
auto& Makers() {
    // A static inside the function is built on first use, so registrations may come before this
    // file's own statics are set up.
    static std::map<std::wstring, WebPageMaker, std::greater<>> makers;
    return makers;
}

}  // namespace

void WebPage::ToggleFullScreen() {
    if (m_view) m_view->SetFullScreen(!m_view->IsFullScreen());
}

WebPage::Target WebPage::TargetAt(POINT screenPoint) const {
    // Rectangles are read anew for each question, so moved elements still match. Where two
    // overlap, the first in name order wins.
    for (const auto& [name, target] : m_targets)
        if (const RECT rect = RectOf(name); PtInRect(&rect, screenPoint)) return target;
    return {};
}

std::shared_ptr<WebPage> MakeWebPage(const CString& url) {
    // With "a.com/" and "a.com/shop" registered, "a.com/shop/1" meets the longer one first.
    for (const auto& [start, make] : Makers())
        if (url.Str().starts_with(start)) return make();
    return std::make_shared<AddressCard>();
}

void Standin::RegisterWebPage(const wchar_t* urlStart, WebPageMaker make) {
    Makers()[urlStart] = std::move(make);
}
