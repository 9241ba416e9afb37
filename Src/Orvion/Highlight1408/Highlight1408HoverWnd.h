// The preview of a highlight, above its dot on the seek slider: picture, time and title.
#pragma once

#include "Src/Controls/Images/PictureCacheWindow.h"
#include "Src/Controls/Images/Pictures.h"
#include "Src/Include/Downloads/PictureSlot.h"
#include "Src/Include/Player/PlayerHighlights.h"
#include "Src/YWWrapper/QJYWWindow.h"

class CHighlight1408HoverWnd final : public CQJYWWindow {
public:
    bool Create(HWND owner);  // true also when it exists
    // The dot's centre is in layout units on the screen; the window keeps between the sides of `bounds`, which are pixels.
    void SetHighlightInfo(const HighlightPoint& point, POINT dot, const RECT& bounds);
    void Show(IHighlight1408HoverWndCallback& callback);  // which is told until Hide
    void Hide();
    void ReportClicks();  // from now on, also when it shows for another dot

private:
    enum class PreviewState { Loading, Failed, Shown };

    bool OnMessage(IYWElement* source, const tagBaseArg& message) override;
    void OnTimer(UINT id) override;
    void SetPreviewState(PreviewState state);
    void StartHoverTrack();

    IHighlight1408HoverWndCallback* m_callback = nullptr;
    CQJYWPicture<IZVImageStatic> m_poster;
    PictureSlot m_picture;
    PictureCacheWindow m_caches;
    unsigned m_time = 0;
    bool m_hovered = false, m_tracking = false, m_reportsClicks = false;
};
