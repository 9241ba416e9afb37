/*
 * Puts round star pictures into the named places of a layout and fills them from a group.
 * StarPortraits decides how many places show; each CStarPortraitFrame then takes the star's local
 * file, or shows a default while it downloads one.
 */
#include "Src/Orvion/OnlySeeHim/StarPortraitFrame.h"

#include "Client/Scribo/Log.h"
#include "Client/ZelvanBase/ZelvanBase.h"

CStarPortraitFrame::CStarPortraitFrame(IYWElement* parent, const wchar_t* name, PortraitMode mode)
    : m_mode(mode), m_place(parent, name) {
    if (!m_place.Get()) return;
    const auto side = static_cast<LONG>(mode);
    m_avatar.Attach(BuildLayout(m_place.Get(), {.kind = Kind::Custom,
                                                .classId = IZVEllipseImageStatic::ClassId,
                                                .name = L"portrait",
                                                .anchor = Anchor::Center,
                                                .size = {side, side},
                                                .zOrder = 3}));
    if (!m_avatar.Get()) return;
    m_avatar.Get()->SetImageSize(side, side);
    m_avatar.Get()->SetEllipseOffset(0, 0);  // by default it stands a pixel beside the middle of its ring
}

void CStarPortraitFrame::SetStar(const std::shared_ptr<OnlySeeHimStar>& star) {
    // Done before anything else, so that a late file for the former star can't replace the new
    // star's picture.
    m_picture.Cancel();
    if (!star->localPicturePath.IsEmpty()) return m_avatar.SetUrl(star->localPicturePath);
    // Stays in place if the download fails, because an empty file name changes nothing.
    m_avatar.SetUrl(base::GetExeFolder() + L"SysData\\default_avatar.png");
    if (star->pictureUrl.IsEmpty()) LogInfo(L"没有normal图片url");
    // The callback shares ownership of the star, so the record lives until the path is written.
    // Later portraits of that star then need no download.
    m_picture.Load(nullptr, star->pictureUrl, [this, star](const CString& file) {
        if (file.IsEmpty()) return;
        star->localPicturePath = file;
        m_avatar.SetUrl(file);
    });
}

void CStarPortraitFrame::SetActive(bool active) {
    const std::wstring ring = FormatText(L"platformres:OnlySeeHim\\%s_avatar_%s.svg",
                                         m_mode == PortraitMode::Single ? L"single" : L"multi", active ? L"active" : L"normal");
    CQJYWElement<IYWElement>(m_place.Get(), L"frm_circle").SetBackgroundImage(ring.c_str());
}

void StarPortraits::Attach(IYWElement* parent, size_t places, PortraitMode mode) {
    m_portraits.clear();
    // Places count from 1. A deque doesn't move its elements as it grows at the end, which matters
    // because the load callbacks hold a portrait's address.
    for (size_t place = 1; place <= places; ++place) m_portraits.emplace_back(parent, FormatText(L"star%d", place).c_str(), mode);
}

void StarPortraits::Show(const std::optional<OnlySeeHimStarGroup>& group) {
    // All or nothing: type 3 with only two stars gives 0 and hides each place, while type 2 among
    // three places hides just the third.
    const size_t count = group && group->stars.size() >= CountPortraits(*group) ? CountPortraits(*group) : 0;
    for (size_t i = 0; i < m_portraits.size(); ++i) {
        m_portraits[i].SetHidden(i >= count);
        if (i < count) m_portraits[i].SetStar(group->stars[i]);
    }
}

void StarPortraits::SetActive(bool active) {
    for (CStarPortraitFrame& portrait : m_portraits) portrait.SetActive(active);
}
