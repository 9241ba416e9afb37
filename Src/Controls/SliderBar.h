// The player's seek slider: a track with a buffered and a played part, a thumb, marked segments and dots.
//
// It turns mouse, wheel and touch into progress values and reports them as events; it never seeks itself. Progress values
// are in the caller's unit, from 0 to the total. An unnamed slider paints nothing.
#pragma once

#include "Client/YW/Element.h"

// Progress events carry "SliderBar_Progress", "SliderBar_BufferProgress", "SliderBar_TotalProgress" and, as the value under
// the pointer, "SliderBar_SeekProgress"; dot events carry "SliderBar_DotBtnIndex" and the dot's centre in the slider as
// "SliderBar_DotBtnCenterX" and "SliderBar_DotBtnCenterY".
enum SliderBarEvent : LONG {
    SLIDERBAR_PROGRESS = 65636,  // the user has moved the progress
    SLIDERBAR_HOVER = 65639,     // without values when the pointer has left
    SLIDERBAR_DRAGSTARTED = 65640,
    SLIDERBAR_DRAGENDED = 65641,
    SLIDERBAR_MOUSEENTER = 65642,
    SLIDERBAR_MOUSELEAVE = 65643,
    SLIDERBAR_WHEEL = 65644,  // "SliderBar_MouseWheel_ZDelta"
    SLIDERBAR_DOTENTER = 65645,
    SLIDERBAR_DOTCLICK = 65646,
    SLIDERBAR_DOTLEAVE = 65647,
};

// Picture paths; null for none.
struct SliderTextures {
    const wchar_t* background = nullptr;
    const wchar_t* progress = nullptr;
    const wchar_t* bufferProgress = nullptr;
    const wchar_t* thumbNormal = nullptr;
    const wchar_t* thumbOver = nullptr;
    const wchar_t* thumbDown = nullptr;
    const wchar_t* thumbDisabled = nullptr;
};

struct IQKSliderBar : virtual IYWControl {
    static constexpr IID Iid = "{8B1C5FA3-4255-4857-8B3C-3C6B4445DC6F}"_guid;
    static constexpr CLSID ClassId = "{E1E1BAE8-1B71-4500-91CD-8BD0E62C7277}"_guid;
    virtual HRESULT SetTextures(const SliderTextures& textures) = 0;
    virtual HRESULT SetTrackMargins(int top, int bottom) = 0;  // between the slider's edges and its track

    virtual HRESULT GetProgress(int* progress) = 0;
    virtual HRESULT SetProgress(int progress) = 0;  // during a drag it shows after the drag
    virtual HRESULT GetBufferProgress(int* progress) = 0;
    virtual HRESULT SetBufferProgress(int progress) = 0;
    virtual HRESULT GetTotalProgress(int* total) = 0;
    virtual HRESULT SetTotalProgress(int total) = 0;
    virtual HRESULT GetBufferBoundary(BOOL* on) = 0;
    virtual HRESULT SetBufferBoundary(BOOL on) = 0;  // a drag ends at the buffered part

    // Marked ranges. One that touches another is left out.
    virtual HRESULT AddSegment(int start, int end) = 0;
    virtual HRESULT ClearSegments() = 0;
    virtual HRESULT GetShowSegments(BOOL* on) = 0;
    virtual HRESULT SetShowSegments(BOOL on) = 0;  // call it again after changing them

    virtual HRESULT AddDotButton(int position) = 0;
    virtual HRESULT ClearDotButtons() = 0;
    virtual BOOL HasHoveredDotButton() = 0;
    virtual HRESULT RefreshDotButtonHover() = 0;  // after the slider or the dots moved under a resting pointer
    virtual BOOL IsCursorOnBar() = 0;             // on the track
};
