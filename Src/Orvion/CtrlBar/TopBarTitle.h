// The video's title in the top bar, with the rotation logo before it and the live's own logo behind it.
#pragma once

#include "Src/Include/Downloads/PictureSlot.h"
#include "Src/YWWrapper/QJYWControls.h"

class TopBarTitle {
public:
    static constexpr LONG kGap = 12, kLeastWidth = 68, kLeastRoom = kLeastWidth + 2 * kGap;

    void Attach(IYWElement* bar);

    void Clear();
    void SetText(const CString& text);
    void Show(bool show);
    void SetCompact(bool compact);                            // smaller, further left and without logos; lay it out afterwards
    void SetPanelWidth(LONG width) { m_panelWidth = width; }  // of the right panel below the bar; likewise
    void ShowRotationLogo(bool show);
    void SetTailLogo(const CString& pictureUrl, float ratio);  // width to height; none without both
    void Layout();

private:
    CComPtr<IYWElement> m_bar;
    CQJYWElement<IYWFrame> m_leftPanel, m_rightPanel, m_rotationLogo;
    CQJYWStatic m_text;
    CQJYWImageStatic m_tailLogo;
    PictureSlot m_tailPicture;
    CString m_tailUrl;
    LONG m_panelWidth = 0;
    bool m_shown = false, m_compact = false, m_hasRotationLogo = false, m_hasTailLogo = false;
};
