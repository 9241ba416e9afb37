// The page on which fans give coupons. It opens when the picture of the video's fan board has been looked up.
#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Include/Downloads/UnionInfo.h"
#include "Src/Include/Services/UrlText.h"
#include "Src/Orvion/TopBarPopups/WebPopup.h"

namespace {

constexpr const char* kPictureField = "new_pic_hz";
constexpr UINT kAfterAnswerMs = 100;
constexpr SIZE kAroundPage{28, 31};

// clang-format off
constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"give_coupon_tips_wnd", .size = {358, 238},
    .background = {.image = L"platformres:ctrlbar_btn\\give_coupon_tips_bg.gft"}, .transparent = true, .children = {
        {.name = L"frm_give_coupon_up_arrow", .anchor = Anchor::TopLeft, .size = {12, 6}, .margin = {0, 7, 0, 0},
         .background = {.image = L"platformres:ctrlbar_btn\\give_coupon_arrorow_gray.svg"}},
        {.name = L"frm_give_coupon_browser", .anchor = Anchor::All, .margin = {15, 13, 15, 20}},
    }};

constexpr WebPopupKind kCoupon{
    .layout = kLayout, .arrow = L"frm_give_coupon_up_arrow",
    .row = {.command = CommandId::Coupon, .side = BarSide::Top, .button = L"Btn_GiveCoupon", .gap = -10, .watchMs = 300, .state = nullptr},
    .browser = {.frame = L"frm_give_coupon_browser", .errorPageStyle = ErrorPageStyle::DarkFloating, .framework = {.embedType = 58},
                .webView2 = {.embedType = 30032, .loadingBackground = 0xFF2E2E36, .bkColor = 0xFF2E2E36}},
    .usesWebView2 = business::IsGiveCouponWndUseWebView2};
// clang-format on

class CGiveCouponWnd final : public WebPopup {
public:
    explicit CGiveCouponWnd(IPlayerWindow& player) : WebPopup(player, kCoupon) {}

private:
    void OnKloopId(const CString& fanBoardId) override {
        if (std::exchange(m_fanBoardId, fanBoardId) != fanBoardId) m_picture.Empty();
    }

    void OnPopupWanted(const BarPopupAnchor&) override {
        if (const auto url = FillUrlTemplate(GetLiveServerUrl(L"CGI_KLOOP_INFO"), EncodeId(m_fanBoardId)))
            m_downloader.DownloadUnionInfo({m_fanBoardId.Str()}, *url, {{kPictureField, Union::UnionInfoField::Type::Text}});
    }

    void OnKloopInfo(const Union::UnionInfo& boards) {
        if (!boards.empty() && !m_fanBoardId.IsEmpty() && boards[0]->id == m_fanBoardId) {
            const auto picture = boards[0]->texts.find(kPictureField);
            m_picture = picture == boards[0]->texts.end() ? CString() : picture->second;
        }
        m_openTimer.Start(kAfterAnswerMs, [this] {
            m_isAnswered = true;
            OpenPopupIfStillWanted();
            m_isAnswered = false;
        });
    }

    CQJYWWindow* PreparePopup(const BarPopupAnchor& anchor) override {
        if (!m_isAnswered || !WebPopup::PreparePopup(anchor)) return nullptr;
        m_window.SetTitle(L"GiveCouponWnd");
        return &m_window;
    }

    std::optional<CString> GetPageUrl() const override {
        return FillUrlTemplate(GetLiveServerUrl(L"CGI_GIVE_USER_COUPON2"), EncodeId(m_fanBoardId), base::UrlEncode(m_picture));
    }

    std::vector<HostMethod> GetPageMethods() override {
        return {
            {L"Close", [this](HostCall&) { CloseAfterPageCall(); }},
            {L"ChangeSize",
             [this](int width, int height) {
                 if (width >= 0 && height >= 0) Resize(int64_t{width} + kAroundPage.cx, int64_t{height} + kAroundPage.cy);
             }},
            {L"GiveCouponResult", [](HostCall&) {}},
        };
    }

    void OnNavigateComplete(IQKData*) override {
        m_arrow.SetBackgroundImage(L"platformres:ctrlbar_btn\\give_coupon_arrorow.svg");
    }

    CString m_fanBoardId, m_picture;
    Union::CUnionInfoDownloader m_downloader{[this](const Union::UnionInfo& boards) { OnKloopInfo(boards); }};
    Helpers::Timer m_openTimer;
    bool m_isAnswered = false;
};

}  // namespace

std::unique_ptr<PlayerFeature> MakeGiveCouponWnd(IPlayerWindow& player) {
    return std::make_unique<CGiveCouponWnd>(player);
}
