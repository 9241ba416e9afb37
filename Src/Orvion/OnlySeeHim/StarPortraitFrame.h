// Round pictures of stars, each in a ring. Their places are frames "star1" to "star3" of a layout, with a "frm_circle" in each.
#pragma once

#include "Src/Controls/Images/Pictures.h"
#include "Src/Include/Downloads/PictureSlot.h"
#include "Src/Orvion/OnlySeeHim/StarGroups.h"

#include <deque>

// The value is the picture's width.
enum class PortraitMode : LONG { Single = 42, InGroup = 28, Small = 22 };

class CStarPortraitFrame {
public:
    CStarPortraitFrame(IYWElement* parent, const wchar_t* name, PortraitMode mode);
    ~CStarPortraitFrame() { m_avatar.Remove(); }

    void SetStar(const std::shared_ptr<OnlySeeHimStar>& star);  // its record keeps the picture's file for all portraits
    void SetActive(bool active);                                // until then the ring is the layout's
    void SetHidden(bool hidden) { m_place.SetHidden(hidden); }

private:
    const PortraitMode m_mode;
    CQJYWElement<IYWElement> m_place;
    CQJYWPicture<IZVEllipseImageStatic> m_avatar;
    PictureSlot m_picture;
};

// The first places below one element.
class StarPortraits {
public:
    void Attach(IYWElement* parent, size_t places, PortraitMode mode);
    // As many as the group has and as there are places. A group that lacks one of its stars, or none, shows nobody.
    void Show(const std::optional<OnlySeeHimStarGroup>& group);
    void SetActive(bool active);

private:
    std::deque<CStarPortraitFrame> m_portraits;
};
