/*
 * Shows a property sheet with a single page as a modal popup and returns the button that ended it.
 * ShowPropertySheet builds the fixed frame from kSheet, fills in caption and tab, and lets
 * AddControl put each control of the record on the page. The popup then gets its size from the
 * page, and the listeners are attached before DoModal blocks. A click or key stores the result and
 * hides the popup, which is destroyed only after DoModal has returned.
 */
#include "Client/Wtl/PropertySheet.h"

#include "Client/YW/Layout.h"
#include "Client/YW/Listeners.h"
#include "Client/YW/RichEdit.h"
#include "Windows/Desktop.h"
#include "Windows/Dialogs.h"

namespace {

constexpr DWORD kInk = 0xFF1F1F1F, kLine = 0xFFD0D0D0;
// Serves as the page's margin in the layout and is added to the popup's size as well, so both must
// use the same numbers for the page to get its full size.
constexpr RECT kAroundPage{10, 62, 10, 46};

// One and a half pixels for each dialog unit, cut to whole pixels: 100 gives 150, 7 gives 10.
constexpr int ToUnits(int dialogUnits) {
    return dialogUnits * 3 / 2;
}

// clang-format off
constexpr ElementLayout SheetButton(const wchar_t* name, const wchar_t* text, LONG right) {
    // `right` is the distance from the popup's right edge. OK stands at 94, which is Cancel's 10 +
    // 76 and a gap of 8.
    return {.kind = Kind::Button, .name = name, .anchor = Anchor::BottomRight, .size = {76, 26}, .margin = {0, 0, right, 10},
            .background = {.color = 0xFFDDDDDD, .corners = {3, 3}}, .text = text, .textColors = {kInk, 0xFF0067C0}};
}

const ElementLayout kSheet{
    .kind = Kind::Popup, .name = L"PropertySheet", .background = {.color = 0xFFF0F0F0}, .children = {
        {.kind = Kind::Static, .name = L"SheetCaption", .position = {12, 8}, .textColor = kInk, .font = {9}},
        {.name = L"SheetGrip", .anchor = Anchor::TopLeftToRight, .size = {0, 34}, .takesMouse = true},
        {.position = {10, 38}, .size = {56, 24}, .background = {.color = 0xFFFFFFFF}, .children = {
            {.kind = Kind::Static, .name = L"SheetTab", .anchor = Anchor::Center, .textColor = kInk, .font = {9}},
        }},
        {.name = L"SheetPage", .margin = kAroundPage, .fillParent = true, .background = {.color = 0xFFFFFFFF}},
        SheetButton(L"SheetOk", L"确定", 94),
        SheetButton(L"SheetCancel", L"取消", 10),
    },
};
// clang-format on

void AddControl(IYWElement* page, const SheetControl& control) {
    // The layout holds only a pointer to this text, so the string must live until BuildLayout is
    // done.
    const std::wstring name = FormatText(L"control%d", control.id);
    const bool isBox = control.kind == SheetControl::Box || control.kind == SheetControl::WrappingBox;
    ElementLayout layout{.kind = isBox ? Kind::RichEdit : Kind::Static,
                         .name = name.c_str(),
                         .position = {ToUnits(control.x), ToUnits(control.y)},
                         .size = {ToUnits(control.width), isBox ? ToUnits(control.height) : 0},
                         .text = control.text,
                         .textColor = kInk,
                         .font = {9},
                         .multiLine = true};
    // An icon shows this fixed picture in place of the control's own text.
    if (control.kind == SheetControl::Icon) {
        layout.kind = Kind::ImageStatic;
        layout.size.cy = ToUnits(control.height);
        layout.text = L"platformres:Common\\web_page.svg";
    } else if (control.kind == SheetControl::Separator) {
        // A line is one pixel high, whatever height the record gives.
        layout.size.cy = 1;
        layout.background.color = kLine;
    }
    const CComPtr<IYWFrame> element = BuildLayout(page, layout);
    // The cast succeeds only for the two kinds of box; the other controls have nothing to make
    // read-only.
    if (auto* const box = dynamic_cast<RichEditElement*>(element.Get()))
        box->MakeReadOnly(/*wraps=*/control.kind == SheetControl::WrappingBox);
}

}  // namespace

INT_PTR ShowPropertySheet(HWND parent, const PropertySheetRecord& sheet) {
    const auto popup = QueryFor<IYWPopupWnd>(BuildLayout(nullptr, kSheet));
    const auto find = [&](const wchar_t* name) {
        CComPtr<IYWElement> element;
        popup->FindChild(name, &element);
        return element;
    };
    QueryFor<IYWStatic>(find(L"SheetCaption"))->SetText(sheet.caption);
    QueryFor<IYWStatic>(find(L"SheetTab"))->SetText(sheet.pageTitle);
    for (const SheetControl& control : sheet.controls) AddControl(find(L"SheetPage"), control);
    // A page of 200 by 100 units becomes 300 by 150 pixels, and the popup 320 by 258 with the
    // frame around it.
    popup->SetSize(ToUnits(sheet.pageSize.cx) + kAroundPage.left + kAroundPage.right,
                   ToUnits(sheet.pageSize.cy) + kAroundPage.top + kAroundPage.bottom);
    // Applies the new size before the window is measured below.
    popup->UpdateLayout();

    HWND window{};
    RECT own;
    MONITORINFO monitor;
    popup->GetHwnd(&window);
    // The popup was built without a parent. For a top-level window this index sets the owner,
    // which keeps the sheet above `parent`.
    SetWindowLongW(window, GWL_HWNDPARENT, reinterpret_cast<LONG_PTR>(parent));
    GetWindowRect(window, &own);
    GetMonitorInfoW(MonitorFromWindow(parent, MONITOR_DEFAULTTONEAREST), &monitor);
    const RECT& work = monitor.rcWork;
    SetWindowPos(window, nullptr, work.left + (Width(work) - Width(own)) / 2, work.top + (Height(work) - Height(own)) / 2, 0, 0,
                 SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);

    // Stays the answer if the popup ends without a button or key.
    INT_PTR result = IDCANCEL;
    // The lambdas given to both helpers refer to locals of this function, so neither may outlive
    // the call.
    CYWEventListenerHelper clicks;
    CYWMessageListenerHelper input;
    // Only hides the popup, because this runs inside a handler of one of its own elements; Destroy
    // waits until DoModal is over.
    const auto close = [&](INT_PTR button) {
        result = button;
        popup->Show(SW_HIDE);
    };
    clicks.Listen(find(L"SheetOk"), YWE_CLICK, [&](IYWElement*, IQKData*) { close(IDOK); });
    clicks.Listen(find(L"SheetCancel"), YWE_CLICK, [&](IYWElement*, IQKData*) { close(IDCANCEL); });
    input.AddElement(find(L"SheetGrip"));
    input.AddMessage(find(L"SheetGrip"), YWM_HITTEST, [](IYWElement*, const tagBaseArg&) { return true; });
    input.AddElement(popup);
    // Enter counts as OK and Escape as Cancel. For any other key the handler returns false and
    // leaves the sheet open.
    input.AddMessage(popup, YWM_WINDOWKEY, [&](IYWElement*, const tagBaseArg& key) {
        const bool ends = key.arg[0] == VK_RETURN || key.arg[0] == VK_ESCAPE;
        if (ends) close(key.arg[0] == VK_RETURN ? IDOK : IDCANCEL);
        return ends;
    });
    popup->DoModal(0);
    popup->Destroy();
    return result;
}
