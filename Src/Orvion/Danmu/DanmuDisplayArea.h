// Tells the danmu renderer which part of the video it may use: below the title bar, and within black borders if wanted.
#pragma once

#include "Src/Include/Events/HubTopics.h"

class DanmuDisplayArea {
public:
    explicit DanmuDisplayArea(bool highQuality);

    void Send() const;

private:
    void SetTopOffset(int offset);

    const bool m_highQuality;
    int m_topOffset = 0;
    CString m_blackBorders;  // "width_height_mode" of the picture
    HubTopics m_hub;
};
