// Decoding with libjpeg alone, to compare with.
#pragma once

// libjpeg's header needs this one before it.
#include <cstdio>

#include <jpeglib.h>

#include <memory>
#include <string>

// Returns rows from the top down, four bytes a pixel and without padding; the caller gets no size
// with them. The photo must be a valid JPEG, because libjpeg's standard error handler ends the
// process on a fatal error.
inline std::unique_ptr<uint8_t[]> DecodeJpeg(const std::string& photo) {
    jpeg_decompress_struct decoder;
    jpeg_error_mgr errors;
    decoder.err = jpeg_std_error(&errors);
    jpeg_create_decompress(&decoder);
    jpeg_mem_src(&decoder, reinterpret_cast<const uint8_t*>(photo.data()), photo.size());
    jpeg_read_header(&decoder, TRUE);
    // Must stand between these calls: reading the header sets a default colour space, and starting
    // fixes the output format.
    decoder.out_color_space = JCS_EXT_BGRA;
    jpeg_start_decompress(&decoder);
    const size_t pitch = size_t{decoder.output_width} * 4;
    std::unique_ptr<uint8_t[]> pixels(new uint8_t[pitch * decoder.output_height]);
    while (decoder.output_scanline < decoder.output_height) {
        JSAMPROW row = &pixels[pitch * decoder.output_scanline];
        jpeg_read_scanlines(&decoder, &row, 1);
    }
    jpeg_finish_decompress(&decoder);
    jpeg_destroy_decompress(&decoder);
    return pixels;
}
