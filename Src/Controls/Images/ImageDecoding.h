// From a source text to the bitmap that the general picture control paints. Any thread.
#pragma once

#include "Src/Controls/Images/PictureDecoder.h"
#include "Src/Controls/Images/Pictures.h"

#include <atomic>

struct DecodeOptions {
    SIZE size;  // pixels; used when it has two sides
    SIZE minimumSize;
    bool toElementSize = true;
    CropMode cropMode = CropMode::Cover;
    LONG stretchMode = 0;
    double cropAspect = 0;
    bool keepSource = true;
    bool computeKeyColor = false;
};

struct DecodeJob {
    DecodeJob(std::wstring source, const DecodeOptions& options, SIZE target)
        : source(std::move(source)),
          options(options),
          target(target),
          load(MakeFileLoader(this->source)),
          fitToTarget(options.toElementSize),
          computeKeyColor(options.computeKeyColor) {}

    const std::wstring source;
    const DecodeOptions options;
    const SIZE target;
    const PictureLoader load;
    std::atomic<bool> fitToTarget, computeKeyColor;  // may change while the job waits or runs
};

struct DecodedFrame {
    std::shared_ptr<const SkiaBitmap> bitmap;  // cropped and scaled for its control, never enlarged
    RECT source;                               // the part of the picture that it shows
    bool hasPicture = false;
    bool isQrCode = false;
    bool isOpaque = false;
    ARGB keyColor = 0;
    SIZE keyColorSampleSize;
};

DecodedFrame DecodeFrame(const DecodeJob& job, const PictureDecoder::Request& request);

// Null when the size is none for a bitmap.
std::shared_ptr<SkiaBitmap> Resample(const SkiaBitmap& picture, const RectF& source, SIZE size, ResizeMethod method);
