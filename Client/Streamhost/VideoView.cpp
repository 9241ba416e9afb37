/*
 * Shows the play, either in a child window or as an element inside a framework frame, and turns
 * the mouse over it into player events. Both ways meet in the same functions: Draw paints and
 * HandleMouse takes the input, while PaintWindow and VideoElement merely adapt them. The state of
 * the play is read from PlayEngine at each paint and is not kept here. The view itself keeps the
 * window or element, the last cursor position, the grip of a drag and the borders last announced.
 */
#include "Client/Streamhost/VideoView.h"

#include "Client/Corva/Corva.h"
#include "Client/Fundus/Buffer.h"
#include "Client/Mercato/Mercato.h"
#include "Client/Nexa/NotificationHub.h"
#include "Client/Viduvade/PlayEngine.h"
#include "Client/Viduvade/Videos.h"
#include "Client/YW/Element.h"
#include "Client/YW/Framework.h"
#include "Windows/Capture.h"
#include "Windows/Desktop.h"
#include "Windows/Standin.h"

#include <cairo.h>

namespace {

constexpr const wchar_t* kWindowClass = L"ZelvanPlayCtrl";

Standin::TestPicture PresentPicture(const PlayEngine& engine) {
    // The caller makes sure that a video is loaded, since the pointer is used untested.
    const Standin::VideoRecord& video = *engine.GetVideo();
    if (engine.IsInAd()) return {.title = L"广告"};
    std::wstring note = L"  ·  " + business::GetFormatBtnText(engine.definition.c_str()).Str();
    if (engine.enhancement) note += L"+";
    if (engine.rate != 1) note += FormatText(L"  ·  %gx", engine.rate);
    // An index past the end, such as IOnlySeeHimMgr::kNone, adds no names.
    if (engine.GetStarGroup() < video.starGroups.size()) {
        note += L"  ·  只看";
        for (const auto& star : video.starGroups[engine.GetStarGroup()].stars) note += L" " + star->name.Str();
    }
    if (engine.IsMuted()) note += L"  ·  静音";
    return {GetPictureTitle(video.title, video.chid), engine.GetPosition(), engine.definition, note};
}

// The largest size of that shape inside the area.
SIZE Fit(SIZE shape, SIZE area) {
    // 1920 x 1080 in 800 x 600 gives the factors 0.417 and 0.556; the smaller one wins and the
    // result is 800 x 450. A shape with a zero side counts as 1 there, and the result is at least
    // 1 x 1, so callers may divide by it.
    const double factor = std::min(1.0 * area.cx / std::max<LONG>(shape.cx, 1), 1.0 * area.cy / std::max<LONG>(shape.cy, 1));
    return {std::max(1, static_cast<int>(shape.cx * factor + 0.5)), std::max(1, static_cast<int>(shape.cy * factor + 0.5))};
}

// The setting runs from -100, which is black, to 100.
void ApplyBrightness(cairo_t* context) {
    const double change = std::clamp(GetConfigInt(L"Player", L"brightness", 0), -100, 100) / 100.0;
    if (change == 0) return;
    const double grey = change > 0 ? 1 : 0;
    // Lays a veil over the picture: -40 is black at 0.4, 50 is white at 0.25. White stops at one
    // half, so the brightest setting still shows the picture.
    cairo_set_source_rgba(context, grey, grey, grey, change > 0 ? change / 2 : -change);
    cairo_paint(context);
}

void DrawVideo(cairo_t* context, SIZE area, const PlayEngine& engine) {
    const SIZE source = engine.GetVideo()->size;
    const SIZE shapes[] = {source, area, {16, 9}, {4, 3}};  // by scale mode
    // The scale mode must be one of four consecutive values beginning with VIDEOSCALE_SOURCE, as
    // it is used as an index without a check.
    const SIZE shown = Fit(shapes[engine.scaleMode - VIDEOSCALE_SOURCE], area);
    // The source in its own shape at the height of the shown area, however wide that gets; the
    // width offered is large enough for the height to decide. 1920 x 1080 shown as 4:3 in 800 x
    // 600 is drawn 1067 x 600.
    const SIZE drawn = Fit(source, {shown.cy * std::max<LONG>(source.cx, 1), shown.cy});
    cairo_save(context);
    cairo_translate(context, (area.cx - shown.cx) / 2, (area.cy - shown.cy) / 2);
    // Clipped before the scaling, in pixels of the area. The clip also keeps the brightness veil
    // off the black borders.
    cairo_rectangle(context, 0, 0, shown.cx, shown.cy);
    cairo_clip(context);
    // Rounding can set the two widths slightly apart, and that should not count as stretching. In
    // the 4:3 example, 1067 is squeezed to 800.
    const bool stretched = std::abs(drawn.cx - shown.cx) > 2;
    if (stretched) cairo_scale(context, 1.0 * shown.cx / drawn.cx, 1);
    Standin::DrawTestPicture(context, stretched ? drawn : shown, PresentPicture(engine));
    ApplyBrightness(context);
    cairo_restore(context);
}

void HandPictureToQuoteEditor() {
    const PlayEngine& engine = PlayEngine::Main();
    const HWND handle = ZV_GetPlayerSubWindow(PlayerSubWindow::QuoteEditor);
    const CComPtr<IYWWnd> editor = static_cast<IYWWnd*>(GetPropW(handle, L"DIALOGUEEDIT_DLG_IYWWIN"));
    // A null window handle has no property, so a closed editor ends here as well. The smart
    // pointer holds the editor during the dispatch.
    if (!editor || !engine.GetVideo()) return;
    Standin::TestPicture picture = PresentPicture(engine);
    // The quote shows the title and position without the playing settings, and at the video's own
    // size instead of the window's.
    picture.note.clear();
    const auto buffer = Util::Data::MakeQKBuffer(EncodePng(Standin::MakeTestPicture(engine.GetVideo()->size, picture)));
    // The message carries a bare pointer to the buffer, so the local variable has to hold it until
    // the dispatch returns.
    tagBaseArg message{
        .id = YWM_COMMAND,
        .arg = {static_cast<INT_PTR>(FrameCommand::TakePicture), reinterpret_cast<INT_PTR>(static_cast<IQKBuffer*>(buffer))}};
    Util::YW::DispatchFrameMsg(editor, &message);
}

}  // namespace

