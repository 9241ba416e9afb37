/*
 * Shows the menu for a right click in a web page and carries out the choice. ShowPageMenu reads
 * the link and picture addresses from the click, FillMenu picks the items that suit it, and the
 * name of the chosen item decides what follows: a call on the page or one of three property
 * sheets. The sheets are chains of Sheet calls that end in Show, and they derive their type and
 * protocol texts from the address alone.
 */
#include "Src/Include/Browser/ContextMenu.h"

#include "Client/Wtl/PropertySheet.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/YWWrapper/ModalScope.h"
#include "Src/YWWrapper/QJYWElement.h"
#include "Src/YWWrapper/QJYWMenuEx.h"
#include "Windows/Desktop.h"
#include "Windows/Messages.h"

namespace {

constexpr const wchar_t* kHttp = L"HyperText Transfer Protocol";
constexpr const wchar_t* kDocument = L"Chrome HTML Document";

// The sheets. Places are dialog units.

class Sheet {
public:
    Sheet(int nameId, const CString& name, int iconSize) {
        m_sheet.controls = {{SheetControl::Icon, 404, 8, 7, iconSize, iconSize},
                            {SheetControl::Box, nameId, 48, 10, 192, 16, name},
                            {SheetControl::Separator, 0, 4, 41, 240, 1}};
    }

    Sheet& Row(int id, int y, const wchar_t* label, const CString& text) {
        m_sheet.controls.push_back({SheetControl::Label, 0, 6, y, 28, 8, label});
        m_sheet.controls.push_back({SheetControl::Box, id, 48, y, 192, 14, text});
        return *this;
    }

    Sheet& Address(int id, int y, const CString& url) {
        m_sheet.controls.push_back({SheetControl::Label, 0, 6, y, 28, 20, L"地址:\n(URL)"});
        m_sheet.controls.push_back({SheetControl::WrappingBox, id, 48, y, 192, 24, url});
        return *this;
    }

    // These places are fixed, so the rows above have to end before 166; the lowest one, at 147 and
    // 14 high, ends at 161.
    Sheet& Dates(int createdId, int modifiedId) {
        SYSTEMTIME now;
        GetLocalTime(&now);
        const CString today = FormatText(L"%d/%02d/%02d", now.wYear, now.wMonth, now.wDay);
        m_sheet.controls.insert(m_sheet.controls.end(), {{SheetControl::Separator, 0, 3, 166, 240, 1},
                                                         {SheetControl::Label, 0, 5, 183, 38, 8, L"创建时间:"},
                                                         {SheetControl::Box, createdId, 52, 183, 132, 13, today},
                                                         {SheetControl::Label, 0, 5, 203, 38, 8, L"修改时间:"},
                                                         {SheetControl::Box, modifiedId, 52, 203, 132, 13, today}});
        return *this;
    }

