/*
 * An element that shows one decoded picture and keeps its options in groups: m_decoding goes to
 * each new job, m_look to each painting, and single members govern natural size and caching. The
 * setters written inline only store a value; it takes effect with the next decode, layout or paint
 * that reads it. Getters answer from the same members, so they report what is set and not what is
 * on the screen. A job, its frame and the cached drawings are three stages of one picture, and
 * Unload clears them together.
 */
#pragma once

#include "Src/Controls/Images/CachedDrawings.h"
#include "Src/Controls/Images/ImageDecoding.h"
#include "Src/Controls/Images/ImageDrawing.h"
#include "Src/Controls/Images/PictureDecoder.h"
#include "Src/Controls/Images/PictureElement.h"

class CZVImageStatic final : public PictureElement,
                             public virtual IZVImageStatic,
                             public ICustomD2DWidget,
                             public ICustomGDIWidget {
public:
    using IZVImageStatic::ClassId;

    CZVImageStatic();
    ~CZVImageStatic() override;

    // An interface must stand both in this list and among the bases; any other id is left to
    // Element.
    HRESULT FindOwnInterface(REFIID iid, void** out) override {
        return FindControlInterface<IZVImageStatic, ICustomD2DWidget, ICustomGDIWidget>(this, iid, out);
    }
    HRESULT Destroy() override;
    HRESULT CalcSize(LONG cx, LONG cy, SIZE* size) override;

    // The caller receives a newly allocated string and has to free it.
    HRESULT GetUrl(BSTR* source) override { return Read(m_source, source); }
    HRESULT SetUrl(const wchar_t* source) override;
    HRESULT Load() override;
    HRESULT ReleaseImageIfUnused() override;
    // The code for a null out-pointer is chosen getter by getter, and callers can see it, so the
    // differences are part of the interface.
    HRESULT GetHasImage(BOOL* has) override { return Read(m_frame.hasPicture, has, E_INVALIDARG); }
    HRESULT GetImageSize(SIZE* pixels) override;
    HRESULT AddDecodeFinishedHandler(const void* listener, DecodeFinishedHandler handler) override;
    HRESULT RemoveDecodeFinishedHandler(const void* listener) override;

    // clang-format off
    HRESULT GetDecodeToElementSize(BOOL* on) override       { return Read(m_decoding.toElementSize, on); }
    HRESULT SetDecodeToElementSize(BOOL on) override;
    HRESULT GetDecodeSize(SIZE* size) override              { return Read(ForCaller(m_decoding.size), size); }
    // Serves as the target when decoding does not follow the element's size or a side is
    // automatic.
    HRESULT SetDecodeSize(LONG cx, LONG cy) override        { return Store(m_decoding.size, FromCaller(SIZE{cx, cy})); }
    HRESULT GetMinDecodeSize(SIZE* size) override           { return Read(ForCaller(m_decoding.minimumSize), size); }
    HRESULT SetMinDecodeSize(LONG cx, LONG cy) override     { return Store(m_decoding.minimumSize, FromCaller(SIZE{cx, cy})); }
    HRESULT GetCropMode(CropMode* mode) override            { return Read(m_decoding.cropMode, mode); }
    HRESULT SetCropMode(CropMode mode) override             { return Store(m_decoding.cropMode, mode); }
    HRESULT GetStretchMode(LONG* mode) override             { return Read(m_decoding.stretchMode, mode, E_INVALIDARG); }
    HRESULT SetStretchMode(LONG mode) override              { return Store(m_decoding.stretchMode, mode); }
    HRESULT GetCropAspect(double* aspect) override          { return Read(m_decoding.cropAspect, aspect); }
    HRESULT SetCropAspect(double aspect) override           { return Store(m_decoding.cropAspect, aspect); }
    HRESULT GetImageMargins(RECT* margins) override         { return Read(ForCaller(m_imageMargins), margins, E_INVALIDARG); }
    HRESULT SetImageMargins(LONG left, LONG top, LONG right, LONG bottom) override;
    HRESULT SetKeepSourceBitmap(BOOL on) override           { return Store(m_decoding.keepSource, on); }
    HRESULT SetComputeKeyColor(BOOL on) override;
    // Without a job this answers S_OK and leaves the color untouched, even for a null pointer, so
    // callers should set a starting value. Between the start of a job and its result, the value
    // comes from the empty frame. GetKeyColorSampleSize behaves alike.
    HRESULT GetKeyColor(ARGB* color) override               { return m_job ? Read(m_frame.keyColor, color, S_OK) : S_OK; }
    HRESULT GetKeyColorSampleSize(SIZE* pixels) override    { return m_job ? Read(m_frame.keyColorSampleSize, pixels, S_OK) : S_OK; }

    HRESULT GetScaleNaturalSize(BOOL* on) override          { return Read(m_scaleNaturalSize, on); }
    HRESULT SetScaleNaturalSize(BOOL on) override           { return Store(m_scaleNaturalSize, on); }
    HRESULT GetImageScale(double* scale) override           { return Read(m_imageScale, scale); }
    HRESULT SetImageScale(double scale) override            { return Store(m_imageScale, scale); }

    HRESULT GetScaleMode(ScaleMode* mode) override          { return Read(m_look.scaleMode, mode, E_INVALIDARG); }
    // No repaint is asked for. The next Paint finds that CachedPart differs and drops the texture
    // and shape made for the old mode.
    HRESULT SetScaleMode(ScaleMode mode) override           { return Store(m_look.scaleMode, mode); }
    HRESULT GetResizeMethod(ResizeMethod* method) override  { return Read(m_look.resizeMethod, method); }
    HRESULT SetResizeMethod(ResizeMethod method) override   { return Store(m_look.resizeMethod, method); }
    HRESULT SetCutCorner(LONG cx, LONG cy) override;
    HRESULT GetCornerRadius(SIZE* radius) override          { return Read(ForCaller(m_look.radius), radius, S_OK); }
    // This radius serves all four corners while useRadii is off; the four separate ones replace it
    // when it is on.
    HRESULT SetCornerRadius(LONG rx, LONG ry) override      { return Store(m_look.radius, FromCaller(SIZE{rx, ry})); }
    HRESULT GetUseCornerRadii(BOOL* on) override            { return Read(m_look.useRadii, on, E_INVALIDARG); }
    HRESULT SetUseCornerRadii(BOOL on) override             { return Store(m_look.useRadii, on); }
    HRESULT GetTopLeftRadius(SIZE* radius) override         { return Read(ForCaller(m_look.radii.topLeft), radius, E_INVALIDARG); }
    // Without useRadii a separate radius changes nothing visible, yet it belongs to CachedPart, so
    // storing a new one still costs the cached texture and shape.
    HRESULT SetTopLeftRadius(LONG rx, LONG ry) override     { return Store(m_look.radii.topLeft, FromCaller(SIZE{rx, ry})); }
    HRESULT GetTopRightRadius(SIZE* radius) override        { return Read(ForCaller(m_look.radii.topRight), radius, E_INVALIDARG); }
    HRESULT SetTopRightRadius(LONG rx, LONG ry) override    { return Store(m_look.radii.topRight, FromCaller(SIZE{rx, ry})); }
    HRESULT GetBottomRightRadius(SIZE* radius) override     { return Read(ForCaller(m_look.radii.bottomRight), radius, E_INVALIDARG); }
    HRESULT SetBottomRightRadius(LONG rx, LONG ry) override { return Store(m_look.radii.bottomRight, FromCaller(SIZE{rx, ry})); }
    HRESULT GetBottomLeftRadius(SIZE* radius) override      { return Read(ForCaller(m_look.radii.bottomLeft), radius, E_INVALIDARG); }
    HRESULT SetBottomLeftRadius(LONG rx, LONG ry) override  { return Store(m_look.radii.bottomLeft, FromCaller(SIZE{rx, ry})); }

    HRESULT GetBlurBackdrop(BOOL* on) override              { return Read(m_look.blurBackdrop, on, E_INVALIDARG); }
    HRESULT SetBlurBackdrop(BOOL on) override               { return Store(m_look.blurBackdrop, on); }
    HRESULT GetEdgeFade(LONG* mode) override                { return Read(m_look.edgeFade, mode); }
    // The value 1 makes FillsRectangle false, and with it PaintsOpaquely.
    HRESULT SetEdgeFade(LONG mode) override                 { return Store(m_look.edgeFade, mode); }
    HRESULT GetAlpha(float* alpha) override                 { return Read(m_look.alpha, alpha); }
    HRESULT SetAlpha(float alpha) override;

    HRESULT GetUseRenderCache(BOOL* on) override            { return Read(m_useRenderCache, on, E_INVALIDARG); }
    // Where caching is disallowed a request for it is stored as FALSE and still answered S_OK.
    // Switching off leaves the cached drawings in place, merely unread.
    HRESULT SetUseRenderCache(BOOL on) override             { return Store(m_useRenderCache, on && IsCachingAllowed()); }
    HRESULT GetReleaseAfterCache(BOOL* on) override         { return Read(m_releaseAfterCache, on); }
    // Has an effect only together with the render cache, since the bitmap is given up after a
    // drawing was kept there.
    HRESULT SetReleaseAfterCache(BOOL on) override          { return Store(m_releaseAfterCache, on && IsCachingAllowed()); }
    HRESULT ResetRenderCache() override;
    // clang-format on

    void ResourcesLost() override { m_cacheIsStale = true; }
    void DropCaching() override;

private:
    struct Handler {
        // Merely a key to compare in RemoveDecodeFinishedHandler. One listener may have several
        // handlers, and removal takes them all.
        const void* listener;
        DecodeFinishedHandler call;
    };

    static bool IsCachingAllowed();

    SIZE MeasureContent(LONG cx, LONG cy) override;
    void Paint(Painter& painter) override;
    bool PaintsOpaquely(SIZE pixels) const override;

    std::pair<bool, bool> GetAutoSize();
    std::optional<SIZE> FollowGivenSide(LONG cx, LONG cy);
    SIZE GetNaturalPixels() const;

    void StartDecoding(SIZE elementSize);
    void Unload();
    void OnDecodeFinished(DecodedFrame frame);

    // In both, true means that the picture was drawn, and false lets Paint go on to the next
    // resort.
    bool PaintWithDirect2D(Painter& painter);
    bool PaintThroughTexture(Painter& painter);

    // Never a null string: SetUrl turns null into empty, and an empty source is neither decoded
    // nor painted.
    std::wstring m_source;
    DecodeOptions m_decoding;
    ImageLook m_look;
    RECT m_imageMargins;
    // Used only with m_scaleNaturalSize, as a whole divisor of at least 1: 2.5 counts as 2, and
    // 0.5 as 1.
    double m_imageScale = 1;
    bool m_scaleNaturalSize = false;
    std::vector<Handler> m_handlers;

    // Its callback captures this element, so Unload and Destroy cancel it before they clear
    // anything the callback would use.
    PictureDecoder m_decoder;
    std::shared_ptr<DecodeJob> m_job;  // null until the source is loaded
    // When the bitmap is given up the rest stays, so measuring and GetImageSize go on working
    // without pixels.
    DecodedFrame m_frame;
    // Tells a bitmap that is on its way from one that was given up. Without it each repaint during
    // a second decode would start yet another, cancelling the one before.
    bool m_isDecoding = false;
    // Set by the first Paint that finds a job, even if its frame has not arrived; cleared by
    // Unload.
    bool m_wasPainted = false;

    CachedDrawings m_cache{this, this};
    // What the texture and the cut shape were made for; they are valid for no other size or look.
    std::pair<SIZE, ImageLook> m_cachedFor;
    // The manager is asked when the element is made and again in the setters, not at each paint.
    bool m_useRenderCache = IsCachingAllowed();
    bool m_releaseAfterCache = false;
    // May be set at any time; Paint acts on it once and clears it.
    bool m_cacheIsStale = false;
};