class VideoView::VideoElement final : public Element {
public:
    // Translates the framework's mouse messages into those of Windows, so that an element behaves
    // as the window does. The rest goes to the base class.
    HRESULT HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) override {
        static const std::map<UINT, UINT> kMouseMessages{{YWM_MOUSEMOVE, WM_MOUSEMOVE},         {YWM_MOUSELEAVE, WM_MOUSELEAVE},
                                                         {YWM_LBUTTONDOWN, WM_LBUTTONDOWN},     {YWM_LBUTTONUP, WM_LBUTTONUP},
                                                         {YWM_LBUTTONDBLCLK, WM_LBUTTONDBLCLK}, {YWM_RBUTTONUP, WM_RBUTTONUP}};
        const auto mouse = kMouseMessages.find(message->id);
        if (mouse == kMouseMessages.end()) return Element::HandleMessage(target, message, a, b, c);
        // The answer can be dropped because HandleMouse knows each message in the table.
        Get().HandleMouse(mouse->second);
        return S_OK;
    }

private:
    void Paint(Painter& painter) override { Get().Draw(painter.Context(), painter.Size()); }
    bool HasOwnInput() const override { return true; }
};

void Standin::SetVideoOverlay(VideoOverlay overlay) {
    // Does not repaint by itself; the overlay appears with the next paint, which RepaintVideo can
    // ask for.
    VideoView::Get().overlay = std::move(overlay);
}
void Standin::RepaintVideo() {
    VideoView::Get().Repaint();
}

VideoView& VideoView::Get() {
    static VideoView& view = *new VideoView;  // its element must not end after the framework
    return view;
}

