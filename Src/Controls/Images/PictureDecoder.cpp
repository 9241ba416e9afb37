/*
 * Builds the loaders that a worker calls later, from a file path or an image object.
 */
#include "Src/Controls/Images/PictureDecoder.h"

#include "Client/YW/Framework.h"
#include "Src/YWWrapper/QJYWElement.h"

using namespace Util::YW;

PictureLoader MakeFileLoader(const std::wstring& path) {
    if (path.starts_with(L"platformres:")) return MakeImageLoader(MakeImage(path.c_str()));
    return [path](SIZE place) { return LoadPictureFile(path.c_str(), place); };
}

PictureLoader MakeImageLoader(IUnknown* image) {
    const auto own = Make<IYWImage>();
    own->SetImage(image);
    // The display scale is read now, not on the worker. The place is ignored: the image decides
    // its size.
    return [own, scale = DPI::GetDPIScale()](SIZE) -> LoadedPicture {
        Picture canvas;
        if (FAILED(own->DrawToCanvas(scale, &canvas))) return {};
        const SIZE size{canvas.width, canvas.height};
        return {std::make_shared<SkiaBitmap>(std::move(canvas)), size};
    };
}
