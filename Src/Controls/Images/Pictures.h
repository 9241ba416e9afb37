// The controls that show a picture, as windows use them. Each is a row of a layout table,
//
//     {.kind = Kind::Custom, .classId = IYWUrlImageStatic::ClassId, .name = L"cover", .size = {148, 84}},
//
// and then a line of its window:
//
//     CQJYWPicture<IYWUrlImageStatic> m_cover;   m_cover.Attach(m_pWnd, L"cover");   m_cover.SetUrl(address);
//
// Wherever a file is wanted, a "platformres:" picture will do. Pictures are decoded on a worker and appear when they are ready.
// Lengths are layout units, or pixels while the framework ignores the display's scale.
#pragma once

#include "Client/Skia/Skia.h"
#include "Src/YWWrapper/QJYWElement.h"

#include <functional>

enum class ScaleMode : LONG { Cover = 1, Stretch, ContainBottomLeft, FitHeight, Contain, FitWidth };

// How the decoder gives a picture the proportions of its control. Cover keeps the top; Contain adds transparent bands.
enum class CropMode : LONG { Contain, Cover };

// A local file, or the QR code of "qrcode://url=..." with a percent-encoded address.
struct IZVImageStatic : virtual IYWControl {
    static constexpr IID Iid = "{F81A8CCA-F318-4136-B6DD-ED8F411D28C2}"_guid;
    static constexpr CLSID ClassId = "{168BAD1F-A6D2-45ED-BEDA-8DFC464E4142}"_guid;

    // The picture. It is loaded with the first painting, or at once when the control takes its size from it.
    virtual HRESULT GetUrl(BSTR* source) = 0;
    virtual HRESULT SetUrl(const wchar_t* source) = 0;
    virtual HRESULT Load() = 0;
    virtual HRESULT ReleaseImageIfUnused() = 0;  // when it was never painted and is not shown
    virtual HRESULT GetHasImage(BOOL* has) = 0;
    virtual HRESULT GetImageSize(SIZE* pixels) = 0;  // of the part that is shown; E_FAIL before loading has begun

    using DecodeFinishedHandler = std::function<void(IZVImageStatic& sender, bool hasPicture)>;
    virtual HRESULT AddDecodeFinishedHandler(const void* listener, DecodeFinishedHandler handler) = 0;
    virtual HRESULT RemoveDecodeFinishedHandler(const void* listener) = 0;

    // Decoding. These count for the next picture.
    virtual HRESULT GetDecodeToElementSize(BOOL* on) = 0;
    virtual HRESULT SetDecodeToElementSize(BOOL on) = 0;  // on at first
    virtual HRESULT GetDecodeSize(SIZE* size) = 0;
    virtual HRESULT SetDecodeSize(LONG cx, LONG cy) = 0;  // where the element's size is not used; 0: the picture's own
    virtual HRESULT GetMinDecodeSize(SIZE* size) = 0;
    virtual HRESULT SetMinDecodeSize(LONG cx, LONG cy) = 0;
    virtual HRESULT GetCropMode(CropMode* mode) = 0;
    virtual HRESULT SetCropMode(CropMode mode) = 0;
    virtual HRESULT GetStretchMode(LONG* mode) = 0;
    virtual HRESULT SetStretchMode(LONG mode) = 0;  // 1: the whole picture, squeezed instead of cropped
    virtual HRESULT GetCropAspect(double* aspect) = 0;
    virtual HRESULT SetCropAspect(double aspect) = 0;  // height by width of the part to take of a picture in its own size
    virtual HRESULT GetImageMargins(RECT* margins) = 0;
    virtual HRESULT SetImageMargins(LONG left, LONG top, LONG right, LONG bottom) = 0;  // only kept
    virtual HRESULT SetKeepSourceBitmap(BOOL on) = 0;  // on at first: a picture that fits already is not copied
    virtual HRESULT SetComputeKeyColor(BOOL on) = 0;
    virtual HRESULT GetKeyColor(ARGB* color) = 0;  // the colour of the picture's middle
    virtual HRESULT GetKeyColorSampleSize(SIZE* pixels) = 0;

    // The natural size is the picture's in pixels. Scaled, it grows with the display and is divided by the image scale.
    virtual HRESULT GetScaleNaturalSize(BOOL* on) = 0;
    virtual HRESULT SetScaleNaturalSize(BOOL on) = 0;
    virtual HRESULT GetImageScale(double* scale) = 0;
    virtual HRESULT SetImageScale(double scale) = 0;

    // Painting. These show with the next painting; only the alpha asks for one.
    virtual HRESULT GetScaleMode(ScaleMode* mode) = 0;
    virtual HRESULT SetScaleMode(ScaleMode mode) = 0;
    virtual HRESULT GetResizeMethod(ResizeMethod* method) = 0;
    virtual HRESULT SetResizeMethod(ResizeMethod method) = 0;
    virtual HRESULT SetCutCorner(LONG cx, LONG cy) = 0;  // the top left one; always layout units
    virtual HRESULT GetCornerRadius(SIZE* radius) = 0;
    virtual HRESULT SetCornerRadius(LONG rx, LONG ry) = 0;
    virtual HRESULT GetUseCornerRadii(BOOL* on) = 0;
    virtual HRESULT SetUseCornerRadii(BOOL on) = 0;  // the four below in place of the one above
    virtual HRESULT GetTopLeftRadius(SIZE* radius) = 0;
    virtual HRESULT SetTopLeftRadius(LONG rx, LONG ry) = 0;
    virtual HRESULT GetTopRightRadius(SIZE* radius) = 0;
    virtual HRESULT SetTopRightRadius(LONG rx, LONG ry) = 0;
    virtual HRESULT GetBottomRightRadius(SIZE* radius) = 0;
    virtual HRESULT SetBottomRightRadius(LONG rx, LONG ry) = 0;
    virtual HRESULT GetBottomLeftRadius(SIZE* radius) = 0;
    virtual HRESULT SetBottomLeftRadius(LONG rx, LONG ry) = 0;

