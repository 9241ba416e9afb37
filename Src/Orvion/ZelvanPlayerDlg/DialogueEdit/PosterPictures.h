// The poster's picture: a strip to choose it from, and the place where it is sized, dimmed and dragged.
#pragma once

#include "Client/Larder/Dialogue.h"
#include "Src/Include/Downloads/PictureSlot.h"
#include "Src/YWWrapper/QJYWControls.h"
#include "Src/YWWrapper/QJYWFrame.h"

#include <deque>

namespace Dialogue {

// The smallest size in the picture's proportions that covers a square; nothing for a picture without a size.
SIZE CalcPicCoverSize(SIZE picture, LONG side);

// The video's present picture, or else a photo from the network.
struct PosterSource {
    CComPtr<IQKBuffer> frame{};
    CString url{};
};

// Shows a source in a picture element, and sizes the box around that element to cover a square.
class CDialogueNetworkImage {
public:
    void Show(const PosterSource& source, CQJYWImageStatic& picture, CQJYWFrame& box, LONG side, int percent = 100);
    void Cancel() { m_download.Cancel(); }

private:
    PictureSlot m_download;
};

class CDialoguePosterPicItem final : public CQJYWFrame {
public:
    CDialoguePosterPicItem(IYWElement* strip, PosterSource source, std::function<void()> onClick);

    const PosterSource& GetSource() const { return m_source; }
    void SetSelected(bool selected);

private:
    void UpdateLook(bool hovered);

    const PosterSource m_source;
    bool m_selected = false;
    CQJYWFrame m_box, m_control;
    CQJYWImageStatic m_picture;
    CDialogueNetworkImage m_image;
};

// A slider with its title, two icons and its value in percent.
class PercentSlider {
public:
    struct Row;
    PercentSlider(IYWElement* poster, const Row& row, std::function<void()> onMoved);

    int GetPercent() const { return m_slider.GetPos(); }
    void SetPercent(int percent);
    void SetHidden(bool hidden) { m_frame.SetHidden(hidden); }

private:
    CQJYWFrame m_frame;
    CQJYWSlider m_slider;
    CQJYWStatic m_label;
};

class PosterPictures {
public:
    PosterPictures(IYWElement* window, IYWElement* poster);

    void Reset();
    void SetLocalPicBuffer(IQKBuffer* frame);
    void SetPosterPhotoInfo(const DialoguePosterPhotoInfo& info);
    void SetEditable(bool editable);

private:
    void ResetPicScroll();
    void ScrollStrip(int way);
    void SelectPosterPic(size_t index);
    void ShowSelected();
    void ApplyBrightness();
    void ListenToDrag();
    void MovePicture(LONG dx, LONG dy);
    void ShowDragTip(bool show);

    CQJYWFrame m_view, m_box, m_dragTip, m_strip, m_thumbnailPanel;
    CQJYWImageStatic m_framePicture, m_photo, m_cover;
    CQJYWScrollView m_scrollView;
    CQJYWPlainButton m_left, m_right;
    PercentSlider m_brightness, m_size;
    CDialogueNetworkImage m_image;

    CComPtr<IQKBuffer> m_frame;
    std::vector<CString> m_photoUrls;
    std::deque<CDialoguePosterPicItem> m_thumbnails;
    size_t m_selected = 0;
    int m_firstInView = 0;
    bool m_editable = true;
    std::optional<POINT> m_dragPoint;
};

}  // namespace Dialogue
