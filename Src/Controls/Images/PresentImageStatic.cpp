#include "Src/Controls/Images/PresentImageStatic.h"

#include "Src/Include/Services/SharedServices.h"

HRESULT CZVPresentImageStatic::Create(IYWElement* parent, IQKData* attributes) {
    Element::Create(parent, attributes);
    FollowSize(GetPixelSize());
    return S_OK;
}

HRESULT CZVPresentImageStatic::Destroy() {
    m_alive.Renew();
    ResetPresent();
    m_cache.MoveTo(nullptr);
    return Element::Destroy();
}

// Frames.

HRESULT CZVPresentImageStatic::SetVideoFrame(std::shared_ptr<IZVPresentImageVideoFrame> frame, bool repaint) {
    m_frame = std::move(frame);
    if (repaint) Repaint();
    return S_OK;
}

HRESULT CZVPresentImageStatic::ResetPresent() {
    m_slots.Clear();
    m_texture.reset();
    return SetVideoFrame(nullptr, true);
}

bool CZVPresentImageStatic::PresentBits(const void* pixels, int width, int height) {
    if (!m_slots.Push({height, width, pixels})) return false;
    zv_async::PostTask(m_repaint);
    return true;
}

// The size in which frames are wanted.

void CZVPresentImageStatic::GetPresentSize(int* width, int* height) {
    const SIZE size = m_presentSize;
    if (width) *width = size.cx;
    if (height) *height = size.cy;
}

SIZE CZVPresentImageStatic::ChoosePresentSize() const {
    if (m_look.IsVertical()) return m_look.videoSize;
    if (!m_forceScale) return m_scaledSize;
    constexpr SIZE kForcedSizes[] = {{864, 486}, {1280, 720}, {1920, 1080}};
    const SIZE* const forced = std::ranges::find(kForcedSizes, m_maxWidth, &SIZE::cx);
    return forced == std::end(kForcedSizes) ? SIZE{m_maxWidth, 0} : *forced;
}

void CZVPresentImageStatic::FollowSize(SIZE pixels) {
    const bool scales = pixels.cx > 0 && (m_forceScale || (m_limitWidth && pixels.cx > m_maxWidth));
    const float scale = scales ? static_cast<float>(m_maxWidth) / pixels.cx : 1;
    StoreSizeRule(m_scaledSize, {static_cast<LONG>(pixels.cx * scale), static_cast<LONG>(pixels.cy * scale)});
}

// Painting.

void CZVPresentImageStatic::Paint(Painter& painter) {
    if (m_callback) m_callback->OnPresentPaint(this);
    FollowSize(painter.Size());
    m_cache.MoveTo(GetHostWindow());
    m_slots.UseFront([&](PresentImage& front) { PaintThroughTexture(painter, front); });
}

void CZVPresentImageStatic::PaintThroughTexture(Painter& painter, PresentImage& front) {
    VideoFrameBits bits;
    if (IZVPresentImageVideoFrame* const frame = FrameInUse()) {
        if (frame->GetFrameKind() == VideoFrameKind::Memory) bits = frame->GetFrameBits();
    }
    if (!bits.pixels) bits = front.GetBits();
    if (!bits.pixels || bits.width < 1 || bits.height < 1) return;

    if (SIZE size; !GetTextureSize(m_texture.get(), &size) || size != painter.Size()) m_texture = MakeTexture(painter.Size());
    DrawIntoTexture(m_texture.get(), [&](SkiaGraphics& graphics) { DrawFrameOnBlack(graphics, painter.Size(), bits, m_look); });
    PresentTexture(m_texture.get(), painter);
}
