#include "Client/Streamhost/PlayControl.h"

#include "Client/Corva/Corva.h"
#include "Client/Mercato/Mercato.h"
#include "Client/SharedObject.h"
#include "Client/Viduvade/PlayEngine.h"
#include "Client/YW/Framework.h"
#include "Windows/Desktop.h"
#include "Windows/Graphics.h"
#include "Windows/Messages.h"

#include <cairo.h>

#include <cmath>

namespace {

constexpr const wchar_t* kWindowClass = L"ZelvanPlayCtrl";
constexpr UINT kFrameMs = 40, kFrameContextMenu = 444;

// Moving bands, the title and the play time: enough to see a video play, pause and jump.
void DrawTestPicture(cairo_t* context, int width, int height, const std::wstring& title, double seconds) {
    constexpr int kBands = 12;
    for (int i = 0; i < kBands; ++i) {
        const double phase = i * 0.5 + seconds * 0.8;
        cairo_set_source_rgb(context, 0.10 + 0.06 * std::sin(phase), 0.14 + 0.07 * std::sin(phase + 2),
                             0.24 + 0.10 * std::sin(phase + 4));
        cairo_rectangle(context, std::floor(1.0 * width * i / kBands), 0, std::ceil(1.0 * width / kBands) + 1, height);
        cairo_fill(context);
    }
    const double radius = height / 12.0;
    const double x = width / 2.0 + std::cos(seconds) * width / 4, y = height / 2.0 + std::sin(seconds * 2) * height / 6;
    cairo_set_source_rgba(context, 1, 0.75, 0.4, 0.9);
    cairo_arc(context, x, y, radius, 0, 2 * M_PI);
    cairo_fill(context);

    const int whole = static_cast<int>(seconds);
    const std::wstring time = FormatText(L"%02d:%02d:%02d", whole / 3600, whole / 60 % 60, whole % 60);
    const float size = static_cast<float>(height) / 16;
    DrawTextBlock(context,
                  {.font = {.pixels = size}, .text = title, .width = width, .endEllipsis = true, .align = TextAlign::Center},
                  0xFFFFFFFF, 0, height * 0.12);
    DrawTextBlock(context, {.font = {.pixels = size}, .text = time, .width = width, .align = TextAlign::Center}, 0xC0FFFFFF, 0,
                  height * 0.22);
}

class ProgramInfo final : public IUnknownImpl<IProgramInfo> {
public:
    ProgramInfo(PlayType type, Standin::VideoRecord video) : m_type(type), m_video(std::move(video)) {}
    LONG GetType() override { return m_type; }
    HRESULT GetVid(BSTR* vid) override { return GiveText(m_video.vid.c_str(), vid); }
    HRESULT GetCid(BSTR* cid) override { return GiveText(m_video.cid.c_str(), cid); }
    HRESULT GetPid(BSTR* pid) override { return GiveText(m_video.pid.c_str(), pid); }
    HRESULT GetSid(BSTR* sid) override { return GiveText(m_video.sid.c_str(), sid); }

private:
    PlayType m_type;
    Standin::VideoRecord m_video;
};

class PlayControl final : public virtual IPlayerCtrl, public virtual IConnectionPointContainer {
public:
    HRESULT QueryInterface(REFIID iid, void** out) override {
        return FindInterface<IPlayerCtrl, IConnectionPointContainer>(this, iid, out);
    }
    ULONG AddRef() override { return 2; }  // lives as long as the process
    ULONG Release() override { return 1; }
    HRESULT FindConnectionPoint(REFIID eventIid, IConnectionPoint** out) override {
        return m_engine.PlayerEvents().GetEventIid() == eventIid ? CComPtr<IConnectionPoint>(&m_engine.PlayerEvents()).CopyTo(out)
                                                                 : CONNECT_E_NOCONNECTION;
    }
    HRESULT EnumConnectionPoints(IEnumConnectionPoints**) override { return E_NOTIMPL; }

