#include "Client/Skia/SaveBitmap.h"

#include "Windows/Files.h"

// libjpeg's header needs this one before it.
#include <cstdio>

#include <cairo.h>
#include <jpeglib.h>

#include <csetjmp>

namespace {

constexpr int kJpegQuality = 75;

struct JpegErrors : jpeg_error_mgr {
    jmp_buf leave;
};

bool WriteJpeg(const SkiaBitmap& bitmap, FILE* file) {
    jpeg_compress_struct encoder;
    JpegErrors errors;
    encoder.err = jpeg_std_error(&errors);
    errors.error_exit = [](j_common_ptr failed) { longjmp(static_cast<JpegErrors*>(failed->err)->leave, 1); };
    if (setjmp(errors.leave)) {
        jpeg_destroy_compress(&encoder);
        return false;
    }
    jpeg_create_compress(&encoder);
    jpeg_stdio_dest(&encoder, file);
    encoder.image_width = bitmap.GetWidth();
    encoder.image_height = bitmap.GetHeight();
    encoder.input_components = 4;
    encoder.in_color_space = JCS_EXT_BGRX;
    jpeg_set_defaults(&encoder);
    jpeg_set_quality(&encoder, kJpegQuality, TRUE);
    jpeg_start_compress(&encoder, TRUE);
    while (encoder.next_scanline < encoder.image_height) {
        auto row = reinterpret_cast<JSAMPROW>(bitmap.GetPixels() + size_t{encoder.next_scanline} * encoder.image_width);
        jpeg_write_scanlines(&encoder, &row, 1);
    }
    jpeg_finish_compress(&encoder);
    jpeg_destroy_compress(&encoder);
    return true;
}

bool WritePng(const SkiaBitmap& bitmap, FILE* file) {
    cairo_surface_t* const surface =
        cairo_image_surface_create_for_data(reinterpret_cast<uint8_t*>(bitmap.GetPixels()), CAIRO_FORMAT_RGB24, bitmap.GetWidth(),
                                            bitmap.GetHeight(), bitmap.GetWidth() * 4);
    const auto write = [](void* to, const uint8_t* data, unsigned size) {
        return std::fwrite(data, 1, size, static_cast<FILE*>(to)) == size ? CAIRO_STATUS_SUCCESS : CAIRO_STATUS_WRITE_ERROR;
    };
    const cairo_status_t status = cairo_surface_write_to_png_stream(surface, write, file);
    cairo_surface_destroy(surface);
    return status == CAIRO_STATUS_SUCCESS;
}

}  // namespace

bool SaveBitmapFile(const SkiaBitmap& bitmap, PictureFormat format, const wchar_t* path) {
    if (bitmap.IsNull()) return false;
    const std::wstring part = std::wstring(path) + L".part";
    FILE* const file = std::fopen(NativePath(part.c_str()).c_str(), "wb");
    if (!file) return false;
    const bool written = format == PictureFormat::Jpeg ? WriteJpeg(bitmap, file) : WritePng(bitmap, file);
    if (std::fclose(file) == 0 && written && MoveFileExW(part.c_str(), path, MOVEFILE_REPLACE_EXISTING)) return true;
    DeleteFileW(part.c_str());
    return false;
}
