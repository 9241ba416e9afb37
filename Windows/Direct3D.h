// As much of Direct3D as it takes to receive frames: a texture is a block of pixels, and a shared one has a number as its
// handle. Versions 10 and 11 differ only in how a device is made. On the user-interface thread only.
#pragma once

#include "Windows/Com.h"
#include "Windows/Graphics.h"

constexpr HRESULT DXGI_ERROR_DEVICE_REMOVED = Failure(0x887A0005);

// A shared texture may have one. It is handed on with a key, and only who knows that key gets it next.
struct IDXGIKeyedMutex : virtual IUnknown {
    static constexpr IID Iid = "{9D8E1289-D7B3-465F-8126-250E349AF85D}"_guid;
    virtual bool AcquireSync(uint64_t key) = 0;  // never waits
    virtual void ReleaseSync(uint64_t key) = 0;
};

struct MappedRows {
    void* pixels = nullptr;
    int pitch = 0;  // bytes from row to row
};

struct ID3DTexture2D : virtual IUnknown {
    static constexpr IID Iid = "{6F15AAF2-D208-4E89-9AB4-489535D34F9C}"_guid;
    virtual SIZE GetSize() = 0;
    virtual MappedRows Map() = 0;  // no pixels unless it is a staging texture
    virtual void Unmap() = 0;
};

enum class TextureUsage { RenderTarget, Staging };

struct ID3DDevice : virtual IUnknown {
    static constexpr IID Iid = "{DB6F6DDB-AC77-4E88-8253-819DF9BBF140}"_guid;
    virtual HRESULT OpenSharedResource(HANDLE handle, ID3DTexture2D** texture) = 0;
    virtual CComPtr<ID3DTexture2D> CreateTexture2D(SIZE size, TextureUsage usage) = 0;
    virtual void CopyResource(ID3DTexture2D& to, ID3DTexture2D& from) = 0;  // of one size, and not while mapped
    virtual void Flush() = 0;
};

// The export "D3D11CreateDevice" of D3D11.dll and "D3D10CreateDevice1" of D3D10_1.dll. Levels read like 0xB100 for 11.1.
enum class D3DDriver { Hardware, Warp, Software };
using D3DCreateDevice = HRESULT(D3DDriver driver, UINT featureLevel, ID3DDevice** device);

namespace Standin {

// Both libraries are missing until then. Their devices need no graphics card and go up to this level.
void InstallDirect3D(UINT highestLevel = 0xB100);
CComPtr<ID3DDevice> MakeDirect3DDevice();

// The handle is valid while the texture lives. Its mutex, if it has one, starts free under key 0.
struct SharedTexture {
    CComPtr<ID3DTexture2D> texture;
    HANDLE handle;
};
SharedTexture ShareTexture(Picture pixels, bool hasKeyedMutex);

// As after a driver's crash: the devices that exist fail, and their bitmaps of Direct2D draw nothing.
void RemoveGraphicsDevices();
int GetGraphicsGeneration();  // how often that has happened

// For Direct2D, which shares them.
std::shared_ptr<Picture> GetTexturePixels(ID3DTexture2D& texture);

}  // namespace Standin
