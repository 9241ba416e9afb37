#include "Src/Include/Browser/OffscreenView.h"

#include "Client/YW/Framework.h"
#include "Src/Controls/Images/PresentImage.h"
#include "Src/InternalInclude/Helpers/ScreenGeometry.h"
#include "Windows/ComObject.h"
#include "Windows/Desktop.h"

namespace {

// A shared texture, or pixels in memory.
struct GenericZVPresentImageFrame final : IZVPresentImageVideoFrame {
    VideoFrameKind GetFrameKind() override { return pixels ? VideoFrameKind::Memory : VideoFrameKind::SharedTexture; }
    HANDLE GetSharedHandle() override { return texture; }
    VideoFrameBits GetFrameBits() override { return {height, width, pixels ? pixels->data() : nullptr}; }

    HANDLE texture = nullptr;
    std::shared_ptr<const std::vector<BYTE>> pixels;
    int width = 0, height = 0;
};

}  // namespace

// The element may hold it longer than the view lives.
class COffscreenView::Callback final : public IUnknownImpl<IWebkit3OffScreenImageCallback> {
public:
    HRESULT OnSharedHandle(HANDLE texture) override {
        m_shared = texture ? std::make_shared<GenericZVPresentImageFrame>() : nullptr;
        if (m_shared) m_shared->texture = texture;
        return S_OK;
    }
    HRESULT OnFrameUpdated() override { return Present(m_shared); }
    HRESULT OnFrameBuffer(int width, int height, std::shared_ptr<const std::vector<BYTE>> pixels) override {
        if (!pixels || width <= 0 || height <= 0 || pixels->size() / 4 / width < static_cast<size_t>(height)) return E_INVALIDARG;
        const auto frame = std::make_shared<GenericZVPresentImageFrame>();
        frame->pixels = std::move(pixels);
        frame->width = width;
        frame->height = height;
        return Present(frame);
    }
    HRESULT OnCursor(HCURSOR wanted) override {
        cursor = wanted;
        return S_OK;
    }

    IZVPresentImageStatic* image = nullptr;
    HCURSOR cursor = nullptr;

private:
    HRESULT Present(const std::shared_ptr<GenericZVPresentImageFrame>& frame) {
        return image && frame ? image->SetVideoFrame(frame, true) : S_OK;
    }

    std::shared_ptr<GenericZVPresentImageFrame> m_shared;
};

std::unique_ptr<COffscreenView> COffscreenView::Start(IYWWebkit3* page, IYWFrame* frame, int framesPerSecond) {
    auto view = std::make_unique<COffscreenView>(page);
    if (!page->InitOffscreen(view->m_callback, framesPerSecond)) return nullptr;
    view->ShowIn(frame);
    return view;
}

COffscreenView::COffscreenView(IYWWebkit3* page) : m_page(page), m_callback(MakeCounted<Callback>()) {}

COffscreenView::~COffscreenView() {
    m_callback->image = nullptr;
    if (m_image) m_image->Destroy();
}

void COffscreenView::ShowIn(IYWFrame* frame) {
    m_image = Util::YW::Make<IZVPresentImageStatic>(IZVPresentImageStatic::ClassId);
    if (!m_image) return;
    m_image->Create(frame, nullptr);
    m_image->SetName(L"ZVOffScreenImageStatic");
    m_image->SetFillParent(TRUE);
    m_image->SetUseVideoFrame(true);
    m_callback->image = m_image;
    m_messages.AddElement(m_image);
    for (const YWMessage id : {YWM_MOUSEMOVE, YWM_LBUTTONDOWN, YWM_LBUTTONUP, YWM_RBUTTONDOWN, YWM_RBUTTONUP, YWM_CURSORWANTED})
        m_messages.AddMessage(m_image, id, [this](IYWElement*, const tagBaseArg& message) { return OnMouse(message); });
}

bool COffscreenView::OnMouse(const tagBaseArg& message) {
    if (message.id == YWM_CURSORWANTED) {
        if (m_callback->cursor) SetCursor(m_callback->cursor);
        return m_callback->cursor;
    }
    POINT point = GetMessagePoint(message);
    Util::YW::ScreenPoint2ClientPoint(&Util::YW::DPI::ScalePOINT(point), m_image);
    const CComPtr<IYWWebkit3> page = m_page;  // a click may end the view
    const bool down = message.id == YWM_LBUTTONDOWN || message.id == YWM_RBUTTONDOWN;
    if (message.id == YWM_MOUSEMOVE) {
        page->MouseMove(point.x, point.y);
    } else if (message.id == YWM_LBUTTONDOWN || message.id == YWM_LBUTTONUP) {
        if (std::exchange(m_leftDown, down) != down) page->LeftButton(point.x, point.y, down);
    } else if (std::exchange(m_rightDown, down) != down) {
        page->RightButton(point.x, point.y, down);
    }
    return false;
}
