// The time under the pointer, above the seek slider; with a thumbnail of that moment and an advertiser's logo where the video
// has them.
#pragma once

#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWWindow.h"

#include <memory>

class CProgressPreview;

class CProgressTips final : public CQJYWWindow {
public:
    CProgressTips();
    ~CProgressTips() override;

    // At the cursor, above the slider and within its ends; both in pixels. No tip stands over an inserted advertisement.
    void ShowTips(int second, const CString& text, POINT cursor, const RECT& slider);
    void HideTips() { ShowWindow(SW_HIDE); }

private:
    bool Create();
    void UpdateAdLine(bool hasPreview);
    void Place(SIZE size, POINT cursor, const RECT& slider);

    CQJYWStatic m_seekTime, m_pictureTime;
    CQJYWElement<IYWElement> m_timeFrame, m_previewFrame, m_adFrame;
    std::unique_ptr<CProgressPreview> m_preview;
};
