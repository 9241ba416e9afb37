// The player's seek slider: a track with a buffered and a played part, a thumb, marked segments and dots.
//
// It turns mouse, wheel and touch into progress values and reports them as events; it never seeks itself. Progress values
// are in the caller's unit, from 0 to the total. An unnamed slider paints nothing.
#pragma once

#include "Client/YW/Element.h"

#include <map>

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

// The names under which a bag holds the paths of the slider's pictures.
constexpr const wchar_t* kSliderTextureKeys[] = {L"SliderBar_BG_Texture",
                                                 L"SliderBar_Progress_Texture",
                                                 L"SliderBar_BufferProgress_Texture",
                                                 L"SliderBar_Thumb_Normal_Texture",
                                                 L"SliderBar_Thumb_Over_Texture",
                                                 L"SliderBar_Thumb_Down_Texture",
                                                 L"SliderBar_Thumb_Disabled_Texture"};

// Create takes the bag of SetTextures and fails without one. While it is disabled it looks as usual but for its thumb, and only
// tells of the pointer's coming and going.
struct IQKSliderBar : virtual IYWControl {
    static constexpr IID Iid = "{8B1C5FA3-4255-4857-8B3C-3C6B4445DC6F}"_guid;
    static constexpr CLSID ClassId = "{E1E1BAE8-1B71-4500-91CD-8BD0E62C7277}"_guid;
    virtual HRESULT SetTextures(IQKData* paths) = 0;           // a missing key: no picture
    virtual HRESULT SetTrackMargins(int top, int bottom) = 0;  // between the slider's edges and its track

    virtual HRESULT GetProgress(int* progress) = 0;
    virtual HRESULT SetProgress(int progress) = 0;  // the thumb stays with a user who drags it
    virtual HRESULT TakeDrag() = 0;                 // a press on what lies over the slider becomes a drag of the thumb
    virtual HRESULT GetBufferProgress(int* progress) = 0;
    virtual HRESULT SetBufferProgress(int progress) = 0;
    virtual HRESULT GetTotalProgress(int* total) = 0;
    virtual HRESULT SetTotalProgress(int total) = 0;
    virtual HRESULT GetBufferBoundary(BOOL* on) = 0;
    virtual HRESULT SetBufferBoundary(BOOL on) = 0;  // a drag ends at the buffered part

    // Marked ranges, painted while they are shown. One that touches another is left out.
    virtual HRESULT AddSegment(int start, int end) = 0;
    virtual HRESULT ClearSegments() = 0;
    virtual HRESULT GetShowSegments(BOOL* on) = 0;
    virtual HRESULT SetShowSegments(BOOL on) = 0;  // also darkens what the segments of this moment leave free

    virtual HRESULT AddDotButton(int position) = 0;
    virtual HRESULT ClearDotButtons() = 0;
    virtual BOOL HasHoveredDotButton() = 0;
    virtual HRESULT RefreshDotButtonHover() = 0;  // looks where the cursor is now; no events
};

class CQKSliderBar final : public Element, public virtual IQKSliderBar {
public:
    CQKSliderBar();

    HRESULT FindOwnInterface(REFIID iid, void** out) override;
    HRESULT HandleMessage(IYWElement* target, tagBaseArg* message, LPARAM a, LPARAM b, LPARAM c) override;
    HRESULT Create(IYWElement* parent, IQKData* attributes) override;
    HRESULT ApplyMetadata(IQKData* values) override;
    HRESULT SetEnabled(BOOL enabled) override;
    HRESULT IsEnabled(BOOL* enabled) override { return Give(m_enabled, enabled); }

    HRESULT SetTextures(IQKData* paths) override;
    HRESULT SetTrackMargins(int top, int bottom) override;
    HRESULT GetProgress(int* progress) override { return Give(m_progress, progress); }
    HRESULT SetProgress(int progress) override;
    HRESULT TakeDrag() override;
    HRESULT GetBufferProgress(int* progress) override { return Give(m_bufferProgress, progress); }
    HRESULT SetBufferProgress(int progress) override { return Change(m_bufferProgress, progress, Effect::Repaint); }
    HRESULT GetTotalProgress(int* total) override { return Give(m_total, total); }
    HRESULT SetTotalProgress(int total) override { return Change(m_total, total, Effect::Repaint); }
    HRESULT GetBufferBoundary(BOOL* on) override { return Give(m_bufferBoundary, on); }
    HRESULT SetBufferBoundary(BOOL on) override { return Change(m_bufferBoundary, on, Effect::None); }
    HRESULT AddSegment(int start, int end) override;
    HRESULT ClearSegments() override;
    HRESULT GetShowSegments(BOOL* on) override { return Give(m_showSegments, on); }
    HRESULT SetShowSegments(BOOL on) override;
    HRESULT AddDotButton(int position) override;
    HRESULT ClearDotButtons() override;
    BOOL HasHoveredDotButton() override { return m_hoveredDot >= 0; }
    HRESULT RefreshDotButtonHover() override;

protected:
    void Paint(Painter& painter) override;
    bool HasOwnInput() const override { return true; }

private:
    struct Texture {
        CComPtr<IYWImage> image;
        SIZE size;
        void Load(const wchar_t* path);
    };

    // Places are layout units in the slider.
    int TrackLeft() const { return m_thumbs[0].size.cx / 2; }
    int TrackWidth() const { return Size().cx - m_thumbs[0].size.cx; }
    int PlaceOf(int progress) const;
    RECT TrackPart(int start, int end) const;
    RECT ThumbRect() const;
    RECT DotRect(int dot) const;
    int ProgressAt(POINT point) const;
    POINT PointFromScreen(POINT pixels);
    bool IsOnThumb(POINT point) const;
    int FindDot(POINT point) const;  // -1: none

    void HandleInput(const tagBaseArg& message);
    void OnMouseMove(POINT point);
    void OnMouseLeave();
    void OnButtonUp(POINT point);
    void OnPan(const tagBaseArg& message);
    void StartDrag(POINT point);
    void MoveThumb(POINT point);
    void FollowPointer(POINT point, bool tellsHover);
    void EndDrag();
    void HoverDot(int dot);
    void RaiseProgressEvent(LONG event);
    void RaiseDotEvent(LONG event, int dot);

    int m_total = 100;
    int m_progress = 0;
    int m_thumbProgress = 0;  // another one only when the progress was set during a drag
    int m_bufferProgress = 0;
    int m_seekProgress = 0;  // under the pointer
    BOOL m_bufferBoundary = FALSE;
    int m_marginTop = 5, m_marginBottom = 5;
    bool m_enabled = true;
    bool m_dragging = false;
    bool m_pointerOnThumb = false;

    BOOL m_showSegments = FALSE;
    std::map<int, int> m_segments, m_gaps;  // start to end
    std::vector<int> m_dots;
    int m_hoveredDot = -1;

    Texture m_background, m_progressPart, m_bufferPart, m_segment, m_gap;
    Texture m_thumbs[4];  // normal, over, down, disabled
};
