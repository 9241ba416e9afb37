/*
 * Declares the element that shows a blurred picture, along with the settings for its next blurring
 * and the finished bitmap. Size, margins and sigma are merely stored; SetUrl and SetImage start
 * the work, so size and sigma belong before them.
 */
#pragma once

#include "Src/Controls/Images/PictureDecoder.h"
#include "Src/Controls/Images/PictureElement.h"
#include "Src/Controls/Images/Pictures.h"

class CZVBlurImageStatic final : public PictureElement, public virtual IZVBlurImageStatic {
public:
    using IZVBlurImageStatic::ClassId;

    HRESULT FindOwnInterface(REFIID iid, void** out) override { return FindControlInterface<IZVBlurImageStatic>(this, iid, out); }
    HRESULT ApplyMetadata(IQKData* values) override { return values ? S_OK : S_FALSE; }

    /* Before the first SetUrl this gives an empty string; SetImage doesn't change it. */
    HRESULT GetUrl(BSTR* file) override { return Read(m_file.value_or(L""), file, E_INVALIDARG); }
    HRESULT SetUrl(const wchar_t* file) override;
    HRESULT SetImage(IUnknown* image) override;
    HRESULT SetBlurSigma(UINT x, UINT y) override;
    HRESULT SetDecodeListener(IZVBlurImageDecodeListener* listener) override { return Store(m_listener, listener); }
    /* No region is ever supplied: a valid pointer gets E_FAIL and is left untouched. */
    HRESULT QueryRegion(RECT, void** region) override { return region ? E_FAIL : E_POINTER; }
    HRESULT QueryRegion2(RECT area, void** region) override { return QueryRegion(area, region); }
    HRESULT GetBlurSize(SIZE* size) override { return Read(ForCaller(m_size), size, E_INVALIDARG); }
    /* FromCaller converts on the way in and ForCaller on the way out, so the members hold the
       element's own units. */
    HRESULT SetBlurSize(LONG cx, LONG cy) override { return Store(m_size, FromCaller(SIZE{cx, cy})); }
    HRESULT GetMargins(RECT* margins) override { return Read(ForCaller(m_margins), margins, E_INVALIDARG); }
    HRESULT SetMargins(LONG left, LONG top, LONG right, LONG bottom) override {
        return Store(m_margins, FromCaller(RECT{left, top, right, bottom}));
    }

private:
    using Bitmap = std::shared_ptr<SkiaBitmap>;

    void StartBlurring(PictureLoader load, bool isFile);
    RECT ChooseSource(SIZE element) const;
    void Paint(Painter& painter) override;

    std::optional<std::wstring> m_file;
    BlurFilter m_blur{.sigmaX = 30, .sigmaY = 30};
    SIZE m_size{800, 170};
    RECT m_margins;
    /* A plain pointer that this class never releases, so the listener has to live as long as it is
       set. */
    IZVBlurImageDecodeListener* m_listener = nullptr;
    PictureDecoder m_decoder;
    Bitmap m_blurred;
};
