/*
 * Turns the bytes of a picture file into 32-bit pixels with premultiplied alpha, or finds just the
 * size. The public functions all pass through Decode, which picks a decoder by the first bytes.
 * Each decoder gives the size to Prepare before it decodes pixels, so oversized pictures are
 * refused early and a size query can stop there. The work happens in a temporary picture, and the
 * caller's output is written on success alone. Large photos meant for a small place are reduced on
 * the way.
 */
#include "Windows/Graphics.h"
#include "Windows/Jpeg.h"

#include <librsvg/rsvg.h>
#include <png.h>
#include <webp/decode.h>
#include <webp/demux.h>

#include <bit>
#include <cmath>
#include <cstring>
#include <new>
#include <span>

namespace {

using Bytes = std::span<const uint8_t>;
// With Size the pixel vector stays empty, so no code after Prepare may touch it.
enum class Wanted { Size, Pixels };

struct WantedSize {
    float scale = 1;  // of a drawing
    SIZE place{};     // instead of the scale; also makes a large photo smaller
};

SIZE Reduce(SIZE photo, int reduction) {
    // Rounds up, as libjpeg does for its scaled output, so both ways of reducing agree: 1001
    // halved is 501.
    return {(photo.cx + reduction - 1) / reduction, (photo.cy + reduction - 1) / reduction};
}

// Every decoder hands over the size that it found before it decodes. False: the picture is refused.
bool Prepare(Picture& picture, int64_t width, int64_t height, Wanted wanted) {
    // The check comes in 64 bits, before the narrowing to int, so a huge or negative value cannot
    // slip through as a harmless one.
    if (!IsBitmapSize(width, height)) return false;
    picture.width = static_cast<int>(width);
    picture.height = static_cast<int>(height);
    try {
        if (wanted == Wanted::Pixels) picture.pixels.resize(static_cast<size_t>(width * height));
    } catch (const std::bad_alloc&) {
        return false;
    }
    return true;
}

// The library only warns about data that ends too early and fills the rest with grey.
void HandleJpegWarning(j_common_ptr decoder, int level) {
    const int code = decoder->err->msg_code;
    // Negative levels are warnings. These two become errors, so a photo that was cut short is
    // refused instead of shown half grey. Other warnings let decoding go on.
    if (level < 0 && (code == JWRN_JPEG_EOF || code == JWRN_HIT_MARKER)) decoder->err->error_exit(decoder);
}

// A photo has about ten scans; thousands of empty ones would make a small file take minutes.
void RefuseManyScans(j_common_ptr decoder) {
    // The cast holds because this monitor is installed on a decompressor alone.
    if (reinterpret_cast<j_decompress_ptr>(decoder)->input_scan_number > 100) decoder->err->error_exit(decoder);
}

bool DecodeJpeg(Bytes data, WantedSize size, Wanted wanted, Picture& out) {
    JpegErrors errors;
    jpeg_decompress_struct decoder{.err = &errors};
    errors.emit_message = HandleJpegWarning;
    jpeg_progress_mgr progress{.progress_monitor = RefuseManyScans};
    // Errors in libjpeg jump back here. The jump runs no destructors, so nothing below may own
    // memory in a local object. The decoder was zeroed above, which makes destroying it harmless
    // even if its creation failed.
    if (setjmp(errors.leave)) {
        jpeg_destroy_decompress(&decoder);
        return false;
    }
    jpeg_create_decompress(&decoder);
    // Creation clears the struct apart from its error handler, so this must come after it.
    decoder.progress = &progress;
    jpeg_mem_src(&decoder, data.data(), data.size());
    jpeg_read_header(&decoder, TRUE);
    const SIZE photo{static_cast<LONG>(decoder.image_width), static_cast<LONG>(decoder.image_height)};
    // libjpeg can leave out detail while it decodes, so a reduced photo is never held at full
    // size. The factor must be set between reading the header and computing the output size.
    decoder.scale_denom = ChooseReduction(photo, size.place);  // saves most of the work, too
    jpeg_calc_output_dimensions(&decoder);
    // Judged by the reduced size, which is also what the caller gets to see.
    const bool accepted = Prepare(out, decoder.output_width, decoder.output_height, wanted);
    if (accepted && wanted == Wanted::Pixels) {
        // The byte order blue, green, red, alpha forms 0xAARRGGBB in a little-endian number. The
        // library fills alpha with 255.
        decoder.out_color_space = JCS_EXT_BGRA;
        jpeg_start_decompress(&decoder);
        // The library advances output_scanline itself, so the counter also gives the next row's
        // place.
        while (decoder.output_scanline < decoder.output_height) {
            auto row = reinterpret_cast<JSAMPROW>(&out.pixels[size_t{decoder.output_scanline} * decoder.output_width]);
            jpeg_read_scanlines(&decoder, &row, 1);
        }
        jpeg_finish_decompress(&decoder);
    }
    jpeg_destroy_decompress(&decoder);
    return accepted;
}

uint32_t Premultiply(uint32_t color) {
    const uint32_t alpha = color >> 24;
    if (alpha == 255) return color;
    // Adding 127 rounds to the nearest value. For 0x80FF0000 red becomes (255 * 128 + 127) / 255 =
    // 128, which gives 0x80800000.
    const auto channel = [=](int shift) { return ((color >> shift & 0xFF) * alpha + 127) / 255 << shift; };
    return alpha << 24 | channel(16) | channel(8) | channel(0);
}

bool DecodePng(Bytes data, WantedSize, Wanted wanted, Picture& out) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    bool decoded =
        png_image_begin_read_from_memory(&image, data.data(), data.size()) && Prepare(out, image.width, image.height, wanted);
    if (decoded && wanted == Wanted::Pixels) {
        // To be read before the next line overwrites the format. A file without alpha comes out
        // opaque and needs no premultiplying.
        const bool transparent = image.format & PNG_FORMAT_FLAG_ALPHA;
        image.format = PNG_FORMAT_BGRA;
        // Pictures with 16 bits per channel that name no gamma are taken as sRGB. By default
        // libpng would take them as linear and they would come out too bright.
        image.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
        decoded = png_image_finish_read(&image, nullptr, out.pixels.data(), 0, nullptr);
        if (transparent) std::transform(out.pixels.begin(), out.pixels.end(), out.pixels.begin(), Premultiply);
    }
    // Needed on failure, too, since reading may stop between header and pixels.
    png_image_free(&image);
    return decoded;
}

