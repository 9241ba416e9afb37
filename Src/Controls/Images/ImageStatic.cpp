/*
 * Decodes a source on a worker and paints the resulting frame, with Direct2D when the painter
 * offers a target and through a texture otherwise. SetUrl drops the old picture; unless a side is
 * automatic, decoding then waits for Load or for the first Paint, which knows the element's size.
 * OnDecodeFinished stores the frame, and later paints draw from it and fill m_cache. Once a
 * drawing is cached the frame's bitmap may be given up, and Paint starts another decode when
 * neither is left.
 */
#include "Src/Controls/Images/ImageStatic.h"

#include "Client/Mercato/Images.h"
#include "Client/YW/Objects.h"
#include "Src/Controls/Images/ImageCommonManager.h"

using namespace Util::YW;

CZVImageStatic::CZVImageStatic() {
    business::imgMgr::OnCreateZVImageStatic(this);
}

CZVImageStatic::~CZVImageStatic() {
    business::imgMgr::OnDestroyZVImageStatic(this);
}

// Cancelling comes first, so that no pending result reaches OnDecodeFinished while the rest is
// taken down.
HRESULT CZVImageStatic::Destroy() {
    m_decoder.Cancel();
    m_cache.MoveTo(nullptr);
    m_handlers.clear();
    return Element::Destroy();
}

// The picture.

HRESULT CZVImageStatic::SetUrl(const wchar_t* source) {
    if (!source) source = L"";
    // The same source again returns before Unload: picture and caches survive, and no second
    // decode starts.
    if (m_source == source) return S_OK;
    m_source = source;
    Unload();
    m_cache.MoveTo(GetHostWindow());
    // An automatic side measures as empty until a frame exists, so a first Paint might never come
    // to start the decode.
    if (const auto [autoWidth, autoHeight] = GetAutoSize(); autoWidth || autoHeight) Load();
    Repaint();
    return S_OK;
}

HRESULT CZVImageStatic::Load() {
    if (!m_source.empty() && !m_job && !IsDestroyed()) StartDecoding(GetPixelSize());
    return S_OK;
}

// Drops a picture that was loaded but has not been painted since. With an automatic side it stays,
// because the layout takes its size from the frame.
HRESULT CZVImageStatic::ReleaseImageIfUnused() {
    const auto [autoWidth, autoHeight] = GetAutoSize();
    BOOL shown = FALSE;
    IsShown(&shown);
    if (!m_wasPainted && !autoWidth && !autoHeight && !shown) Unload();
    return S_OK;
}

void CZVImageStatic::StartDecoding(SIZE elementSize) {
    const auto [autoWidth, autoHeight] = GetAutoSize();
    // With an automatic side the element's size follows from the picture, so it cannot serve as
    // the decoding target.
    const SIZE target = m_decoding.toElementSize && !autoWidth && !autoHeight ? elementSize : m_decoding.size;
    m_job = std::make_shared<DecodeJob>(m_source, m_decoding, target);
    m_isDecoding = true;
    // The closure holds its own reference to the job, so Unload may reset m_job while a worker
    // still uses it.
    m_decoder.Start([job = m_job](const PictureDecoder::Request& request) { return DecodeFrame(*job, request); },
                    [this](DecodedFrame frame) { OnDecodeFinished(std::move(frame)); });
}

// Cancelling first keeps a late result from refilling m_frame. The null m_job is what lets Load
// and Paint start again.
void CZVImageStatic::Unload() {
    m_decoder.Cancel();
    m_job.reset();
    m_frame = {};
    m_wasPainted = false;
    m_cache.DropAll();
}

void CZVImageStatic::OnDecodeFinished(DecodedFrame frame) {
    const bool hasPicture = frame.hasPicture;
    m_frame = std::move(frame);
    m_isDecoding = false;
    m_cache.DropAll();
    Apply(Effect::Layout);
    // A handler may release the last outside reference to the element. The loop runs over a copy,
    // so handlers may add or remove others; one removed meanwhile is still called this time.
    const CComPtr<IZVImageStatic> self = this;
    for (const Handler& handler : std::vector(m_handlers)) handler.call(*this, hasPicture);
}

