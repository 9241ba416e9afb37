#include "Src/YWZelvan/CtrlBar/Tips/PlayerNextInfoTipsWindow.h"

#include "Client/Larder/DetailPage.h"
#include "Client/Scribo/Log.h"
#include "Src/InternalInclude/Helpers/Siblings.h"
#include "Src/YWWrapper/QJYWControls.h"

namespace {

// clang-format off
constexpr ElementLayout kLayout{
    .kind = Kind::Popup, .name = L"PlayerNextInfoWnd", .size = CPlayerNextInfoTipsWindow::kSize, .transparent = true, .children = {
        {.kind = Kind::DockPanel, .fillParent = true, .children = {
            {.dock = Dock::Left, .size = {140, 0}, .background = {.color = 0xFF000000}, .children = {
                {.kind = Kind::ImageStatic, .anchor = Anchor::Center, .text = L"@reelboxpluginres:reelboxpanel\\defaultpic.svg"},
                {.kind = Kind::ImageStatic, .name = L"nextImage", .fillParent = true},
            }},
            {.dock = Dock::Fill, .background = {.color = 0xE50F0F0F}, .children = {
                {.kind = Kind::StackPanel, .name = L"content", .margin = {15, 0, 15, 0}, .fillParent = true, .children = {
                    {.kind = Kind::Static, .margin = {0, 12, 0, 0}, .text = L"下一个", .textColor = 0xFF999999, .font = {9}},
                    {.kind = Kind::Static, .name = L"subTitle", .anchor = Anchor::BottomLeftToRight, .size = {0, 42},
                     .margin = {0, 1, 0, 0}, .textColor = 0xFFFFFFFF, .font = {10.5}, .multiLine = true, .endEllipsis = true},
                }},
            }},
        }},
    }};
// clang-format on

}  // namespace

CPlayerNextInfoTipsWindow::CPlayerNextInfoTipsWindow(IPlayerWindow& player, Place place)
    : COverlayWnd(player, kLayout, std::move(place)) {
    DispEventAdvise(GetSharedSibling<IPlayerPageDetailInfoMgr>());
}

void CPlayerNextInfoTipsWindow::Show(bool show) {
    if (show && !m_isComplete) LogInfo(L"next infodata is not legal and do not show tips");
    m_isAskedFor = show && m_isComplete;
    SetWanted(m_isAskedFor);
}

void CPlayerNextInfoTipsWindow::OnNextPlayInfo(const CString&, const CString& cid, const CString& vid, const CString& title,
                                               const CString& pictureUrl, const CString& task) {
    LogInfo(L"Get Next Info,Cid is{}, Vid is{},title is {},url is {}, videoDetailTask is {}", cid, vid, title, pictureUrl, task);
    if (pictureUrl.IsEmpty()) LogWarning(L"cannot get next video picUrl");
    m_isComplete = !vid.IsEmpty() && !title.IsEmpty() && !pictureUrl.IsEmpty();
    m_title = title;
    m_pictureFile.Empty();
    Fill();
    SetWanted(m_isAskedFor && m_isComplete);
    m_download.Load(nullptr, pictureUrl, [this](const CString& file) {
        m_pictureFile = file;
        Fill();
    });
}

void CPlayerNextInfoTipsWindow::Fill() {
    if (!m_pWnd) return;
    CQJYWStatic(m_pWnd, L"subTitle").SetText(m_title);
    CQJYWImageStatic picture(m_pWnd, L"nextImage");
    picture.SetPicture(m_pictureFile);
    picture.SetHidden(m_pictureFile.IsEmpty());
}
