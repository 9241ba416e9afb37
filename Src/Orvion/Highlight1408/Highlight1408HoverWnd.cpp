/*
 * Shows a highlight's picture, time and title above its dot and tells one callback when the
 * pointer enters, leaves or clicks. Create comes first, then SetHighlightInfo fills and places the
 * window and starts the picture load, and Show sets the callback and begins to poll the pointer.
 * The poll ends when the pointer leaves or at Hide, and Hide also drops the callback.
 */
#include "Src/Orvion/Highlight1408/Highlight1408HoverWnd.h"

#include "Client/DataReport/DataReport.h"
#include "Client/YW/Framework.h"
#include "Src/Include/Services/ProcessObjectRegistry.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Src/YWWrapper/QJYWControls.h"

namespace {

constexpr UINT kHoverTimer = 1, kHoverMs = 10;
// The two parts that take the mouse. The same names serve the click reports and the click test in
// OnMessage, so both must match the layout.
constexpr const wchar_t* kClickAreas[] = {L"frmPreviewPic", L"frmTitleRoundBg"};
constexpr BackgroundLayout kPlate{.color = 0xFF2D2E35, .corners = {2, 2}};

// clang-format off
constexpr ElementLayout Note(const wchar_t* text) {
    return {.kind = Kind::Static, .anchor = Anchor::TopCenter, .margin = {0, 44, 0, 0}, .text = text, .textColor = 0x72E6E9F0};
}

// The parts are 148 wide at x 10 in a window 168 wide, which leaves a clear rim of 10 on either
// side. The picture ends at y 94 and the title begins at 88, so they overlap by 6. Three plates
// fill the same picture area, and SetPreviewState picks the one to be seen.
constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"Highlight1408HoverWnd", .size = {168, 150}, .text = L"ZelvanPlayerDlg_1408Wnd", .cursor = L"hand",
    .transparent = true, .children = {
        {.kind = Kind::Control, .name = L"frmTitleRoundBg", .position = {10, 88}, .size = {148, 50}, .cursor = L"hand", .takesMouse = true, .children = {
            {.name = L"frmTitle", .fillParent = true, .background = {.color = 0x99000000, .corners = {2, 2}}, .mouseTransparent = true, .children = {
                {.kind = Kind::Static, .name = L"staticTitle", .position = {8, 11}, .size = {132, 36}, .textColor = 0xFFFFFFFF, .font = {9},
                 .wrapWidth = 132, .multiLine = true, .endEllipsis = true},
            }},
        }},
        {.kind = Kind::Control, .name = L"frmPreviewPic", .position = {10, 10}, .size = {148, 84}, .cursor = L"hand", .takesMouse = true, .children = {
            {.name = L"frmPreviewRoundBg", .fillParent = true, .background = kPlate, .mouseTransparent = true, .children = {
                {.kind = Kind::Custom, .classId = IZVImageStatic::ClassId, .name = L"Poster", .size = {148, 84}},
            }},
            {.name = L"frmPreviewLoading", .fillParent = true, .background = kPlate, .mouseTransparent = true, .children = {
                {.kind = Kind::AnimatedPicture, .anchor = Anchor::TopCenter, .size = {14, 14}, .margin = {0, 18, 0, 0}, .text = L"sysres:Common/loading.gif"},
                Note(L"正在加载..."),
            }},
            {.name = L"frmLoadPicFail", .fillParent = true, .background = kPlate, .hidden = true, .mouseTransparent = true, .children = {
                {.kind = Kind::ImageStatic, .anchor = Anchor::TopCenter, .size = {24, 24},
                 .margin = {0, 18, 0, 0}, .text = L"platformres:highlight_1408\\tip.svg"},
                Note(L"加载失败"),
            }},
            {.name = L"frmBottomShadow", .anchor = Anchor::BottomLeftToRight, .size = {0, 26}, .background = {.gradientTo = 0x72000000},
             .mouseTransparent = true, .children = {
                {.kind = Kind::Static, .name = L"staticSeekTime", .anchor = Anchor::BottomLeft, .margin = {6, 0, 0, 3}, .textColor = 0xFFFFFFFF, .font = {7.5}},
            }},
        }},
    }};
// clang-format on

}  // namespace

bool CHighlight1408HoverWnd::Create(HWND owner) {
    if (m_pWnd) return true;
    if (!owner || !CreateFromLayout(owner, kLayout)) return false;
    ModifyStyleEx(0, WS_EX_TOOLWINDOW);
    ListenWindowEvents();
    m_caches.Add(m_hWnd);
    if (m_poster.Attach(m_pWnd, L"Poster")) m_poster.Get()->SetCornerRadius(2, 2);
    if (IDataReport* const report = GetDataReport())
        for (const wchar_t* name : kClickAreas) report->SetElementReport(FindElement(m_pWnd, name), {.id = L"1408point_click"});
    // A new window has not been given to the report service yet, whatever was true of an earlier
    // one.
    m_reportsClicks = false;
    return true;
}