// Without a job the size is written all the same and E_FAIL returned. From the start of a job the
// answer is S_OK, even before its frame arrives.
HRESULT CZVImageStatic::GetImageSize(SIZE* pixels) {
    const HRESULT result = Read({Width(m_frame.source), Height(m_frame.source)}, pixels);
    return SUCCEEDED(result) && !m_job ? E_FAIL : result;
}

HRESULT CZVImageStatic::AddDecodeFinishedHandler(const void* listener, DecodeFinishedHandler handler) {
    if (handler) m_handlers.push_back({listener, std::move(handler)});
    return S_OK;
}

HRESULT CZVImageStatic::RemoveDecodeFinishedHandler(const void* listener) {
    std::erase_if(m_handlers, [=](const Handler& handler) { return handler.listener == listener; });
    return S_OK;
}

// Properties that are more than a stored value.

HRESULT CZVImageStatic::SetDecodeToElementSize(BOOL on) {
    // The value goes to the job already made as well as to later ones; no new decode starts here.
    if (m_job) m_job->fitToTarget = on;
    return Store(m_decoding.toElementSize, on);
}

HRESULT CZVImageStatic::SetComputeKeyColor(BOOL on) {
    if (m_job) m_job->computeKeyColor = on;
    return Store(m_decoding.computeKeyColor, on);
}

HRESULT CZVImageStatic::SetImageMargins(LONG left, LONG top, LONG right, LONG bottom) {
    return Store(m_imageMargins, FromCaller(RECT{left, top, right, bottom}));
}

HRESULT CZVImageStatic::SetCutCorner(LONG cx, LONG cy) {
    return Store(m_look.cutCorner, {DPI::ScaleX(cx), DPI::ScaleY(cy)});
}

HRESULT CZVImageStatic::SetAlpha(float alpha) {
    m_look.alpha = alpha;
    Repaint();
    return S_OK;
}

// The natural size.

std::pair<bool, bool> CZVImageStatic::GetAutoSize() {
    LONG autoWidth = 0, autoHeight = 0;
    GetAutoWidth(&autoWidth);
    GetAutoHeight(&autoHeight);
    return {autoWidth, autoHeight};
}

// With one automatic side, the picture's proportions make it from the other one.
std::optional<SIZE> CZVImageStatic::FollowGivenSide(LONG cx, LONG cy) {
    const auto [autoWidth, autoHeight] = GetAutoSize();
    const int64_t width = Width(m_frame.source), height = Height(m_frame.source);
    // A 400 by 200 picture with automatic width and cy 100 gives 400 * 100 / 200 = 200, so 200 by
    // 100. The products are 64-bit against overflow, and callers check hasPicture first because of
    // the division. A negative given side leads to the natural size.
    if (autoWidth && !autoHeight && cy >= 0) return SIZE{static_cast<LONG>(width * cy / height), cy};
    if (autoHeight && !autoWidth && cx >= 0) return SIZE{cx, static_cast<LONG>(height * cx / width)};
    return std::nullopt;
}

SIZE CZVImageStatic::GetNaturalPixels() const {
    SIZE size{Width(m_frame.source), Height(m_frame.source)};
    if (!m_scaleNaturalSize) return size;
    DPI::ScaleSIZE(size);
    // The fraction is dropped: at a display scale of 1.5 and an image scale of 2.5, 300 by 200
    // becomes 450 by 300, then 225 by 150.
    const LONG density = std::max(static_cast<LONG>(m_imageScale), 1);
    return {size.cx / density, size.cy / density};
}

// Without a picture this echoes the given sides, where MeasureContent answers an empty size;
// natural sizes are pixels here and layout units there.
HRESULT CZVImageStatic::CalcSize(LONG cx, LONG cy, SIZE* size) {
    return Read(m_frame.hasPicture ? FollowGivenSide(cx, cy).value_or(GetNaturalPixels()) : SIZE{cx, cy}, size, E_INVALIDARG);
}

