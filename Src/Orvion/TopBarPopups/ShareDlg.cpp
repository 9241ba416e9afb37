// The pages behind the share button and the watch-on-phone button.
#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/YW/Framework.h"
#include "Src/Include/PlayStat/ClickReports.h"
#include "Src/Include/Services/UrlText.h"
#include "Src/Include/Services/VideoInfoHelper.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/Orvion/TopBarPopups/WebPopup.h"

namespace {

namespace DPI = Util::YW::DPI;

// Layout units; both are scaled for the DPI where they are used.
constexpr LONG kFullScreenShift = 60, kBeyondPlayer = 12;

// clang-format off
constexpr ElementLayout Corner(const wchar_t* image) {
    // Both layouts get their arrow from here under the one name that .arrow repeats in each kind.
    // WebPopup finds the element by that name, so the two have to change together.
    return {.kind = Kind::ImageStatic, .name = L"tipscorner", .anchor = Anchor::TopLeft,
            .margin = {0, 4, 0, 0}, .autoWidth = true, .autoHeight = true, .text = image};
}

constexpr ElementLayout kShareLayout{
    .kind = Kind::Popup, .name = L"ShareDlg", .size = {410, 214}, .transparent = true, .children = {
        {.name = L"tipsbg", .fillParent = true, .background = {.image = L"sysres:Common\\tips_bg@2x.png"}},
        Corner(L"sysres:Common\\tips_corner.svg"),
        {.name = L"frm_webkit_browser", .margin = {15, 10, 15, 20}, .fillParent = true},
    }};

// WebPopupKind refers to its layout and WebPopup refers to its kind, neither by copy, so both must
// outlive the popup, as these constants do. The usesWebView2 function is called at each opening,
// so its answer may differ from one opening to the next.
constexpr WebPopupKind kShare{
    .layout = kShareLayout, .arrow = L"tipscorner",
    .row = {.command = CommandId::Share, .side = BarSide::Top, .button = L"Btn_Share", .hoverMs = 500, .watchMs = 50, .state = nullptr},
    .browser = {.frame = L"frm_webkit_browser", .errorPageStyle = ErrorPageStyle::ClearFloating, .framework = {.embedType = 36},
                .webView2 = {.embedType = 30013, .loadingBackground = 0xFFFFFFFF, .bkColor = 0xFFFFFFFF, .ownWindow = true}},
    .usesWebView2 = business::IsShareDlgUseWebView2};

constexpr ElementLayout kPhoneLayout{
    .kind = Kind::Popup, .name = L"PhoneWatchDlg", .size = {362, 201}, .opacity = 230, .transparent = true, .children = {
        Corner(L"sysres:Common\\phone_watch_tips_corner.svg"),
        {.margin = {0, 12, 0, 0}, .fillParent = true, .background = {.color = 0xFF000000, .corners = {2, 2}}, .children = {
            {.name = L"frm_webkit_browser", .margin = {1, 1, 1, 1}, .fillParent = true},
        }},
    }};

// The frame and arrow names here have to match elements of kPhoneLayout.
constexpr WebPopupKind kPhoneWatch{
    .layout = kPhoneLayout, .arrow = L"tipscorner",
    .row = {.command = CommandId::PhoneWatch, .side = BarSide::Top, .button = L"Btn_PhoneWatch", .hoverMs = 500, .watchMs = 50, .state = nullptr},
    .browser = {.frame = L"frm_webkit_browser", .errorPageStyle = ErrorPageStyle::ClearFloating, .framework = {.embedType = 50, .background = 0xFF000000},
                .webView2 = {.embedType = 30014, .loadingBackground = 0xFF000000, .bkColor = 0xFF000000, .ownWindow = true}},
    .usesWebView2 = business::IsPhoneWatchDlgUseWebView2};
// clang-format on

// What the two have in common: the upper strip drags them, and a window that the page opens ends full screen.
class SharingPopup : public WebPopup {
protected:
    using WebPopup::WebPopup;