void CHighlight1408HoverWnd::ReportClicks() {
    IDataReport* const report = GetDataReport();
    // The exchange stands last, so the flag is set only when there is a service and a window to
    // add. Further calls then add nothing.
    if (report && m_pWnd && !std::exchange(m_reportsClicks, true)) report->AddReportWindow(m_pWnd);
}

void CHighlight1408HoverWnd::SetHighlightInfo(const HighlightPoint& point, POINT dot, const RECT& bounds) {
    m_time = point.time;
    // The time is in milliseconds: 125000 becomes 125 seconds and shows as "02:05".
    const unsigned seconds = point.time / 1000;
    CQJYWStatic(m_pWnd, L"staticSeekTime").SetText(FormatText(L"%02d:%02d", seconds / 60, seconds % 60).c_str());
    CQJYWStatic(m_pWnd, L"staticTitle").SetText(point.title);

    // Centres the window on the dot with its lower edge at the dot's centre: for a dot at (500,
    // 800) and a size of 168 by 150 the corner is (416, 650).
    SetPosition(dot.x - GetSize().cx / 2, dot.y - GetSize().cy);
    const RECT rect = GetWindowRect();
    // From here on the numbers are pixels. With bounds from 400 to 1200 and a width of 168, a left
    // edge of 390 moves to 400 and one of 1100 moves to 1032.
    const LONG left = rect.left < bounds.left ? bounds.left : std::min(rect.left, bounds.right - Width(rect));
    // The dot came in layout units, so its one-unit square is scaled before it is used beside the
    // pixel rectangle.
    RECT spot = RectAt(dot, {1, 1});
    SetWindowRect(KeepOnScreen(RectAt({left, rect.top}, {Width(rect), Height(rect)}), Util::YW::DPI::ScaleRECT(spot)),
                  ZOrder::Top);

    // Has to precede the load: set afterwards, it would cover a result that had come at once.
    SetPreviewState(PreviewState::Loading);
    // An empty file name means the picture could not be had; the poster then keeps its old
    // content, hidden behind the failure plate.
    m_picture.Load(nullptr, point.pictureUrl, [this](const CString& file) {
        if (!file.IsEmpty()) m_poster.SetUrl(file);
        SetPreviewState(file.IsEmpty() ? PreviewState::Failed : PreviewState::Shown);
    });
}

void CHighlight1408HoverWnd::SetPreviewState(PreviewState state) {
    using Frame = CQJYWElement<IYWElement>;
    Frame(m_pWnd, L"frmPreviewLoading").SetHidden(state != PreviewState::Loading);
    Frame(m_pWnd, L"frmLoadPicFail").SetHidden(state != PreviewState::Failed);
    Frame(m_pWnd, L"frmPreviewRoundBg").SetHidden(state != PreviewState::Shown);
}

void CHighlight1408HoverWnd::Show(IHighlight1408HoverWndCallback& callback) {
    // Set before the tracking starts, which does nothing without a callback. When the bubble moves
    // to another dot while tracked, the running timer simply goes on.
    m_callback = &callback;
    StartHoverTrack();
    ShowWindow(SW_SHOWNOACTIVATE);
    UpdateWindow(m_hWnd);  // its rim lies over the dot, and lets the mouse through only once it is painted
}

// OnTimer uses the callback without a check, so the timer has to stop wherever the callback is
// dropped.
void CHighlight1408HoverWnd::Hide() {
    m_callback = nullptr;
    m_tracking = false;
    KillTimer(kHoverTimer);
    ShowWindow(SW_HIDE);
}

void CHighlight1408HoverWnd::StartHoverTrack() {
    if (m_callback && !std::exchange(m_tracking, true)) SetInterval(kHoverTimer, kHoverMs);
}

// The clear rim lets the mouse through and still counts as inside, so no message would tell.
void CHighlight1408HoverWnd::OnTimer(UINT) {
    const bool inside = IsUnderCursor();
    // Only a change is told; a tick that finds the pointer where it was ends here.
    if (std::exchange(m_hovered, inside) == inside) return;
    if (inside) return m_callback->OnBubbleEntered();
    // Tracking ends before the callback hears of it, so a Show from inside that call can start it
    // anew. Otherwise the next mouse move or click over the window does.
    m_tracking = false;
    KillTimer(kHoverTimer);
    m_callback->OnBubbleLeft();
}

bool CHighlight1408HoverWnd::OnMessage(IYWElement* source, const tagBaseArg& message) {
    if (message.id == YWM_MOUSEMOVE || message.id == YWM_CLICK) StartHoverTrack();
    const auto isSource = [source](const wchar_t* name) { return GetElementName(source) == name; };
    const bool isClick = message.id == YWM_CLICK && std::ranges::any_of(kClickAreas, isSource);
    // After Hide there is no callback, and a click is ignored. The result stays false in every
    // case, so the message is not claimed here.
    if (isClick && m_callback && IsUnderCursor()) m_callback->OnBubbleClicked(m_time);
    return false;
}
