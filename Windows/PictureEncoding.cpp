/*
 * Writes pictures as JPEG or PNG files in memory. Both ways collect the output of a library in a
 * string, through a memory stream for libjpeg and through a callback for Cairo. An empty string
 * tells of failure. Rows are taken to follow one another without gaps, four bytes to a pixel.
 */
#include "Windows/Graphics.h"
#include "Windows/Jpeg.h"

#include <cairo.h>

#include <cstdlib>

namespace {

bool CompressJpeg(const Picture& picture, int quality, FILE* stream) {
    JpegErrors errors;
    jpeg_compress_struct encoder{.err = &errors};
    // Errors in libjpeg arrive here by a jump. The stream stays open, since the caller closes it
    // in either case.
    if (setjmp(errors.leave)) {
        jpeg_destroy_compress(&encoder);
        return false;
    }
    jpeg_create_compress(&encoder);
    jpeg_stdio_dest(&encoder, stream);
    encoder.image_width = picture.width;
    encoder.image_height = picture.height;
    encoder.input_components = 4;
    // The fourth byte is skipped, so transparency is lost.
    encoder.in_color_space = JCS_EXT_BGRX;
    // The defaults depend on the input colour space and would discard a quality set earlier, which
    // fixes the order of these calls.
    jpeg_set_defaults(&encoder);
    jpeg_set_quality(&encoder, quality, TRUE);
    jpeg_start_compress(&encoder, TRUE);
    while (encoder.next_scanline < encoder.image_height) {
        const uint32_t* const pixels = &picture.pixels[size_t{encoder.next_scanline} * encoder.image_width];
        auto row = reinterpret_cast<JSAMPROW>(const_cast<uint32_t*>(pixels));  // it only reads
        jpeg_write_scanlines(&encoder, &row, 1);
    }
    // Writes out what is still buffered, so it must come before the stream is closed.
    jpeg_finish_compress(&encoder);
    jpeg_destroy_compress(&encoder);
    return true;
}

}  // namespace

std::string EncodeJpeg(const Picture& picture, int quality) {
    // After an error libjpeg does not tell where its own growing buffer is; a stream does.
    char* data = nullptr;
    size_t size = 0;
    FILE* const stream = open_memstream(&data, &size);
    if (!stream) return {};
    const bool compressed = CompressJpeg(picture, quality, stream);
    // Closing makes data and size valid, so it stands first in the condition. That way the stream
    // is also closed when compression failed.
    std::string file = std::fclose(stream) == 0 && compressed ? std::string(data, size) : "";
    // The buffer of a memory stream is left to its user, even after a failure.
    std::free(data);
    return file;
}

std::string EncodePng(const Picture& picture, Transparency transparency) {
    auto* const pixels = reinterpret_cast<uint8_t*>(const_cast<uint32_t*>(picture.pixels.data()));  // Cairo only reads
    // The first format reads the alpha as premultiplied, as the decoders deliver it. The second
    // ignores that byte and writes an opaque picture.
    const cairo_format_t format = transparency == Transparency::Keep ? CAIRO_FORMAT_ARGB32 : CAIRO_FORMAT_RGB24;
    cairo_surface_t* const surface =
        cairo_image_surface_create_for_data(pixels, format, picture.width, picture.height, picture.width * 4);
    std::string file;
    // Cairo calls this repeatedly with pieces of the file, in order.
    const auto append = [](void* to, const uint8_t* data, unsigned size) {
        static_cast<std::string*>(to)->append(reinterpret_cast<const char*>(data), size);
        return CAIRO_STATUS_SUCCESS;
    };
    // A surface that could not be created reports its error here as well. Pieces already collected
    // are thrown away, so no partial file gets out.
    if (cairo_surface_write_to_png_stream(surface, append, &file) != CAIRO_STATUS_SUCCESS) file.clear();
    cairo_surface_destroy(surface);
    return file;
}