HRESULT VideoView::CreateAsChild(HWND parent) {
    // The window class is registered at the first call and its procedure leads to the one shared
    // view, so nothing has to be stored with the window.
    static const ATOM windowClass = [] {
        const WNDCLASSEXW record{
            .lpfnWndProc = [](HWND window, UINT message, WPARAM wParam,
                              LPARAM lParam) { return Get().HandleMessage(window, message, wParam, lParam); },
            .hCursor = LoadCursorW(nullptr, IDC_ARROW),
            .lpszClassName = kWindowClass};
        return RegisterClassExW(&record);
    }();
    // Tested before Destroy, so a bad parent leaves the present view standing. After that the old
    // window or element must go, as the view has one or the other.
    if (!windowClass || !IsWindow(parent)) return E_INVALIDARG;
    Destroy();
    m_window = CreateWindowExW(0, kWindowClass, L"", WS_CHILD | WS_CLIPSIBLINGS, 0, 0, 0, 0, parent);
    return m_window ? S_OK : E_FAIL;
}

HRESULT VideoView::CreateInFrame(IYWFrame* frame) {
    if (!frame) return E_POINTER;
    Destroy();
    m_element = CComPtr<Element>(new VideoElement);
    const auto black = Util::YW::Make<IYWColor>();
    black->SetColor(0xFF000000);
    m_element->SetBackground(black);
    m_element->SetName(L"Video");
    m_element->SetFillParent(TRUE);
    // Hidden like a new child window, until Show.
    m_element->SetHidden(TRUE);
    return m_element->Create(frame, nullptr);
}

void VideoView::Destroy() {
    // With these cleared, the next window announces its borders anew, even when they equal the
    // last ones.
    m_cursor = {};
    m_borders = {};
    // The member is emptied before the window goes, so messages sent during the destruction no
    // longer find it. A second call passes null, which DestroyWindow merely refuses.
    DestroyWindow(std::exchange(m_window, nullptr));
    if (const CComPtr<IYWFrame> element = std::exchange(m_element, nullptr)) element->Destroy();
}

bool VideoView::IsAt(POINT screenPoint) const {
    const HWND window = WindowFromPoint(screenPoint);
    if (!m_element) return m_window && window == m_window;
    CComPtr<IYWFrame> top;
    // An element has no window of its own, so the framework has to tell which frame lies on top
    // there. Attach takes over the reference that comes with the frame. Where the window is not
    // the framework's, top stays null and the answer is false.
    if (const auto root = Util::YW::WindowFromHandle(window)) top.Attach(Util::YW::TopFrameFromPoint(screenPoint, root));
    return top == m_element;
}

void VideoView::Show(bool show) {
    if (m_window) ShowWindow(m_window, show ? SW_SHOWNOACTIVATE : SW_HIDE);
    if (m_element) m_element->SetHidden(!show);
    Repaint();
}

void VideoView::Repaint() {
    // No erasing, since PaintWindow lays down its own black and an erased ground could flicker.
    if (m_window) InvalidateRect(m_window, nullptr, FALSE);
    if (m_element) m_element->Repaint();
}

LRESULT VideoView::HandleMessage(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
    // Works with the handle it is given, because m_window is still null while CreateWindowExW
    // sends its first messages. Capture lost to another window ends a drag just as releasing the
    // button does.
    if (message == WM_PAINT)
        PaintWindow();
    else if (message == WM_COMMAND && wParam == PLAYER_COMMAND_CAPTURE)
        HandPictureToQuoteEditor();
    else if (message == WM_CAPTURECHANGED)
        m_grip.reset();
    else if (!HandleMouse(message))
        return DefWindowProcW(window, message, wParam, lParam);
    return 0;
}

bool VideoView::HandleMouse(UINT message) {
    PlayEngine& engine = PlayEngine::Main();
    switch (message) {
        case WM_MOUSEMOVE: {
            POINT cursor;
            GetCursorPos(&cursor);
            // Windows also sends moves when the cursor has stayed in place, for example after a
            // window changed beneath it. Those are taken but not reported.
            if (std::exchange(m_cursor, cursor) == cursor) return true;
            // The grip is the cursor's distance from the window's corner. With a grip of 300, 200
            // and the cursor at 1000, 700 the corner goes to 700, 500.
            if (m_grip) Util::YW::DragWindow(business::GetZelvanPlayerDlgHwnd(), {cursor.x - m_grip->x, cursor.y - m_grip->y});
            engine.Fire(PlayerEvent::MouseMove);
            return true;
        }
        case WM_MOUSELEAVE: engine.Fire(PlayerEvent::MouseLeave); return true;
        case WM_LBUTTONDOWN:
            TakePlayer();
            engine.Fire(PLAYER_CLICKED);
            return true;
        case WM_LBUTTONUP:
            // The grip goes first; the release then brings WM_CAPTURECHANGED, which finds nothing
            // left to end.
            m_grip.reset();
            if (m_window) ReleaseCapture();
            return true;
        case WM_LBUTTONDBLCLK: engine.Execute(CommandId::FullScreen); return true;
        case WM_RBUTTONUP: SendFrameCommand(FrameCommand::ShowContextMenu); return true;
        default: return false;
    }
}

