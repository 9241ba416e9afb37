/*
 * Declares a picture element that shows part of a file in an ellipse. The setters only store their
 * values, while SetUrl starts the decoding that fills m_image, which Paint then draws.
 */
#pragma once

#include "Src/Controls/Images/PictureDecoder.h"
#include "Src/Controls/Images/PictureElement.h"
#include "Src/Controls/Images/Pictures.h"

class CZVEllipseImageStatic final : public PictureElement, public virtual IZVEllipseImageStatic {
public:
    using IZVEllipseImageStatic::ClassId;

    HRESULT FindOwnInterface(REFIID iid, void** out) override {
        return FindControlInterface<IZVEllipseImageStatic>(this, iid, out);
    }
    HRESULT Destroy() override;
    /* Reads nothing from the values; the result only tells whether there were any. */
    HRESULT ApplyMetadata(IQKData* values) override { return values ? S_OK : S_FALSE; }

    HRESULT GetUrl(BSTR* file) override { return Read(m_file, file, E_INVALIDARG); }
    HRESULT SetUrl(const wchar_t* file) override;
    HRESULT SetEllipseOffset(LONG x, LONG y) override { return Store(m_offset, FromCaller(SIZE{x, y})); }
    HRESULT SetImageSize(LONG cx, LONG cy) override { return Store(m_imageSize, FromCaller(SIZE{cx, cy})); }
    HRESULT SetSourceRect(double left, double top, double right, double bottom) override {
        return Store(m_source, {left, top, right, bottom});
    }

private:
    /* Edges as fractions of the picture's width and height, so they hold for any resolution. The
       defaults take the whole picture. */
    struct Shares {
        double left = 0, top = 0, right = 1, bottom = 1;
    };

    static std::shared_ptr<SkiaBitmap> Decode(const PictureLoader& load, const Shares& source, SIZE size);

    void Paint(Painter& painter) override;
    bool PaintWithDirect2D(Painter& painter);
    /* One side alone is not enough. Without both, painting falls back to the size of the element. */
    bool HasImageSize() const { return m_imageSize.cx > 0 && m_imageSize.cy > 0; }

    std::wstring m_file;
    SIZE m_imageSize;
    SIZE m_offset{-1, -1};
    Shares m_source;
    PictureDecoder m_decoder;
    std::shared_ptr<SkiaBitmap> m_image;
};
