/*
 * Loads a picture, blurs a band of it into a bitmap of the blur size, and later paints a part of
 * that bitmap in the element. SetUrl and SetImage each wrap their source in a loader and meet in
 * StartBlurring, which hands the work to the decoder. When the result comes back it is kept, a
 * repaint is asked for and the listener is told. Painting never loads or blurs; without a result
 * it draws nothing.
 */
#include "Src/Controls/Images/BlurImageStatic.h"

#include "Src/Controls/Images/Direct2DTarget.h"
#include "Src/Controls/OffscreenDrawing.h"

#include <cmath>

using namespace Util::YW;

namespace {

constexpr ARGB kFileShade = 0xAA000000, kNoShade = 0;

// The picture keeps its full width; the band across its middle has the proportions of the size.
std::shared_ptr<SkiaBitmap> BlurBand(const SkiaBitmap& picture, SIZE size, const BlurFilter& blur, ARGB shade) {
    auto blurred = std::make_shared<SkiaBitmap>(size.cx, size.cy);
    // For a size of 800 by 170, a picture of 1600 by 900 gives a band of 340 rows, from 280 to
    // 620. The product is taken in 64 bits so that it can't overflow, and a very narrow picture
    // still keeps one row. The width must not be zero.
    const int64_t band = std::max<int64_t>(int64_t{size.cy} * picture.GetWidth() / size.cx, 1);
    const auto top = static_cast<LONG>((picture.GetHeight() - band) / 2);
    SkiaGraphics graphics(*blurred);
    graphics.DrawBitmap(picture, ToRectF({0, top, picture.GetWidth(), picture.GetHeight() - top}), blurred->GetRect(), blur);
    graphics.FillRect(blurred->GetRect(), shade);
    return blurred;
}

}  // namespace

HRESULT CZVBlurImageStatic::SetUrl(const wchar_t* file) {
    if (!file) return E_FAIL;
    // An unset m_file equals no string, so even a first empty name passes here.
    if (m_file == file) return S_OK;
    m_file = file;
    StartBlurring(MakeFileLoader(file), *file != 0);
    return S_OK;
}

HRESULT CZVBlurImageStatic::SetImage(IUnknown* image) {
    StartBlurring(MakeImageLoader(image), false);
    return S_OK;
}

HRESULT CZVBlurImageStatic::SetBlurSigma(UINT x, UINT y) {
    // Whole pixels after scaling: 5 at a scale of 1.5 becomes 7. It counts from the next picture
    // on.
    m_blur.sigmaX = std::trunc(x * DPI::GetDPIScale());
    m_blur.sigmaY = std::trunc(y * DPI::GetDPIScale());
    return S_OK;
}

void CZVBlurImageStatic::StartBlurring(PictureLoader load, bool isFile) {
    m_blurred.reset();
    const bool hasSize = IsBitmapSize(m_size.cx, m_size.cy);
    // The work gets copies of size, blur and shade, so setters called meanwhile don't disturb it.
    m_decoder.Start(
        [load = std::move(load), hasSize, size = m_size, blur = m_blur,
         shade = isFile ? kFileShade : kNoShade](const PictureDecoder::Request& request) {
            const Bitmap picture = hasSize ? load(size).bitmap : nullptr;
            return picture && !request.expired() ? BlurBand(*picture, size, blur, shade) : nullptr;
        },
        [this, isRead = isFile && hasSize](Bitmap blurred) {
            // A named file that gives no bitmap is not reported to the listener. An image, an
            // empty name or an unusable size is reported even without one.
            const bool isBrokenFile = isRead && !blurred;
            m_blurred = std::move(blurred);
            Repaint();
            if (m_listener && !isBrokenFile && !IsDestroyed()) m_listener->OnBlurImageDecoded(this);
        });
}

// The middle of what the margins leave, in the proportions of the element.
RECT CZVBlurImageStatic::ChooseSource(SIZE element) const {
    RECT source{m_margins.left, m_margins.top, m_size.cx - m_margins.right, m_size.cy - m_margins.bottom};
    const double width = Width(source), height = Height(source);
    // At most one excess is above zero. With no margins, 800 by 170 shown in 400 by 170 loses 200
    // columns on each side.
    const auto excessX = static_cast<LONG>(std::max(width - height * element.cx / element.cy, 0.0) / 2);
    const auto excessY = static_cast<LONG>(std::max(height - width * element.cy / element.cx, 0.0) / 2);
    return {source.left + excessX, source.top + excessY, source.right - excessX, source.bottom - excessY};
}

void CZVBlurImageStatic::Paint(Painter& painter) {
    if (!m_blurred) return;
    const RectF source = ToRectF(ChooseSource(painter.Size())), area = ToRectF(painter.Area());
    const auto target = Direct2DTarget::Of(painter);
    // Without a Direct2D target, or if the upload fails, the texture below does the drawing.
    if (const auto bitmap = target ? target->Upload(*m_blurred) : nullptr)
        return (*target)->DrawBitmap(*bitmap, area, target->GetOpacity(), source);
    DrawThroughTexture(painter, painter.Size(), [&](SkiaGraphics& graphics) { graphics.DrawBitmap(*m_blurred, source, area); });
}
