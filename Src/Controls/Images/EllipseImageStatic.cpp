/*
 * Loads a picture file in the background, cuts out the wanted part at the wanted size and paints
 * it inside an ellipse. SetUrl starts the decoding with copies of the source shares and the image
 * size, so both have to be set before it; without a positive size Decode yields no picture. Paint
 * tries Direct2D first and falls back to a texture.
 */
#include "Src/Controls/Images/EllipseImageStatic.h"

#include "Src/Controls/Images/Direct2DTarget.h"
#include "Src/Controls/Images/ImageDecoding.h"
#include "Src/Controls/OffscreenDrawing.h"

HRESULT CZVEllipseImageStatic::Destroy() {
    // The decoder's callback writes to this element, so it is cancelled before the element is torn
    // down.
    m_decoder.Cancel();
    return Element::Destroy();
}

HRESULT CZVEllipseImageStatic::SetUrl(const wchar_t* file) {
    if (!file) return E_FAIL;
    // exchange hands back the old name, so old and new are compared here, and the new one is
    // stored in either case. The same name again starts no second decoding.
    if (std::exchange(m_file, file) == m_file || m_file.empty()) return S_OK;
    m_image.reset();
    m_decoder.Start([load = MakeFileLoader(m_file), source = m_source,
                     size = m_imageSize](const PictureDecoder::Request&) { return Decode(load, source, size); },
                    [this](std::shared_ptr<SkiaBitmap> image) {
                        m_image = std::move(image);
                        Repaint();
                    });
    return S_OK;
}

std::shared_ptr<SkiaBitmap> CZVEllipseImageStatic::Decode(const PictureLoader& load, const Shares& source, SIZE size) {
    const auto picture = size.cx > 0 && size.cy > 0 ? load(size).bitmap : nullptr;
    if (!picture) return nullptr;
    // Shares become whole pixels, rounded down: in a picture 200 wide, 0.25 and 0.75 give 50 and
    // 150.
    const auto x = [&](double share) { return static_cast<LONG>(picture->GetWidth() * share); };
    const auto y = [&](double share) { return static_cast<LONG>(picture->GetHeight() * share); };
    return Resample(*picture, ToRectF({x(source.left), y(source.top), x(source.right), y(source.bottom)}),
                    LimitToPicture(size, picture->GetSize()), ResizeMethod::Smooth);
}

void CZVEllipseImageStatic::Paint(Painter& painter) {
    if (!m_image || PaintWithDirect2D(painter)) return;
    DrawThroughTexture(painter, painter.Size(), [&](SkiaGraphics& graphics) {
        graphics.SetResizeMethod(ResizeMethod::Best);
        if (HasImageSize()) {
            SkiaPath ellipse;
            // Unlike the circle of Direct2D this follows both sides: an offset of -1, -1 and a
            // size of 40 by 30 span -1, -1 to 39, 29.
            ellipse.AddEllipse(ToRectF({m_offset.cx, m_offset.cy, m_offset.cx + m_imageSize.cx, m_offset.cy + m_imageSize.cy}));
            graphics.SetClipPath(ellipse);
        }
        graphics.DrawBitmap(*m_image, m_image->GetRect(), ToRectF(painter.Area()));
    });
}

// Always a circle, and the picture keeps its proportions.
bool CZVEllipseImageStatic::PaintWithDirect2D(Painter& painter) {
    const auto target = Direct2DTarget::Of(painter);
    const auto bitmap = target ? target->Upload(*m_image) : nullptr;
    const auto brush = bitmap ? (*target)->CreateBitmapBrush(bitmap) : nullptr;
    if (!brush) return false;

    const SIZE own = m_image->GetSize(), box = HasImageSize() ? m_imageSize : painter.Size();
    // One side takes the length of the box and the other follows in whole pixels: a picture of 200
    // by 100 for a box of 50 by 50 becomes 100 by 50.
    const SIZE scaled = own.cx < m_imageSize.cx ? SIZE{box.cx, own.cy * box.cx / own.cx} : SIZE{own.cx * box.cy / own.cy, box.cy};
    PlaceBrush(*brush, PlacePicture(ScaleMode::Stretch, own, scaled));
    brush->SetOpacity(target->GetOpacity());
    // The shorter side sets the diameter and the spare length is halved: in a box of 60 by 40 with
    // offset -1, -1 the circle is 40 wide and starts at 9, -1.
    const auto diameter = static_cast<float>(std::min(box.cx, box.cy));
    (*target)->FillEllipse({m_offset.cx + (box.cx - diameter) / 2, m_offset.cy + (box.cy - diameter) / 2, diameter, diameter},
                           *brush);
    return true;
}
