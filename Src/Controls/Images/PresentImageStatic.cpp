/*
 * Takes frames from a producer and paints the latest one. Pixels pushed on another thread go into
 * the slots and a posted task repaints; a frame object is set directly and, while in use, goes
 * before the slots. Painting tries Direct2D first and falls back to a texture drawn in memory.
 * Meanwhile the size rules keep an atomic size up to date, which the producer reads to learn how
 * large its frames should be.
 */
#include "Src/Controls/Images/PresentImageStatic.h"

#include "Client/YW/Devices.h"
#include "Src/InternalInclude/Helpers/Tasks.h"

HRESULT CZVPresentImageStatic::Create(IYWElement* parent, IQKData* attributes) {
    Element::Create(parent, attributes);
    // Gives the producer a size to ask for before the first painting.
    FollowSize(GetPixelSize());
    return S_OK;
}

HRESULT CZVPresentImageStatic::Destroy() {
    // Comes first, so that repaints already posted no longer reach the control while it is taken
    // apart.
    m_alive.Renew();
    ResetPresent();
    m_cache.MoveTo(nullptr);
    return Element::Destroy();
}

// Frames.

HRESULT CZVPresentImageStatic::SetVideoFrame(std::shared_ptr<IZVPresentImageVideoFrame> frame, bool repaint) {
    m_frame = std::move(frame);
    // Also told when the same object is handed in again or the frame is null.
    m_transfer.OnNewFrame();
    if (repaint) Repaint();
    return S_OK;
}

HRESULT CZVPresentImageStatic::ResetPresent() {
    m_slots.Clear();
    m_transfer = {};
    m_texture.reset();
    m_cache.DropAll();
    // With the frame gone, painting turns to the slots even if frame objects are switched on. That
    // switch and the look stay as they are.
    return SetVideoFrame(nullptr, true);
}

bool CZVPresentImageStatic::PresentBits(const void* pixels, int width, int height) {
    // A dropped frame posts no repaint, as there is nothing new to show.
    if (!m_slots.Push({height, width, pixels})) return false;
    zv_async::PostTask(m_repaint);
    return true;
}

// The size in which frames are wanted.

void CZVPresentImageStatic::GetPresentSize(int* width, int* height) {
    // One atomic read, so that width and height belong to the same choice.
    const SIZE size = m_presentSize;
    if (width) *width = size.cx;
    if (height) *height = size.cy;
}

SIZE CZVPresentImageStatic::ChoosePresentSize() const {
    if (m_look.IsVertical()) return m_look.videoSize;
    if (!m_forceScale) return m_scaledSize;
    constexpr SIZE kForcedSizes[] = {{864, 486}, {1280, 720}, {1920, 1080}};
    // A maximum width of 1280 gives 1280x720. One outside the table, such as 1000, gives 1000x0:
    // the height is left open.
    const SIZE* const forced = std::ranges::find(kForcedSizes, m_maxWidth, &SIZE::cx);
    return forced == std::end(kForcedSizes) ? SIZE{m_maxWidth, 0} : *forced;
}

void CZVPresentImageStatic::FollowSize(SIZE pixels) {
    // With a maximum of 1280, a control of 2560x1440 gives 1280x720. One 800 wide stays as it is
    // under the limit, but is scaled by 1.6 when forced. A width of 0 must not reach the division.
    const bool scales = pixels.cx > 0 && (m_forceScale || (m_limitWidth && pixels.cx > m_maxWidth));
    const float scale = scales ? static_cast<float>(m_maxWidth) / pixels.cx : 1;
    StoreSizeRule(m_scaledSize, {static_cast<LONG>(pixels.cx * scale), static_cast<LONG>(pixels.cy * scale)});
}

// Painting.

void CZVPresentImageStatic::Paint(Painter& painter) {
    // Runs before the look and the frame are read, so what the callback sets counts for this very
    // painting.
    if (m_callback) m_callback->OnPresentPaint(this);
    FollowSize(painter.Size());
    m_cache.MoveTo(GetHostWindow());
    m_slots.UseFront([&](PresentImage& front) {
        if (!PaintWithDirect2D(painter, front)) PaintThroughTexture(painter, front);
    });
}

bool CZVPresentImageStatic::PaintWithDirect2D(Painter& painter, const PresentImage& front) {
    const PresentDrawMode mode = m_look.drawMode;
    // Values outside the enumeration are turned away as well and end in the texture path.
    const bool isWanted = mode >= PresentDrawMode::Rectangle && mode < PresentDrawMode::Software;
    const auto target = isWanted && Util::YW::GetDirect2DLevel() >= 2 ? Direct2DTarget::Of(painter) : std::nullopt;
    if (!target) return false;
    ID2D1Bitmap* const frame = FrameInUse() ? m_transfer.Upload(*target, *m_frame) : m_transfer.Upload(*target, front.GetBits());
    if (!frame) return false;
    const Direct2DFramePainting painting{*target, m_cache, m_look, painter.Size()};
    // If the effect cannot be made, DrawInShape paints the frame as a plain rectangle.
    return (mode == PresentDrawMode::GradientEffect && painting.DrawThroughEffect(*frame)) || painting.DrawInShape(*frame);
}

void CZVPresentImageStatic::PaintThroughTexture(Painter& painter, PresentImage& front) {
    VideoFrameBits bits;
    if (IZVPresentImageVideoFrame* const frame = FrameInUse()) {
        const VideoFrameKind kind = frame->GetFrameKind();
        if (kind == VideoFrameKind::Memory) bits = frame->GetFrameBits();
        // Read back, the shared texture's pixels lie in the front image and are picked up below.
        // If that fails, nothing is drawn.
        if (kind == VideoFrameKind::SharedTexture && !m_transfer.ReadBack(frame->GetSharedHandle(), front)) return;
    }
    // Pixels from a frame object may have any alpha, so they always take the way over black.
    const bool isOpaque = !bits.pixels && front.IsOpaque();
    if (!bits.pixels) bits = front.GetBits();
    if (!bits.pixels || bits.width < 1 || bits.height < 1) return;

    // The usual frame has the size that was asked for and leaves nothing to draw around or under it.
    if (isOpaque && SIZE{bits.width, bits.height} == painter.Size() && !m_look.IsVertical()) {
        const OwnTexture frame = CreateTextureOver(bits.pixels, bits.width, bits.height);
        MarkTextureOpaque(frame.get());
        return PresentTexture(frame.get(), painter);
    }
    // The texture is kept between paintings and made anew only when its size no longer matches.
    if (SIZE size; !GetTextureSize(m_texture.get(), &size) || size != painter.Size()) m_texture = MakeTexture(painter.Size());
    DrawIntoTexture(m_texture.get(), [&](SkiaGraphics& graphics) { DrawFrameOnBlack(graphics, painter.Size(), bits, m_look); });
    // Holds because the drawing starts by filling the whole surface with black.
    MarkTextureOpaque(m_texture.get());
    PresentTexture(m_texture.get(), painter);
}
