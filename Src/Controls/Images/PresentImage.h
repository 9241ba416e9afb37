// The control that shows frames which somebody else makes, such as a browser without a window, as its producers use it.
#pragma once

#include "Client/YW/Interfaces.h"

#include <memory>

enum class VideoFrameKind { SharedTexture, Memory };

// 32-bit pixels in rows of width x 4 bytes.
struct VideoFrameBits {
    int height = 0, width = 0;
    const void* pixels = nullptr;
};

struct IZVPresentImageVideoFrame {
    virtual ~IZVPresentImageVideoFrame() = default;
    virtual VideoFrameKind GetFrameKind() = 0;
    virtual HANDLE GetSharedHandle() = 0;
    virtual VideoFrameBits GetFrameBits() = 0;
};

struct IZVPresentImageStatic;

struct IZVPresentImageStaticCallback {
    virtual void OnPresentPaint(IZVPresentImageStatic* control) = 0;  // before anything is drawn

protected:
    ~IZVPresentImageStaticCallback() = default;
};

// Without Direct2D every mode is Software: the whole frame on black, without opacity, corners and fill mode.
enum class PresentDrawMode : int { Rectangle, GradientEffect, RoundedCorners, Software };

enum class PresentFillMode : int { Cover, FitOnBlack };

// On the user-interface thread. Setters show with the next painting.
struct IZVPresentImageStatic : virtual IYWControl {
    static constexpr IID Iid = "{671EAD54-6B45-4B24-AC40-9C8B1C539C19}"_guid;
    static constexpr CLSID ClassId = "{652A212F-F1FC-4065-B5E5-FF66458509F4}"_guid;

    virtual HRESULT SetUseVideoFrame(bool on) = 0;  // shows the frame object in place of the pushed pixels
    virtual HRESULT SetVideoFrame(std::shared_ptr<IZVPresentImageVideoFrame> frame, bool repaint) = 0;
    virtual HRESULT SetCallback(IZVPresentImageStaticCallback* callback) = 0;  // not held
    virtual HRESULT ResetPresent() = 0;                                        // forgets every picture

    virtual HRESULT SetDrawMode(PresentDrawMode mode) = 0;
    virtual HRESULT SetFillMode(PresentFillMode mode) = 0;
    virtual HRESULT SetPresentOpacity(float opacity) = 0;
    virtual HRESULT SetZoom(float zoom) = 0;
    virtual HRESULT SetTopLeftRadius(LONG cx, LONG cy) = 0;
    virtual HRESULT SetTopRightRadius(LONG cx, LONG cy) = 0;
    virtual HRESULT SetBottomRightRadius(LONG cx, LONG cy) = 0;
    virtual HRESULT SetBottomLeftRadius(LONG cx, LONG cy) = 0;

    // The size in which frames are wanted, in pixels.
    virtual HRESULT SetLimitWidth(BOOL on) = 0;  // on at first: no wider than the maximum width, 1280 at first
    virtual HRESULT SetMaxWidth(int width) = 0;
    virtual HRESULT SetForceScale(BOOL on) = 0;  // always as wide as that
    virtual HRESULT SetVideoSize(int width, int height) = 0;
    virtual HRESULT SetVerticalMode(BOOL on) = 0;  // an upright video keeps its size and gets a backdrop
};

// Any thread.
struct IZVVideoPresent : virtual IUnknown {
    static constexpr IID Iid = "{F94CBCB2-9733-4A40-ABD4-BEA922D30119}"_guid;
    // Copies the pixels and makes them opaque. False: the frame was dropped.
    virtual bool PresentBits(const void* pixels, int width, int height) = 0;
    virtual void GetPresentSize(int* width, int* height) = 0;
};