    void Show() const {
        const HWND owner = GetActiveWindow();  // the client's main window may lie behind the player
        // Needs a name to last until ShowPropertySheet returns; an unnamed one would end at once.
        const CModalScope others(owner);
        ShowPropertySheet(owner, m_sheet);
    }

private:
    PropertySheetRecord m_sheet{L"属性", L"常规", {248, 233}, {}};
};

// Without the character ReverseFind gives -1, so Mid starts at 0 and the whole text comes back.
CString AfterLast(const CString& text, wchar_t character) {
    return text.Mid(text.ReverseFind(character) + 1);
}

// "ZIP 文件", or only the noun for an address without an ending: a dot in its host or in a folder makes none.
CString TypeByEnding(const CString& url, const wchar_t* noun) {
    const bool hasEnding = url.ReverseFind(L'.') > url.ReverseFind(L'/');
    return hasEnding ? AfterLast(url, L'.').MakeUpper() + L" " + noun : CString(noun);
}

// Links with "https" start with "http" too and get the same name; "mailto:" gives "MAILTO 协议".
// Without a colon, max turns the -1 of Find into an empty prefix.
CString ProtocolOfLink(const CString& url) {
    return url.Left(4) == L"http" ? CString(kHttp) : url.Left(std::max(url.Find(L':'), 0)).MakeUpper() + L" 协议";
}

CString TypeOfLink(const CString& url) {
    const CString ending = url.Find(L'.') < 0 ? CString() : AfterLast(url, L'.').MakeUpper();
    // Compares only the start, because a path may follow the domain: a host under .com with the
    // folder news has the ending "COM/NEWS" and still counts as a document. An ending such as
    // "ZIP" goes on to TypeByEnding.
    const auto isSite = [&](const wchar_t* domain) { return ending.Str().starts_with(domain); };
    const bool isDocument = url.Find(L".htm") >= 0 || std::ranges::any_of(std::array{L"COM", L"NET", L"CN", L"ORG"}, isSite);
    return isDocument ? CString(kDocument) : TypeByEnding(url, L"文件");
}

void ShowPageSheet(IYWWebkit* page) {
    CComBSTR url;
    page->GetLocationUrl(&url);
    if (url.IsEmpty()) return;
    Sheet(405, L"属性", 21)
        .Row(406, 52, L"协议:", kHttp)
        .Row(407, 73, L"类型:", kDocument)
        .Row(408, 94, L"连接:", L"未加密")
        .Address(409, 117, url)
        .Row(410, 147, L"大小:", L"不可用")
        .Dates(411, 412)
        .Show();
}

void ShowImageSheet(const CString& url) {
    Sheet(420, AfterLast(url, L'/'), 20)
        .Row(421, 52, L"协议:", kHttp)
        .Row(422, 73, L"类型:", TypeByEnding(url, L"图像"))
        .Address(423, 97, url)
        .Dates(425, 426)
        .Show();
}

void ShowLinkSheet(const CString& url) {
    Sheet(430, AfterLast(url, L'/'), 20)
        .Row(431, 52, L"协议:", ProtocolOfLink(url))
        .Row(432, 73, L"类型:", TypeOfLink(url))
        .Address(433, 97, url)
        .Show();
}

// The menu.

bool HasDeveloperTools() {
    // The files are looked up once, at the first menu that asks; the answer then holds until the
    // program ends.
    static const bool installed = base::CheckFileExist(base::GetExeFolder() + L"devtools_resources.pak") &&
                                  base::CheckFileExist(base::GetExeFolder() + L"Probekit.exe");
    return installed;
}

// The first case that fits decides: selected text in an editable field gets the editing items,
// selected text elsewhere only Copy, and everything else the page items. The names are what
// ShowPageMenu compares, so change them in both places.
void FillMenu(CQJYWMenuEx& menu, IQKData* click, const CString& link, const CString& picture) {
    const int clicked = GetEventInt(click, L"typeFlags");
    if (clicked & WKC_EDITABLE) {
        const auto can = [state = GetEventInt(click, L"editStateFlags")](int bit) { return (state & bit) != 0; };
        menu.AppendItem({.name = L"Cut", .text = L"剪切", .enabled = can(WKS_CUT)});
        menu.AppendItem({.name = L"Copy", .text = L"复制", .enabled = can(WKS_COPY)});
        menu.AppendItem({.name = L"Paste", .text = L"粘贴", .enabled = can(WKS_PASTE)});
        menu.AppendItem({.name = L"SelectAll", .text = L"全部选择", .enabled = can(WKS_SELECTALL)});
        return;
    }
    if (clicked & WKC_SELECTION) return menu.AppendItem({L"Copy", L"复制"});
    menu.AppendItem({L"Reload", L"重新载入"});
    menu.AppendSeparator();
    menu.AppendItem({L"PageSource", L"查看网页源码"});
    menu.AppendItem({L"CleanCache", L"清空缓存"});
    if (HasDeveloperTools()) menu.AppendItem({L"ShowDevTools", L"开发者工具"});
    menu.AppendSeparator();
    menu.AppendItem({L"PageInfo", L"查看网页信息"});
    // A picture inside a link offers only the picture's address. The link gets its turn when one
    // of the picture's tests fails.
    if ((clicked & WKC_MEDIA) && GetEventInt(click, L"mediaStateType") == 0 && !picture.IsEmpty())
        menu.AppendItem({L"ImageUrl", L"查看图片地址"});
    else if ((clicked & WKC_LINK) && !link.IsEmpty() && link != L"about:blank")
        menu.AppendItem({L"LinkUrl", L"查看链接地址"});
}

}  // namespace

// The page comes as a CComPtr by value, which holds a reference of its own while the menu or a
// sheet is open.
void ShowPageMenu(CComPtr<IYWWebkit> page, IQKData* click) {
    // Read once, before the menu opens, so the sheet shows the same address by which FillMenu
    // chose the item.
    const CString link = GetEventText(click, L"linkUrl"), picture = GetEventText(click, L"sourceUrl");
    CQJYWMenuEx menu(page, 130);
    FillMenu(menu, click, link, picture);
    SetCursor(LoadCursorW(nullptr, IDC_ARROW));
    const CString choice = menu.TrackPopupMenu(GetCursorPoint());
    if (choice == L"Reload")
        page->Reload();
    else if (choice == L"PageInfo")
        ShowPageSheet(page);
    else if (choice == L"ImageUrl")
        ShowImageSheet(picture);
    else if (choice == L"LinkUrl")
        ShowLinkSheet(link);
    else if (choice == L"CleanCache")
        page->ClearCache();
    else if (choice == L"ShowDevTools")
        page->ShowDevTools();
    else if (!choice.IsEmpty())
        page->ExecCommand(choice);
}