// Animations show their first picture.
bool DecodeWebP(Bytes data, WantedSize, Wanted wanted, Picture& out) {
    WebPBitstreamFeatures features;
    if (WebPGetFeatures(data.data(), data.size(), &features) != VP8_STATUS_OK) return false;
    if (!Prepare(out, features.width, features.height, wanted)) return false;
    if (wanted == Wanted::Size) return true;

    WebPAnimDecoderOptions options;
    WebPAnimDecoderOptionsInit(&options);
    // This mode has the alpha multiplied in already, unlike the output of libpng.
    options.color_mode = MODE_bgrA;
    const WebPData file{data.data(), data.size()};
    const std::unique_ptr<WebPAnimDecoder, decltype(&WebPAnimDecoderDelete)> decoder(WebPAnimDecoderNew(&file, &options),
                                                                                     WebPAnimDecoderDelete);
    uint8_t* pixels;
    int time;
    if (!decoder || !WebPAnimDecoderGetNext(decoder.get(), &pixels, &time)) return false;
    // The buffer belongs to the decoder and goes with it, so it is copied. It covers the whole
    // canvas even where the first frame is smaller, and thus matches the size given to Prepare.
    std::memcpy(out.pixels.data(), pixels, out.pixels.size() * 4);
    return true;
}

