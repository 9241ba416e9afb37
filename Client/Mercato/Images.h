// The business library keeps track of the picture controls that exist.
#pragma once

#include <cstddef>

struct IZVImageStatic;

namespace business::imgMgr {
void OnCreateZVImageStatic(IZVImageStatic* image);
void OnDestroyZVImageStatic(IZVImageStatic* image);
}  // namespace business::imgMgr

namespace Standin {
size_t CountImageStatics();
}
