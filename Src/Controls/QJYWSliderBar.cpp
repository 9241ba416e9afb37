#include "Src/Controls/QJYWSliderBar.h"

#include <iterator>

namespace {

CComPtr<IQKData> MakeBag(const SliderTextures& textures) {
    const wchar_t* const paths[] = {textures.background, textures.progress,  textures.bufferProgress, textures.thumbNormal,
                                    textures.thumbOver,  textures.thumbDown, textures.thumbDisabled};
    CComPtr<IQKData> bag;
    Util::Data::CreateQKData(&bag);
    for (size_t i = 0; i < std::size(paths); ++i)
        if (paths[i]) bag->SetString(kSliderTextureKeys[i], paths[i]);
    return bag;
}

}  // namespace

void CQJYWSliderBar::SetTextures(const SliderTextures& textures) {
    if (m_element) m_element->SetTextures(MakeBag(textures));
}

bool CQJYWSliderBar::Create(IYWElement* parent, const SliderTextures& textures) {
    Attach(CComPtr<IQKSliderBar>(new CQKSliderBar));
    m_element->SetFillParent(TRUE);
    return SUCCEEDED(m_element->Create(parent, MakeBag(textures)));
}

void CQJYWSliderBar::SetMode(int mode) {
    constexpr struct {
        int top, bottom;
    } kTrackMargins[] = {{7, 6}, {12, 12}, {9, 9}, {7, 6}, {9, 9}};
    if (m_element && mode >= 0 && mode < std::ssize(kTrackMargins))
        m_element->SetTrackMargins(kTrackMargins[mode].top, kTrackMargins[mode].bottom);
}