bool DecodeSvg(Bytes data, WantedSize size, Wanted wanted, Picture& out) {
    const auto release = [](void* object) { g_object_unref(object); };
    const std::unique_ptr<RsvgHandle, decltype(release)> drawing(rsvg_handle_new_from_data(data.data(), data.size(), nullptr));
    if (!drawing) return false;
    // Fixes how physical units become pixels: one inch is 96.
    rsvg_handle_set_dpi(drawing.get(), 96);
    double width = 0, height = 0;
    if (!rsvg_handle_get_intrinsic_size_in_pixels(drawing.get(), &width, &height)) {
        gboolean hasWidth, hasHeight, hasViewBox;
        RsvgLength givenWidth, givenHeight;
        // Drawings without a fixed width and height take their size from the viewBox. It starts as
        // zero, so a drawing that lacks this as well fails the test for positive sizes below, as
        // would a NaN.
        RsvgRectangle viewBox{};
        rsvg_handle_get_intrinsic_dimensions(drawing.get(), &hasWidth, &givenWidth, &hasHeight, &givenHeight, &hasViewBox,
                                             &viewBox);
        width = viewBox.width;
        height = viewBox.height;
    }
    // Compared before the conversion, because a drawing may give any size.
    if (!(width > 0 && height > 0 && width * size.scale < 40000 && height * size.scale < 40000)) return false;
    // A given place replaces the scale. Otherwise 100.3 by 50 at scale 1.5 becomes 150 by 75.
    if (size.place == SIZE{})
        size.place = {static_cast<LONG>(std::lround(width * size.scale)), static_cast<LONG>(std::lround(height * size.scale))};
    if (!Prepare(out, size.place.cx, size.place.cy, wanted)) return false;
    if (wanted == Wanted::Size) return true;

    const OwnContext context = OpenContext(out.pixels.data(), {out.width, out.height});
    // Each axis has its own factor, so the drawing fills the bitmap exactly. A place of other
    // proportions stretches it.
    cairo_scale(context.get(), out.width / width, out.height / height);
    const RsvgRectangle all{0, 0, width, height};
    return rsvg_handle_render_document(drawing.get(), context.get(), &all, nullptr);
}

// Little end first.
uint32_t ReadNumber(Bytes data, size_t offset, size_t size) {
    uint32_t value = 0;
    // Goes from the last byte to the first: 34 12 gives 0x1234. The range is not checked here, so
    // callers must have compared it with the data's size.
    for (size_t i = size; i-- > 0;) value = value << 8 | data[offset + i];
    return value;
}

// Uncompressed, 1, 24 or 32 bits. Pictures with 32 bits are opaque: captured video frames have no alpha.
bool DecodeBmp(Bytes data, WantedSize, Wanted wanted, Picture& out) {
    constexpr size_t kFileHeader = 14, kSmallestHeader = 40;
    // Covers all the header fields read below, the last of which ends at byte 34.
    if (data.size() < kFileHeader + kSmallestHeader) return false;
    const size_t start = ReadNumber(data, 10, 4), header = ReadNumber(data, 14, 4), bits = ReadNumber(data, 28, 2);
    // The fields are signed, and a negative height means that the top row comes first. In 64 bits
    // even the smallest 32-bit value has an absolute value.
    const int64_t width = static_cast<int32_t>(ReadNumber(data, 18, 4)), height = static_cast<int32_t>(ReadNumber(data, 22, 4));
    const bool supported = header >= kSmallestHeader && ReadNumber(data, 30, 4) == 0 && (bits == 1 || bits == 24 || bits == 32);
    if (!supported || !Prepare(out, width, std::abs(height), wanted)) return false;
    if (wanted == Wanted::Size) return true;

    // Rows are padded to four bytes: three pixels of 24 bits take 9 bytes and occupy (72 + 31) /
    // 32 * 4 = 12.
    const size_t pitch = (out.width * bits + 31) / 32 * 4, palette = kFileHeader + header;
    // The start is compared first, because the subtraction would wrap around if it lay beyond the
    // end.
    if (start > data.size() || pitch * out.height > data.size() - start) return false;
    // One-bit pictures look up two palette entries of four bytes each.
    if (bits == 1 && palette + 8 > data.size()) return false;
    for (int y = 0; y < out.height; ++y) {
        // With a positive height the bottom row is stored first, so y = 0 reads the last one.
        const size_t row = start + pitch * (height > 0 ? out.height - 1 - y : y);
        for (int x = 0; x < out.width; ++x) {
            // In a one-bit row the highest bit is the leftmost pixel: x = 10 is bit 5 of byte 1.
            // It selects the palette entry whose colour is read.
            const size_t place = bits == 1 ? palette + 4 * (data[row + x / 8] >> (7 - x % 8) & 1) : row + x * bits / 8;
            // Three bytes are read in every format; the fourth one of a pixel or palette entry is
            // dropped.
            out.pixels[static_cast<size_t>(y) * out.width + x] = 0xFF000000 | ReadNumber(data, place, 3);
        }
    }
    return true;
}

