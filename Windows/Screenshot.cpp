/*
 * Composes the desktop, encodes it as a PNG without transparency and reports whether writing and
 * flushing succeeded.
 */
#include "Windows/Graphics.h"
#include "Windows/Standin.h"

#include <fstream>

bool Standin::SaveScreenshot(const std::string& path) {
    const PixelBuffer& desktop = ComposeDesktop();
    const std::string bytes = EncodePng({desktop.width, desktop.height, desktop.pixels}, Transparency::Drop);
    return !bytes.empty() && std::ofstream(path, std::ios::binary) << bytes << std::flush;
}