    HRESULT CreateAsChild(HWND parent) override {
        static const ATOM windowClass = [] {
            const WNDCLASSEXW record{
                .lpfnWndProc = [](HWND window, UINT message, WPARAM wParam,
                                  LPARAM lParam) { return Get().HandleMessage(window, message, wParam, lParam); },
                .lpszClassName = kWindowClass};
            return RegisterClassExW(&record);
        }();
        if (!windowClass || !IsWindow(parent)) return E_INVALIDARG;
        DestroyPlayerWindow();
        m_window = CreateWindowExW(0, kWindowClass, L"", WS_CHILD | WS_CLIPSIBLINGS, 0, 0, 0, 0, parent);
        m_frameTimer = SetTimer(nullptr, 0, kFrameMs, [this](UINT_PTR) {
            if (m_engine.GetPosition() != m_paintedPosition && IsWindowVisible(m_window))
                InvalidateRect(m_window, nullptr, FALSE);
        });
        return m_window ? S_OK : E_FAIL;
    }
    HRESULT CreateInFrame(IYWFrame*) override { return E_NOTIMPL; }
    HRESULT DestroyPlayerWindow() override {
        KillTimer(nullptr, std::exchange(m_frameTimer, 0));
        DestroyWindow(std::exchange(m_window, nullptr));
        return S_OK;
    }
    HRESULT GetHwnd(HWND* window) override { return GiveValue(m_window, window); }
    HRESULT GetInputHwnd(HWND* window) override { return GiveValue(m_window, window); }
    HRESULT ShowPlayerWindow(LONG showCommand) override {
        ShowWindow(m_window, showCommand);
        return S_OK;
    }

    HRESULT Play(const wchar_t* launchText) override {
        if (!launchText || !m_engine.Play(launchText)) return E_INVALIDARG;
        ShowWindow(m_window, SW_SHOWNOACTIVATE);  // for the loading picture
        return S_OK;
    }
    HRESULT Stop() override {
        m_engine.Stop();
        return S_OK;
    }
    HRESULT GetPlayState(LONG* state) override { return GiveValue(static_cast<LONG>(m_engine.GetState()), state); }
    HRESULT SetSingleLoop(LONG on) override {
        m_engine.singleLoop = on != 0;
        return S_OK;
    }
    HRESULT IsFullScreen(VARIANT_BOOL* on) override { return GiveValue(m_engine.fullScreen ? VARIANT_TRUE : VARIANT_FALSE, on); }
    HRESULT GetVideoWidth(LONG* pixels) override {
        return GiveValue<LONG>(m_engine.GetVideo() ? m_engine.GetVideo()->size.cx : 0, pixels);
    }
    HRESULT GetVideoHeight(LONG* pixels) override {
        return GiveValue<LONG>(m_engine.GetVideo() ? m_engine.GetVideo()->size.cy : 0, pixels);
    }
    HRESULT GetVideoScaleMode(LONG* mode) override { return GiveValue(m_engine.scaleMode, mode); }
    HRESULT GetPlayRate(float* rate) override { return GiveValue(m_engine.rate, rate); }
    HRESULT GetProgramInfo(IProgramInfo** info) override {
        const Standin::VideoRecord* video = m_engine.GetVideo();
        if (info) *info = video ? new ProgramInfo(m_engine.GetPlayType(), *video) : nullptr;
        return S_OK;
    }
    HRESULT SetLoadingFrame(const void* pixels, LONG width, LONG height) override {
        if (!pixels || width <= 0 || height <= 0) return E_INVALIDARG;
        const auto* first = static_cast<const uint32_t*>(pixels);
        m_loadingFrame = {width, height, {first, first + static_cast<size_t>(width) * height}};
        InvalidateRect(m_window, nullptr, FALSE);
        return S_OK;
    }
    HRESULT SaveResumeToken(LONG* token) override { return GiveValue(static_cast<LONG>(m_engine.GetPosition()), token); }
    HRESULT RestoreResumeToken(LONG) override { return S_OK; }  // the play has kept its position
    HRESULT GetPlayCtrlValue(LONG* value) override { return GiveValue<LONG>(0, value); }

