/*
 * Keeps textures as pictures in memory and lends them out by number. ShareTexture enters a texture
 * in a table, where OpenSharedResource finds it for a device of the current generation;
 * CopyResource can then bring its pixels into a staging texture, which Map lets the caller read.
 * Removing the devices only raises a count, and a device notices by comparing it with the number
 * it was made under.
 */
#include "Windows/Direct3D.h"

#include "Windows/ComObject.h"
#include "Windows/Standin.h"

namespace {

class Texture2D;

int g_generation = 0;
UINT g_highestLevel = 0;

// Never destroyed, so a texture that outlives other statics can still take itself out. The table
// owns nothing: its pointers hold good because the destructor of a texture removes them.
std::map<HANDLE, Texture2D*>& SharedTextures() {
    static auto& textures = *new std::map<HANDLE, Texture2D*>;
    return textures;
}

class Texture2D final : public IUnknownImpl<ID3DTexture2D, IDXGIKeyedMutex> {
public:
    Texture2D(Picture picture, TextureUsage usage, bool hasKeyedMutex = false)
        : pixels(std::make_shared<Picture>(std::move(picture))), m_usage(usage), m_hasKeyedMutex(hasKeyedMutex) {}
    ~Texture2D() override {
        std::erase_if(SharedTextures(), [this](const auto& row) { return row.second == this; });
    }

    HRESULT QueryInterface(REFIID iid, void** out) override {
        return m_hasKeyedMutex ? IUnknownImpl::QueryInterface(iid, out) : FindInterface<ID3DTexture2D>(this, iid, out);
    }

    SIZE GetSize() override { return {pixels->width, pixels->height}; }
    MappedRows Map() override {
        // Other textures never count as mapped, so CopyResource can still write to them after a
        // failed Map.
        isMapped = m_usage == TextureUsage::Staging;
        return isMapped ? MappedRows{pixels->pixels.data(), pixels->width * 4} : MappedRows{};
    }
    void Unmap() override { isMapped = false; }

    bool AcquireSync(uint64_t key) override {
        // Free under 0 at first. After ReleaseSync(1), a call with 0 fails and one with 1
        // succeeds. That empties m_freeUnder, which then equals no key until the next release.
        if (m_freeUnder != key) return false;
        m_freeUnder.reset();
        return true;
    }
    void ReleaseSync(uint64_t key) override { m_freeUnder = key; }

    const std::shared_ptr<Picture> pixels;
    bool isMapped = false;

private:
    const TextureUsage m_usage;
    const bool m_hasKeyedMutex;
    std::optional<uint64_t> m_freeUnder = 0;
};

class Device final : public IUnknownImpl<ID3DDevice> {
public:
    HRESULT OpenSharedResource(HANDLE handle, ID3DTexture2D** texture) override {
        *texture = nullptr;
        if (m_generation != g_generation) return DXGI_ERROR_DEVICE_REMOVED;
        const auto found = SharedTextures().find(handle);
        // Hands out the same texture, not a copy, with a reference that the caller has to release.
        return found == SharedTextures().end() ? E_INVALIDARG : CComPtr<ID3DTexture2D>(found->second).CopyTo(texture);
    }
    CComPtr<ID3DTexture2D> CreateTexture2D(SIZE size, TextureUsage usage) override {
        if (!IsBitmapSize(size.cx, size.cy)) return nullptr;
        return MakeCounted<Texture2D>(Picture{size.cx, size.cy, std::vector<uint32_t>(size.cx * size.cy)}, usage);
    }
    void CopyResource(ID3DTexture2D& to, ID3DTexture2D& from) override {
        auto& target = static_cast<Texture2D&>(to);
        // Fills the existing picture instead of replacing it, so Direct2D bitmaps that share it
        // show the new pixels. A mapped target or a different size is passed over without an
        // error.
        if (!target.isMapped && to.GetSize() == from.GetSize()) *target.pixels = *static_cast<Texture2D&>(from).pixels;
    }
    void Flush() override {}

private:
    const int m_generation = g_generation;
};

// Refuses hardware, and levels above the installed one: with 0xA100 installed, 0xB000 gets no
// device.
HRESULT CreateDevice(D3DDriver driver, UINT featureLevel, ID3DDevice** device) {
    *device = driver != D3DDriver::Hardware && featureLevel <= g_highestLevel ? new Device : nullptr;
    return *device ? S_OK : E_FAIL;
}

}  // namespace

namespace Standin {

void InstallDirect3D(UINT highestLevel) {
    g_highestLevel = highestLevel;
    RegisterModule(L"D3D11.dll", {{"D3D11CreateDevice", reinterpret_cast<void*>(CreateDevice)}}, {});
    RegisterModule(L"D3D10_1.dll", {{"D3D10CreateDevice1", reinterpret_cast<void*>(CreateDevice)}}, {});
}

CComPtr<ID3DDevice> MakeDirect3DDevice() {
    return MakeCounted<Device>();
}

SharedTexture ShareTexture(Picture pixels, bool hasKeyedMutex) {
    static uintptr_t lastNumber = 0;
    const auto texture = MakeCounted<Texture2D>(std::move(pixels), TextureUsage::RenderTarget, hasKeyedMutex);
    // Counts from 1, so no handle is null or given out twice.
    const auto handle = reinterpret_cast<HANDLE>(++lastNumber);
    SharedTextures()[handle] = texture;
    return {texture, handle};
}

void RemoveGraphicsDevices() {
    // Textures and their handles stay valid, and a device made afterwards can open them.
    ++g_generation;
}

int GetGraphicsGeneration() {
    return g_generation;
}

std::shared_ptr<Picture> GetTexturePixels(ID3DTexture2D& texture) {
    return static_cast<Texture2D&>(texture).pixels;
}

}  // namespace Standin