SIZE CZVImageStatic::MeasureContent(LONG cx, LONG cy) {
    return m_frame.hasPicture ? FollowGivenSide(cx, cy).value_or(ToLayoutUnits(GetNaturalPixels())) : SIZE{};
}

// Painting.

bool CZVImageStatic::IsCachingAllowed() {
    return !ZVImageCommonManager::GetInstance().IsPaintGPUCacheDisabled();
}

HRESULT CZVImageStatic::ResetRenderCache() {
    m_cache.DropAll();
    return S_OK;
}

// Nothing is dropped at once: the stale flag makes the next Paint that reaches the caches empty
// them.
void CZVImageStatic::DropCaching() {
    m_useRenderCache = m_releaseAfterCache = false;
    m_cacheIsStale = true;
}

bool CZVImageStatic::PaintsOpaquely(SIZE pixels) const {
    return m_frame.bitmap && m_frame.isOpaque && m_look.FillsRectangle() && IsBitmapSize(pixels.cx, pixels.cy);
}

void CZVImageStatic::Paint(Painter& painter) {
    if (m_source.empty()) return;
    if (!m_job) return StartDecoding(painter.Size());
    m_wasPainted = true;
    if (!m_frame.hasPicture) return;

    m_cache.MoveTo(GetHostWindow());
    if (std::exchange(m_cacheIsStale, false)) m_cache.DropAll();
    // A new size or shape outdates the texture and the cut shape. The picture's brush stays, as it
    // depends on the frame alone.
    if (const std::pair wanted(painter.Size(), m_look.CachedPart()); std::exchange(m_cachedFor, wanted) != wanted) {
        m_cache.KeepTexture(nullptr);
        m_cache.Keep(CacheEntry::Shape, nullptr);
    }
    if (PaintWithDirect2D(painter) || PaintThroughTexture(painter)) return;
    // The bitmap was given up for a drawing that the caches no longer have.
    if (!m_frame.bitmap && !m_isDecoding) StartDecoding(painter.Size());
}

bool CZVImageStatic::PaintWithDirect2D(Painter& painter) {
    const auto target = Direct2DTarget::Of(painter);
    if (!target) return false;
    auto brush = m_useRenderCache ? m_cache.Find<ID2D1BitmapBrush>(CacheEntry::PictureBrush) : nullptr;
    const bool isNew = !brush;
    if (const auto bitmap = isNew && m_frame.bitmap ? target->Upload(*m_frame.bitmap) : nullptr)
        brush = (*target)->CreateBitmapBrush(bitmap, m_frame.isQrCode ? Sampling::NearestPixel : Sampling::Smooth);
    // False also when the bitmap was given up and no cached brush is left; Paint then tries the
    // texture.
    if (!brush || !Direct2DImagePainting{*target, m_cache, m_look, m_frame, painter.Size()}.Draw(*brush)) return false;
    const bool kept = isNew && m_useRenderCache && m_cache.Keep(CacheEntry::PictureBrush, brush);
    // The bitmap may go only after the cache has really kept the brush, or the next paint would
    // have no source.
    if (kept && m_releaseAfterCache) m_frame.bitmap.reset();
    return true;
}

bool CZVImageStatic::PaintThroughTexture(Painter& painter) {
    if (const HGTEXTURE cached = m_useRenderCache ? m_cache.FindTexture() : nullptr) {
        PresentTexture(cached, painter);
        return true;
    }
    if (!m_frame.bitmap) return false;
    OwnTexture texture = DrawImageTexture(m_frame, painter.Size(), m_look);
    if (!texture) return false;
    PresentTexture(texture.get(), painter);
    const bool kept = m_useRenderCache && m_cache.KeepTexture(std::move(texture));
    // A texture, unlike the brush, is lost with every change of size. The bitmap is therefore kept
    // unless decoding follows the element's size.
    if (kept && m_releaseAfterCache && m_decoding.toElementSize) m_frame.bitmap.reset();
    return true;
}
