// What the framework draws with. Without Direct2D, which is how it starts, controls draw through textures.
//
// The answer "GetDirect2DLevel" switches it on: 2 draws on Direct3D 10, 3 on Direct3D 11. With "HasDirect2DEffects" at 0 it is
// the first Direct2D, which has no device context.
#pragma once

#include "Windows/Direct3D.h"

namespace Util::YW {

int GetDirect2DLevel();
bool GetUseWrapDevice();  // Direct2D runs without a graphics card

// Null below their levels.
CComPtr<ID3DDevice> GetD3D10Device();
CComPtr<ID3DDevice> GetD3D11Device();

}  // namespace Util::YW