    // Painting with Direct2D only.
    virtual HRESULT GetBlurBackdrop(BOOL* on) = 0;
    virtual HRESULT SetBlurBackdrop(BOOL on) = 0;  // behind a picture that leaves room
    virtual HRESULT GetEdgeFade(LONG* mode) = 0;
    virtual HRESULT SetEdgeFade(LONG mode) = 0;  // 1: on
    virtual HRESULT GetAlpha(float* alpha) = 0;
    virtual HRESULT SetAlpha(float alpha) = 0;  // of a picture with faded edges

    // Caches. Both switches stay off while the client forbids caching.
    virtual HRESULT GetUseRenderCache(BOOL* on) = 0;
    virtual HRESULT SetUseRenderCache(BOOL on) = 0;  // on at first
    virtual HRESULT GetReleaseAfterCache(BOOL* on) = 0;
    virtual HRESULT SetReleaseAfterCache(BOOL on) = 0;  // the decoded picture goes once its drawing is cached
    virtual HRESULT ResetRenderCache() = 0;
};

// A picture from the network, whole and centred, with a local one in its place until it is there or when it cannot be had.
struct IYWUrlImageStatic : virtual IYWControl {
    static constexpr IID Iid = "{B722A317-5544-4829-A0D0-D819D558DC97}"_guid;
    static constexpr CLSID ClassId = "{45201EC8-0FEB-4CCC-93BE-229CDF6EEDEB}"_guid;
    virtual HRESULT GetUrl(BSTR* address) = 0;
    virtual HRESULT SetUrl(const wchar_t* address) = 0;
    virtual HRESULT GetDefaultImage(BSTR* file) = 0;
    virtual HRESULT SetDefaultImage(const wchar_t* file) = 0;  // shows at once
    virtual HRESULT GetImagePath(BSTR* file) = 0;              // of the last download
    virtual HRESULT GetSizeMode(LONG* mode) = 0;
    virtual HRESULT SetSizeMode(LONG mode) = 0;  // 0: the picture gets the control's size; else the other way round
};

// A local file in an ellipse. It needs its image size before its file.
struct IZVEllipseImageStatic : virtual IYWControl {
    static constexpr IID Iid = "{6CFA11C3-F2B6-4CBC-A190-CF15CE5DDEB9}"_guid;
    static constexpr CLSID ClassId = "{281ADC6B-AACB-4692-96EA-6DFBC92150BB}"_guid;
    virtual HRESULT GetUrl(BSTR* file) = 0;
    virtual HRESULT SetUrl(const wchar_t* file) = 0;  // with an empty one the last picture stays
    virtual HRESULT SetEllipseOffset(LONG x, LONG y) = 0;
    virtual HRESULT SetImageSize(LONG cx, LONG cy) = 0;
    virtual HRESULT SetSourceRect(double left, double top, double right, double bottom) = 0;  // shares of the picture, 0 to 1
};

struct IZVBlurImageStatic;

struct IZVBlurImageDecodeListener {
    // Also without a picture, but not for a file that cannot be read.
    virtual void OnBlurImageDecoded(IZVBlurImageStatic* control) = 0;

protected:
    ~IZVBlurImageDecodeListener() = default;
};

// A blurred picture. It is made once in the blur size; the middle of it, without the margins, covers the control.
struct IZVBlurImageStatic : virtual IYWControl {
    static constexpr IID Iid = "{42A224A3-270B-4873-8221-4AFF34419074}"_guid;
    static constexpr CLSID ClassId = "{FD697027-FD71-4786-9E7A-15CD5C568E86}"_guid;
    virtual HRESULT GetUrl(BSTR* file) = 0;
    virtual HRESULT SetUrl(const wchar_t* file) = 0;   // a file is darkened, too
    virtual HRESULT SetImage(IUnknown* image) = 0;     // an image object, or a buffer with an encoded picture
    virtual HRESULT SetBlurSigma(UINT x, UINT y) = 0;  // always layout units
    virtual HRESULT SetDecodeListener(IZVBlurImageDecodeListener* listener) = 0;
    virtual HRESULT QueryRegion(RECT area, void** region) = 0;  // there is none: both fail
    virtual HRESULT QueryRegion2(RECT area, void** region) = 0;
    virtual HRESULT GetBlurSize(SIZE* size) = 0;
    virtual HRESULT SetBlurSize(LONG cx, LONG cy) = 0;
    virtual HRESULT GetMargins(RECT* margins) = 0;
    virtual HRESULT SetMargins(LONG left, LONG top, LONG right, LONG bottom) = 0;
};

// Any of them, as a window holds it.
template <class Interface>
class CQJYWPicture : public CQJYWElement<Interface> {
public:
    void SetUrl(const wchar_t* source) {
        if (this->m_element) this->m_element->SetUrl(source);
    }
    void SetDefaultImage(const wchar_t* file) {
        if (this->m_element) this->m_element->SetDefaultImage(file);
    }
};
