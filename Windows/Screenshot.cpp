#include "Windows/Standin.h"

#include <cairo.h>

#include <memory>

namespace Standin {

bool SaveScreenshot(const std::string& path) {
    const PixelBuffer& desktop = ComposeDesktop();
    // Cairo asks for a changeable address, but only reads when it writes a file.
    auto* const pixels = reinterpret_cast<unsigned char*>(const_cast<uint32_t*>(desktop.pixels.data()));
    const std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
        cairo_image_surface_create_for_data(pixels, CAIRO_FORMAT_RGB24, desktop.width, desktop.height, desktop.width * 4),
        cairo_surface_destroy);
    return cairo_surface_write_to_png(surface.get(), path.c_str()) == CAIRO_STATUS_SUCCESS;
}

}  // namespace Standin
