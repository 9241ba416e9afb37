#pragma once

#include "Src/Controls/SliderBar.h"
#include "Src/YWWrapper/QJYWElement.h"

// The seek slider of a window.
class CQJYWSliderBar : public CQJYWElement<IQKSliderBar> {
public:
    // Makes the slider; it fills the parent.
    bool Create(IYWElement* parent, const SliderTextures& textures);

    void SetTextures(const SliderTextures& textures);
    void SetMode(int mode);  // 0 to 4: how thick the track is
    void SetName(const wchar_t* name);
    void SetProgress(int progress);
    void SetBufferProgress(int progress);
    void SetTotalProgress(int total);
    void SetShowSegments(bool shown);
    void AddSegment(int start, int end);
    void ClearSegments();
    void AddDotButton(int position);
    void ClearDotButtons();
    void RefreshDotButtonHover();
    bool HasHoveredDotButton() const;
    bool IsCursorOnBar() const;
};
