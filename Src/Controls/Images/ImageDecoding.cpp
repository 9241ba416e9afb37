/*
 * Turns a source text into a finished frame. DecodeFrame chooses a target size, loads the file or
 * draws a QR code, picks the part to show, and then shares the loaded bitmap or resamples it.
 * Opacity and key color are computed last, from the finished pixels. Picture sizes and crop
 * rectangles count in pixels of the picture, which may differ from those of the loaded bitmap;
 * FindInBitmap converts between them.
 */
#include "Src/Controls/Images/ImageDecoding.h"

#include "Client/ZelvanBase/ZelvanBase.h"
#include "Src/Controls/Images/PictureGeometry.h"
#include "Src/Controls/QrEncoder.h"

#include <numeric>

namespace {

// A picture address that begins so asks for the QR code of its "url=" value.
constexpr const wchar_t* kQrCodePrefix = L"qrcode://";

constexpr ARGB kBlack = 0xFF000000, kWhite = 0xFFFFFFFF;

std::span<uint32_t> PixelsOf(const SkiaBitmap& bitmap) {
    return {bitmap.GetPixels(), static_cast<size_t>(bitmap.GetWidth()) * bitmap.GetHeight()};
}

// One pixel for each module, without a quiet zone.
LoadedPicture MakeQrBitmap(const std::wstring& source) {
    CString value;
    base::GetKeyValue(source.c_str(), L"url=", value, L'&');
    QrEncoder encoder;
    if (!encoder.EncodeData(ToUtf8(base::UrlDecode(value).Str()))) return {};
    const int side = encoder.GetSize();
    auto bitmap = std::make_shared<SkiaBitmap>(side, side);
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) bitmap->GetPixels()[y * side + x] = encoder.IsDark(x, y) ? kBlack : kWhite;
    return {bitmap, {side, side}};
}

// 0, 0 when the picture keeps its own size.
SIZE ChoosePlace(const DecodeJob& job) {
    const auto hasSides = [](SIZE size) { return size.cx > 0 && size.cy > 0; };
    // options.size only switches the scaling on. The numbers come from job.target, which needs two
    // positive sides itself.
    const bool fits = (job.fitToTarget || hasSides(job.options.size)) && hasSides(job.target);
    return fits ? RaiseToMinimum(job.target, job.options.minimumSize) : SIZE{};
}

RECT ChooseSource(const DecodeOptions& options, SIZE picture, SIZE size) {
    // Mode 1 shows the whole picture, whatever its proportions. Otherwise cropAspect counts only
    // for a picture at its own size, and cropMode only for a scaled one.
    if (options.stretchMode == 1) return {0, 0, picture.cx, picture.cy};
    return size == picture ? ComputeAspectCropRect(picture, options.cropAspect)
                           : ComputeCoverCropRect(picture, size, options.cropMode);
}

// Where a part of the picture lies in its bitmap.
RectF FindInBitmap(const RECT& part, const LoadedPicture& picture) {
    const double width = picture.bitmap->GetWidth(), height = picture.bitmap->GetHeight();
    // For a picture 4000 wide in a bitmap 1000 wide, pixel 400 lies at 400 * 1000 / 4000 = 100.
    const auto x = [&](LONG pixels) { return static_cast<float>(pixels * width / picture.size.cx); };
    const auto y = [&](LONG pixels) { return static_cast<float>(pixels * height / picture.size.cy); };
    return {x(part.left), y(part.top), x(Width(part)), y(Height(part))};
}

// Of nine samples, the mean of each channel without its two lowest and two highest values.
ARGB ComputeKeyColor(const SkiaBitmap& bitmap) {
    const std::span<uint32_t> pixels = PixelsOf(bitmap);
    const int width = bitmap.GetWidth(), count = static_cast<int>(pixels.size()), center = count / 2,
              row = bitmap.GetHeight() / 2;
    std::vector<uint32_t> samples;
    for (const int index : {center - 8, center - 9, center - 10, center - 11, center - 12, (row - 1) * width - 10,
                            (row - 2) * width - 10, (row + 1) * width - 10, (row + 2) * width - 10})
        if (index >= 0 && index < count) samples.push_back(pixels[index]);
    // In a tiny bitmap all nine positions fall outside. With 2 by 2 pixels they are all negative,
    // and pixel 4 / 2 = 2 serves as the only sample.
    if (samples.empty()) samples.push_back(pixels[center]);

    ARGB color = kBlack;
    // Nine samples leave five for the mean and five leave one. Four or fewer are not trimmed, as
    // nothing would be left to divide by.
    const size_t trimmed = samples.size() > 4 ? 2 : 0;
    for (const int shift : {16, 8, 0}) {
        std::vector<uint32_t> values;
        for (const uint32_t sample : samples) values.push_back(sample >> shift & 0xFF);
        std::ranges::sort(values);
        color |= std::accumulate(values.begin() + trimmed, values.end() - trimmed, 0u) / (values.size() - 2 * trimmed) << shift;
    }
    return color;
}

}  // namespace

std::shared_ptr<SkiaBitmap> Resample(const SkiaBitmap& picture, const RectF& source, SIZE size, ResizeMethod method) {
    auto bitmap = std::make_shared<SkiaBitmap>(size.cx, size.cy);
    if (bitmap->IsNull()) return nullptr;
    SkiaGraphics graphics(*bitmap);
    graphics.SetResizeMethod(method);
    graphics.DrawBitmap(picture, source, bitmap->GetRect());
    return bitmap;
}

DecodedFrame DecodeFrame(const DecodeJob& job, const PictureDecoder::Request& request) {
    DecodedFrame frame{.isQrCode = job.source.starts_with(kQrCodePrefix)};
    const SIZE place = ChoosePlace(job);
    const LoadedPicture picture = frame.isQrCode ? MakeQrBitmap(job.source) : job.load(place);
    // A request that expired during loading ends here and saves the resampling. The empty frame
    // has hasPicture false, as it does after a failed load.
    if (!picture.bitmap || request.expired()) return {};

    SIZE size = place == SIZE{} ? picture.size : LimitToPicture(place, picture.size);
    frame.source = ChooseSource(job.options, picture.size, size);
    // A picture that need not be scaled is only cut.
    if (size == picture.size) size = {Width(frame.source), Height(frame.source)};
    // The loaded bitmap is shared without a copy only when nothing was cut or scaled. A 400 by 300
    // picture cut to 300 by 300 has a new size by now, so it is resampled, though at its own
    // scale. QR codes are scaled sharply to keep the edges of their modules.
    frame.bitmap = size == picture.size && job.options.keepSource
                       ? picture.bitmap
                       : Resample(*picture.bitmap, FindInBitmap(frame.source, picture), size,
                                  frame.isQrCode ? ResizeMethod::Sharp : ResizeMethod::Smooth);
    frame.hasPicture = true;
    // Alpha is the highest byte, so a pixel is at least 0xFF000000 exactly when it is opaque;
    // 0xFEFFFFFF is less.
    frame.isOpaque = std::ranges::all_of(PixelsOf(*frame.bitmap), [](uint32_t pixel) { return pixel >= kBlack; });
    // Read only now, so that a request for the key color made while the picture was loading still
    // counts.
    if (job.computeKeyColor) {
        frame.keyColor = ComputeKeyColor(*frame.bitmap);
        frame.keyColorSampleSize = size;
    }
    return frame;
}
