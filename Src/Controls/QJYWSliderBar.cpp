#include "Src/Controls/QJYWSliderBar.h"

#include <iterator>

bool CQJYWSliderBar::Create(IYWElement* parent, const SliderTextures& textures) {
    m_element = new CQKSliderBar;
    m_element->SetTextures(textures);
    m_element->SetFillParent(TRUE);
    return SUCCEEDED(m_element->Create(parent, nullptr));
}

void CQJYWSliderBar::SetMode(int mode) {
    constexpr struct { int top, bottom; } kTrackMargins[] = {{7, 6}, {12, 12}, {9, 9}, {7, 6}, {9, 9}};
    if (m_element && mode >= 0 && mode < std::ssize(kTrackMargins))
        m_element->SetTrackMargins(kTrackMargins[mode].top, kTrackMargins[mode].bottom);
}
