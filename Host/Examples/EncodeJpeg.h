// JPEG files, for servers, tests and benchmarks.
#pragma once

#include "Windows/Graphics.h"

// libjpeg's header needs this one before it.
#include <cstdio>

#include <jpeglib.h>

#include <cstdlib>
#include <string>

// Compresses a picture in memory with libjpeg and returns the whole file as a string. Pixels are
// four bytes each, blue first, with the fourth ignored, and rows must follow each other without
// padding.
inline std::string EncodeJpeg(Picture picture, int quality) {
    jpeg_compress_struct encoder;
    jpeg_error_mgr errors;
    encoder.err = jpeg_std_error(&errors);
    jpeg_create_compress(&encoder);
    // Starting from null and 0 makes libjpeg allocate the buffer and grow it as needed.
    uint8_t* data = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&encoder, &data, &size);
    encoder.image_width = static_cast<JDIMENSION>(picture.width);
    encoder.image_height = static_cast<JDIMENSION>(picture.height);
    encoder.input_components = 4;
    encoder.in_color_space = JCS_EXT_BGRX;
    jpeg_set_defaults(&encoder);
    jpeg_set_quality(&encoder, quality, TRUE);
    jpeg_start_compress(&encoder, TRUE);
    while (encoder.next_scanline < encoder.image_height) {
        auto row = reinterpret_cast<JSAMPROW>(&picture.pixels[size_t{encoder.next_scanline} * encoder.image_width]);
        jpeg_write_scanlines(&encoder, &row, 1);
    }
    jpeg_finish_compress(&encoder);
    jpeg_destroy_compress(&encoder);
    // Copied before the free; jpeg_destroy_compress leaves this buffer to the caller.
    const std::string file(reinterpret_cast<char*>(data), size);
    std::free(data);
    return file;
}