// The picture moves the player's window, as its title does.
void VideoView::TakePlayer() {
    const HWND player = business::GetZelvanPlayerDlgHwnd();
    // A full-screen or maximised player stays where it is. Without a grip, later moves are just
    // reported, and the click is reported either way.
    if (PlayEngine::Main().fullScreen || IsZoomed(player)) return;
    POINT cursor;
    RECT rect;
    GetCursorPos(&cursor);
    GetWindowRect(player, &rect);
    m_grip = POINT{cursor.x - rect.left, cursor.y - rect.top};
    SetCapture(m_window);  // an element has it already
}

void VideoView::PaintWindow() {
    // Done before the early return, because Windows repeats WM_PAINT as long as a window has an
    // invalid area. A child window starts at 0 x 0 and does return early until it is placed.
    Standin::TakeInvalidRect(m_window);
    Standin::PixelBuffer* const buffer = Standin::GetWindowPixels(m_window);
    if (!buffer || buffer->width <= 0 || buffer->height <= 0) return;
    const OwnContext context = OpenContext(buffer->pixels.data(), {buffer->width, buffer->height});
    cairo_set_source_rgb(context.get(), 0, 0, 0);
    cairo_paint(context.get());
    Draw(context.get(), {buffer->width, buffer->height});
}

// The player works out from this where the danmu may run. The news waits until the picture is painted.
void VideoView::AnnounceBlackBorders(SIZE area) {
    // The order must match the shapes in DrawVideo: source 1, whole area 3, 16:9 6 and 4:3 5.
    constexpr int kModes[] = {1, 3, 6, 5};  // by scale mode, as the notice numbers them
    const PlayEngine& engine = PlayEngine::Main();
    const Borders now{area, engine.GetVideo()->size, kModes[engine.scaleMode - VIDEOSCALE_SOURCE]};
    // Runs at each paint while a video plays, so the news goes out just when something differs. A
    // new area counts too, though the text carries only source and mode, as in 1920_1080_1.
    if (std::exchange(m_borders, now) == now) return;
    // The task runs after this function has returned, hence the copy.
    Standin::PostTask([now] {
        if (const auto hub = CreateSibling<INotificationHub>())
            hub->NotifyObservers(L"BlackBorderAreaChange",
                                 FormatText(L"%d_%d_%d", now.source.cx, now.source.cy, now.mode).c_str());
    });
}

// On black.
void VideoView::Draw(cairo_t* context, SIZE area) {
    const PlayEngine& engine = PlayEngine::Main();
    const bool plays = engine.GetState() != PlayEngine::State::Stopped;
    // An advertisement is drawn even while the state is still Stopped. Hiding the picture leaves
    // the overlay and the notice of the borders as they are.
    if ((plays || engine.IsInAd()) && !engine.pictureHidden) DrawVideo(context, area, engine);
    if (plays) AnnounceBlackBorders(area);
    if (plays && overlay) overlay(context, area, engine.GetPosition());
    // Last, so that it lies over the picture and the overlay. An advertisement keeps it away.
    if (!engine.IsLoading() || engine.IsInAd() || loadingFrame.pixels.empty()) return;
    const auto width = static_cast<float>(loadingFrame.width), height = static_cast<float>(loadingFrame.height);
    // Centred at its own size without scaling. A frame 800 wide in an area of 600 starts at -100,
    // so both sides are cut.
    const auto left = static_cast<float>((area.cx - loadingFrame.width) / 2),
               top = static_cast<float>((area.cy - loadingFrame.height) / 2);
    DrawPixels(context, loadingFrame.pixels.data(), {loadingFrame.width, loadingFrame.height}, {0, 0, width, height},
               {left, top, width, height});
}
