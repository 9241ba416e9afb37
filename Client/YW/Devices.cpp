/*
 * Decides by the level, read anew at each call, which Direct3D devices are offered: 2 gives only
 * the first, 3 gives both.
 */
#include "Client/YW/Devices.h"

#include "Client/Answers.h"

namespace Util::YW {

int GetDirect2DLevel() {
    return Standin::GetAnswer(L"GetDirect2DLevel", 0);
}

bool GetUseWrapDevice() {
    return Standin::GetAnswer(L"GetUseWrapDevice", false);
}

CComPtr<ID3DDevice> GetD3D10Device() {
    return GetDirect2DLevel() >= 2 ? Standin::MakeDirect3DDevice() : nullptr;
}

CComPtr<ID3DDevice> GetD3D11Device() {
    return GetDirect2DLevel() >= 3 ? Standin::MakeDirect3DDevice() : nullptr;
}

}  // namespace Util::YW
