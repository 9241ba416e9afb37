#pragma once

#include "Src/Controls/SliderBar.h"
#include "Src/YWWrapper/QJYWElement.h"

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

// The seek slider of a window.
class CQJYWSliderBar : public CQJYWElement<IQKSliderBar> {
public:
    // Makes the slider; it fills the parent.
    bool Create(IYWElement* parent, const SliderTextures& textures);

    void SetTextures(const SliderTextures& textures);
    void SetMode(int mode);  // 0 to 4: how thick the track is
    void SetProgress(int progress) {
        if (m_element) m_element->SetProgress(progress);
    }
    void TakeDrag() {
        if (m_element) m_element->TakeDrag();
    }
    void SetBufferProgress(int progress) {
        if (m_element) m_element->SetBufferProgress(progress);
    }
    void SetTotalProgress(int total) {
        if (m_element) m_element->SetTotalProgress(total);
    }
    void SetShowSegments(bool shown) {
        if (m_element) m_element->SetShowSegments(shown);
    }
    void AddSegment(int start, int end) {
        if (m_element) m_element->AddSegment(start, end);
    }
    void ClearSegments() {
        if (m_element) m_element->ClearSegments();
    }
    void AddDotButton(int position) {
        if (m_element) m_element->AddDotButton(position);
    }
    void ClearDotButtons() {
        if (m_element) m_element->ClearDotButtons();
    }
    void RefreshDotButtonHover() {
        if (m_element) m_element->RefreshDotButtonHover();
    }
    bool HasHoveredDotButton() const { return m_element && m_element->HasHoveredDotButton(); }
};