    // Full screen moves the whole popup left by 60 units, which is 90 pixels at 150%. Its size and
    // height on the screen stay, and WebPopup then moves the arrow back under the button.
    RECT PlacePopup(const RECT& centred, const RECT&) override {
        RECT place = centred;
        if (m_player.GetView().IsFullScreen()) OffsetRect(&place, -DPI::ScaleX(kFullScreenShift), 0);
        return place;
    }

private:
    CQJYWWindow* PreparePopup(const BarPopupAnchor& anchor) override {
        // The base goes first because it creates the window and attaches m_root, which the
        // listener below needs. It releases m_root at each close, so the listener is added anew
        // for each opening.
        if (!WebPopup::PreparePopup(anchor)) return nullptr;
        m_root.ListenToMessage(YWM_HITTEST, [this](const tagBaseArg& message) {
            POINT point = GetMessagePoint(message);
            ScreenToClient(m_window.GetHwnd(), &point);
            // In layout units, scaled only for the test; the pointer comes in screen pixels and is
            // turned into client ones. A window 410 wide gives a strip from 15 to 335, 45 high.
            // The width is read for each message, so the strip follows a page that has changed its
            // size.
            RECT strip{15, 0, m_window.GetSize().cx - 75, 45};
            return PtInRect(&DPI::ScaleRECT(strip), point);
        });
        return &m_window;
    }

    bool OnNewWindow(IQKData*) override {
        // Tested first, so that a page opening a window from a normal player leaves the window
        // mode as it is.
        if (m_player.GetView().IsFullScreen()) m_player.Execute(CommandId::FullScreen);
        return false;
    }
};

class CShareDlg final : public SharingPopup {
public:
    explicit CShareDlg(IPlayerWindow& player) : SharingPopup(player, kShare) {}

private:
    // A page bar reports its own button.
    void OnPopupWanted(const BarPopupAnchor& anchor) override {
        if (anchor.button) ReportClickExposure(L"player", L"player", L"top_ctrl", L"分享", kClickEvent, L"player");
    }

    std::optional<CString> GetPageUrl() const override {
        const int type = VideoInfoHelper::GetCurrentVideoType();
        // Gives an id only if the current type is the one it belongs to, and an empty text
        // otherwise. A VOD play thus fills cid and vid and leaves pid empty; a live one fills only
        // pid. The empty ones still hold their place among the template's arguments.
        const auto idOf = [type](const wchar_t* name, int typeWithIt) {
            return type == typeWithIt ? EncodeId(business::ZV_GetIDFromIAllVideoInfo(name)) : CString();
        };
        return FillUrlTemplate(GetLiveServerUrl(L"URL_SHARE_DLG"), idOf(L"cid", PLAYTYPE_VOD), idOf(L"vid", PLAYTYPE_VOD),
                               idOf(L"pid", PLAYTYPE_LIVE), VideoInfoHelper::GetCurrentVideoKind(), L"player");
    }

    std::vector<HostMethod> GetPageMethods() override {
        return {
            {L"Close", [this](HostCall&) { CloseAfterPageCall(); }},
            {L"ChangeSize",
             [this](int width, int height) {
                 // A size that is zero or negative on either side is ignored and the window keeps
                 // its present one. Resize limits sizes that are too large.
                 if (width > 0 && height > 0) Resize(width, height);
             }},
            {L"HideCloseBtn", [](HostCall&) {}},  // this popup has none
        };
    }

    RECT PlacePopup(const RECT& centred, const RECT& anchor) override {
        const PlayerView& view = m_player.GetView();
        if (!view.highQuality) return SharingPopup::PlacePopup(centred, anchor);
        // Not the window's edge: over a docked panel the pointer could not reach it from its button.
        const LONG right = view.video.right + DPI::ScaleX(kBeyondPlayer);
        // Aligned by the right edge, not centred under the button. At 100%, a video that ends at
        // 1000 puts the right edge at 1012, so a popup 410 wide starts at 602.
        return {right - Width(centred), centred.top, right, centred.bottom};
    }
};

class CPhoneWatchDlg final : public SharingPopup {
public:
    explicit CPhoneWatchDlg(IPlayerWindow& player) : SharingPopup(player, kPhoneWatch) {}

private:
    std::optional<CString> GetPageUrl() const override {
        const CString url = GetLiveServerUrl(L"URL_PHONE_WATCH_DLG");
        // With no address configured the answer is nothing, and PreparePopup then makes no window.
        // An empty text would count as an address and open the popup.
        return url.IsEmpty() ? std::nullopt : std::optional(url);
    }
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeShareDlg(IPlayerWindow& player) {
    return std::make_unique<CShareDlg>(player);
}

std::unique_ptr<PlayerFeature> MakePhoneWatchDlg(IPlayerWindow& player) {
    return std::make_unique<CPhoneWatchDlg>(player);
}
