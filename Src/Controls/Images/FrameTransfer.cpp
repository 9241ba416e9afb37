/*
 * Moves video frames across devices. Upload fills a Direct2D bitmap, either from memory or by
 * copying a shared texture on the device that Direct2D uses; ReadBack copies a shared texture
 * through a staging texture on a device of its own into a PresentImage. Bitmap, textures and
 * device are kept between frames and replaced when the size changes or the device is lost.
 * OnNewFrame has to be called before a new frame, or Upload returns the bitmap it has.
 */
#include "Src/Controls/Images/FrameTransfer.h"

#include "Client/YW/Devices.h"
#include "Src/InternalInclude/Helpers/Siblings.h"

namespace {

// The producer hands its texture over under key 1 and takes it back under key 0. Nobody waits for it.
template <class Use>
void UseWhenFree(ID3DTexture2D& texture, Use use) {
    const auto mutex = QueryFor<IDXGIKeyedMutex>(&texture);
    if (mutex && !mutex->AcquireSync(1)) return;
    use();
    if (mutex) mutex->ReleaseSync(0);
}

// Tries each driver at one level before going down to the next: Hardware, Warp and Software all
// get their turn at 0xA100 before Hardware is asked for 0xA000. Null when the export is missing or
// nothing works.
CComPtr<ID3DDevice> CreateDevice(const wchar_t* library, const char* function, std::initializer_list<UINT> levels) {
    const auto create = FindExport<D3DCreateDevice>(library, function);
    if (!create) return nullptr;
    for (const UINT level : levels)
        for (const D3DDriver driver : {D3DDriver::Hardware, D3DDriver::Warp, D3DDriver::Software})
            if (CComPtr<ID3DDevice> device; SUCCEEDED(create(driver, level, &device))) return device;
    return nullptr;
}

CComPtr<ID3DDevice> CreateOwnDevice() {
    const auto device = CreateDevice(L"D3D11.dll", "D3D11CreateDevice", {0xB100});
    return device ? device : CreateDevice(L"D3D10_1.dll", "D3D10CreateDevice1", {0xA100, 0xA000, 0x9300, 0x9200, 0x9100});
}

}  // namespace

ID2D1Bitmap* FrameTransfer::Upload(const Direct2DTarget& target, IZVPresentImageVideoFrame& frame) {
    if (m_isUploaded && m_bitmap) return m_bitmap;
    const VideoFrameKind kind = frame.GetFrameKind();
    if (kind == VideoFrameKind::Memory) Upload(target, frame.GetFrameBits());
    // A shared texture that could not be opened stays marked as not uploaded, so the next painting
    // tries again. One that the producer still holds counts as done, and the bitmap keeps the
    // picture before it.
    m_isUploaded = kind != VideoFrameKind::SharedTexture || CopySharedTexture(target, frame.GetSharedHandle());
    return m_bitmap;
}

ID2D1Bitmap* FrameTransfer::Upload(const Direct2DTarget& target, const VideoFrameBits& bits) {
    if (!bits.pixels) return nullptr;
    m_isUploaded = false;
    if (const SIZE size{bits.width, bits.height}; m_bitmap && m_bitmap->GetPixelSize() == size) {
        m_bitmap->CopyFromMemory(bits.pixels);
    } else {
        m_bitmap = target->CreateBitmap(size, bits.pixels);
        // The new bitmap no longer shows this texture. Releasing it makes CopySharedTexture build
        // a matching pair when a shared frame comes next.
        m_bitmapTexture.Release();
    }
    return m_bitmap;
}

bool FrameTransfer::CopySharedTexture(const Direct2DTarget& target, HANDLE shared) {
    CComPtr<ID3DDevice> device = Util::YW::GetDirect2DLevel() >= 3 ? Util::YW::GetD3D11Device() : nullptr;
    if (!device) device = Util::YW::GetD3D10Device();
    CComPtr<ID3DTexture2D> incoming;
    if (!shared || !device || FAILED(device->OpenSharedResource(shared, &incoming))) return false;
    UseWhenFree(*incoming, [&] {
        if (!m_bitmap || !m_bitmapTexture || m_bitmapTexture->GetSize() != incoming->GetSize()) {
            m_bitmapTexture = device->CreateTexture2D(incoming->GetSize(), TextureUsage::RenderTarget);
            m_bitmap = m_bitmapTexture ? target->CreateSharedBitmap(*m_bitmapTexture) : nullptr;
        }
        if (!m_bitmap) return;
        device->CopyResource(*m_bitmapTexture, *incoming);
        // Submits the copy before UseWhenFree gives the texture back to the producer, who may then
        // overwrite it.
        device->Flush();
    });
    return true;
}

bool FrameTransfer::ReadBack(HANDLE shared, PresentImage& image) {
    if (!shared) return false;
    if (!m_ownDevice) m_ownDevice = CreateOwnDevice();
    if (!m_ownDevice) return true;

    CComPtr<ID3DTexture2D> incoming;
    if (m_ownDevice->OpenSharedResource(shared, &incoming) == DXGI_ERROR_DEVICE_REMOVED) {
        m_ownDevice = CreateOwnDevice();
        // The staging texture belongs to the lost device and cannot be used with the new one. This
        // frame is given up, as `incoming` is still null; the next call uses the new device.
        m_staging.Release();
    }
    if (!incoming) return false;
    UseWhenFree(*incoming, [&] {
        const SIZE size = incoming->GetSize();
        if (!m_staging || m_staging->GetSize() != size) m_staging = m_ownDevice->CreateTexture2D(size, TextureUsage::Staging);
        if (!m_staging) return;
        m_ownDevice->CopyResource(*m_staging, *incoming);
        m_ownDevice->Flush();
        const MappedRows rows = m_staging->Map();
        if (!rows.pixels) return;
        // Rows of a mapped texture may be padded, so its own pitch is passed on. Mask 0 leaves the
        // alpha values as they are.
        image.Assign({size.cy, size.cx, rows.pixels}, rows.pitch, 0);
        m_staging->Unmap();
    });
    return true;
}