    static PlayControl& Get() {
        static PlayControl control;
        return control;
    }

private:
    LRESULT HandleMessage(HWND window, UINT message, WPARAM wParam, LPARAM lParam) {
        switch (message) {
            case WM_PAINT: Paint(window); return 0;
            case WM_MOUSEMOVE: {
                POINT cursor;
                GetCursorPos(&cursor);
                if (std::exchange(m_cursor, cursor) != cursor) m_engine.FirePlayer(10);
                return 0;
            }
            case WM_MOUSELEAVE: m_engine.FirePlayer(11); return 0;
            case WM_LBUTTONDOWN: m_engine.FirePlayer(2, {static_cast<LONG>(PLAYER_CLICKED), CComVariant()}); return 0;
            case WM_LBUTTONDBLCLK: m_engine.Execute(CommandId::FullScreen); return 0;
            case WM_RBUTTONUP:
                if (const auto player = Util::YW::WindowFromHandle(business::GetZelvanPlayerDlgHwnd())) {
                    tagBaseArg command{.id = YWM_COMMAND, .arg = {static_cast<INT_PTR>(kFrameContextMenu)}};
                    Util::YW::DispatchFrameMsg(player, &command);
                }
                return 0;
            default: return DefWindowProcW(window, message, wParam, lParam);
        }
    }

    void Paint(HWND window) {
        Standin::TakeInvalidRect(window);
        Standin::PixelBuffer* buffer = Standin::GetWindowPixels(window);
        if (!buffer || buffer->width <= 0 || buffer->height <= 0) return;
        cairo_surface_t* surface =
            cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(buffer->pixels.data()), CAIRO_FORMAT_ARGB32,
                                                buffer->width, buffer->height, buffer->width * 4);
        cairo_t* context = cairo_create(surface);
        cairo_set_source_rgb(context, 0, 0, 0);
        cairo_paint(context);
        m_paintedPosition = m_engine.IsLoading() ? -1 : m_engine.GetPosition();
        if (m_engine.IsLoading()) {
            DrawLoadingFrame(context, *buffer);
        } else if (const Standin::VideoRecord* video = m_engine.GetVideo();
                   video && m_engine.GetState() != PlayEngine::State::Stopped && !m_engine.pictureHidden) {
            // The picture keeps its shape.
            const double factor = std::min(1.0 * buffer->width / video->size.cx, 1.0 * buffer->height / video->size.cy);
            const int width = static_cast<int>(video->size.cx * factor), height = static_cast<int>(video->size.cy * factor);
            cairo_translate(context, (buffer->width - width) / 2, (buffer->height - height) / 2);
            cairo_rectangle(context, 0, 0, width, height);
            cairo_clip(context);
            DrawTestPicture(context, width, height, video->title, m_paintedPosition);
        }
        cairo_destroy(context);
        cairo_surface_destroy(surface);
    }

    void DrawLoadingFrame(cairo_t* context, const Standin::PixelBuffer& buffer) {
        if (m_loadingFrame.pixels.empty()) return;
        cairo_surface_t* frame = cairo_image_surface_create_for_data(
            reinterpret_cast<unsigned char*>(m_loadingFrame.pixels.data()), CAIRO_FORMAT_ARGB32, m_loadingFrame.width,
            m_loadingFrame.height, m_loadingFrame.width * 4);
        cairo_set_source_surface(context, frame, (buffer.width - m_loadingFrame.width) / 2,
                                 (buffer.height - m_loadingFrame.height) / 2);
        cairo_paint(context);
        cairo_surface_destroy(frame);
    }

    PlayEngine& m_engine = PlayEngine::Main();
    HWND m_window = nullptr;
    UINT_PTR m_frameTimer = 0;
    double m_paintedPosition = -1;
    POINT m_cursor{-1, -1};
    Picture m_loadingFrame;
};

class LiveMedia final : public IUnknownImpl<ILiveMedia, ILiveMediaInfo> {
public:
    HRESULT GetLiveMediaInfo(ILiveMediaInfo** info) override { return CComPtr<ILiveMediaInfo>(this).CopyTo(info); }
    HRESULT GetDanmuKey(BSTR* key) override { return GiveText(Standin::GetAnswer(L"GetDanmuKey", CString()), key); }
};

const bool registered =
    (Standin::RegisterModule(
         IPlayerCtrl::Library, {},
         {{IPlayerCtrl::ClassId, [](REFIID iid, void** out) { return PlayControl::Get().QueryInterface(iid, out); }},
          {ILiveMedia::ClassId, GiveSharedObject<LiveMedia>}}),
     true);

}  // namespace
