#include "Client/Mercato/Images.h"

namespace {

size_t g_images = 0;

}  // namespace

void business::imgMgr::OnCreateZVImageStatic(IZVImageStatic*) {
    ++g_images;
}

void business::imgMgr::OnDestroyZVImageStatic(IZVImageStatic*) {
    --g_images;
}

size_t Standin::CountImageStatics() {
    return g_images;
}