Picture Shrink(const Picture& photo, int reduction) {
    const auto [width, height] = Reduce({photo.width, photo.height}, reduction);
    Picture shrunk{width, height, std::vector<uint32_t>(static_cast<size_t>(width) * height)};
    const SIZE own{photo.width, photo.height}, size{width, height};
    DrawPixels(OpenContext(shrunk.pixels.data(), size).get(), photo.pixels.data(), own, WholeArea(own), WholeArea(size));
    return shrunk;
}

using Decoder = bool (*)(Bytes data, WantedSize size, Wanted wanted, Picture& out);

Decoder FindDecoder(Bytes data, PictureOrigin origin) {
    // The content decides, not a file name. Empty data matches nothing and gives null.
    const std::string_view text(reinterpret_cast<const char*>(data.data()), data.size());
    if (text.starts_with("\xFF\xD8\xFF")) return DecodeJpeg;
    if (text.starts_with("\x89PNG")) return DecodePng;
    if (text.starts_with("RIFF") && text.substr(0, 12).ends_with("WEBP")) return DecodeWebP;
    if (text.starts_with("BM")) return DecodeBmp;
    // Drawings are accepted from resources alone, as markup has no firm signature and can ask for
    // far more work than a bitmap.
    if (origin != PictureOrigin::Resource) return nullptr;
    // Skips a UTF-8 byte order mark and white space ahead of the markup.
    const size_t first = text.find_first_not_of("\xEF\xBB\xBF \t\r\n");
    return first != text.npos && text[first] == '<' ? DecodeSvg : nullptr;
}

bool Decode(const void* data, size_t length, WantedSize size, Wanted wanted, Picture* out, PictureOrigin origin) {
    const Bytes bytes(static_cast<const uint8_t*>(data), length);
    const Decoder decoder = FindDecoder(bytes, origin);
    Picture picture;
    if (!decoder || !decoder(bytes, size, wanted, picture)) return false;
    // Reduces the formats whose decoders cannot do it themselves. A JPEG has had its reduction
    // already and changes again only if the limit of 8 stopped it. Shrink needs pixels, which
    // holds because size queries give no place and so get 1 here.
    if (const int reduction = ChooseReduction({picture.width, picture.height}, size.place); reduction > 1)
        picture = Shrink(picture, reduction);
    *out = std::move(picture);
    return true;
}

}  // namespace

int ChooseReduction(SIZE photo, SIZE place) {
    constexpr int64_t kOrdinaryPixels = 1 << 20;
    const auto isOrdinary = [](SIZE size) { return int64_t{size.cx} * size.cy <= kOrdinaryPixels; };
    const auto covers = [=](SIZE size) { return size.cx >= place.cx && size.cy >= place.cy; };
    int reduction = 1;
    // Doubles while the photo is above about a million pixels and the next step still covers the
    // place. A photo of 4000 by 3000 for 500 by 375 goes to 2000 by 1500, then to 1000 by 750, and
    // stops at 4 because that is small enough. Without a place the answer is 1.
    while (place != SIZE{} && reduction < 8 && !isOrdinary(Reduce(photo, reduction)) && covers(Reduce(photo, reduction * 2)))
        reduction *= 2;
    return reduction;
}

bool DecodePicture(const void* data, size_t size, float scale, Picture* out, PictureOrigin origin) {
    return Decode(data, size, {scale}, Wanted::Pixels, out, origin);
}

bool DecodePicture(const void* data, size_t size, SIZE place, Picture* out, PictureOrigin origin) {
    return Decode(data, size, {1, place}, Wanted::Pixels, out, origin);
}

bool ReadPictureSize(const void* data, size_t size, float scale, SIZE* out, PictureOrigin origin) {
    Picture picture;
    // A refused picture leaves the caller's size as it was.
    if (!Decode(data, size, {scale}, Wanted::Size, &picture, origin)) return false;
    *out = {picture.width, picture.height};
    return true;
}
