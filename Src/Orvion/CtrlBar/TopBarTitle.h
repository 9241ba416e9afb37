// The video's title in the top bar, with the rotation logo before it and the live's own logo behind it.
#pragma once

#include "Src/Include/Downloads/PictureSlot.h"
#include "Src/Orvion/CtrlBar/TopBarShape.h"
#include "Src/YWWrapper/CtrlFrameMgr.h"
#include "Src/YWWrapper/QJYWControls.h"

class TopBarTitle {
public:
    explicit TopBarTitle(CCtrlFrameMgr& widths) : m_widths(widths) {}

    void Attach(IYWElement* bar);

    void Clear();
    void SetText(const CString& text);
    void Show(bool show);
    void ShowRotationLogo(bool show);
    void SetTailLogo(const CString& pictureUrl, float ratio);  // width to height; none without both
    void Arrange(const TopBarShape& shape);                    // after the buttons

private:
    void Fit();
    LONG GetTitleAvailableWidth() const;
    LONG GetTitleWantedWidth() const;
    LONG GetRoomRightOfMiddle() const;
    void ApplyTitleWidth();
    void LayoutTitleArea();

    CCtrlFrameMgr& m_widths;
    CComPtr<IYWElement> m_bar, m_home, m_clock;
    CQJYWElement<IYWFrame> m_leftPanel, m_rightPanel, m_rotationLogo;
    CQJYWStatic m_text;
    CQJYWImageStatic m_tailLogo;
    PictureSlot m_tailPicture;
    CString m_tailUrl;
    TopBarShape m_shape;
    LONG m_widest = 0;  // a longer text is cut
    bool m_hasRotationLogo = false, m_hasTailLogo = false;
};
